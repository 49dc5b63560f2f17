#pragma once

#include "engine/ui/build.h"

#include <vector>

// Congratulates the player on a new account level, once. A rise is noted when it happens and shown on the home, when
// nothing else is open there. Every account has its own memory of the highest level that it has seen.
class VRXLevelUpPopupV1 final : public engine::Component {
public:
    static void TryShowIfLeveledUp(int accountLevel); // shows nothing yet
    static void ShowPendingAfterMatch();

    explicit VRXLevelUpPopupV1(int level) : level(level) {}
    void Awake() override;
    void Update() override;

private:
    struct Spark {
        engine::Ref<ui::Image> star;
        engine::Vec2 from, way;
        float bornAt, life;
    };
    void AddSparks();

    int level;
    engine::Ref<engine::Object> area;
    std::vector<Spark> sparks;
    float nextSparks = 0;
};
