#pragma once

#include "engine/ui/build.h"

#include <array>

// Coins and gold in the home's head, in short. Under the mouse, and for a moment after a press, each shows its whole
// number on a longer bar, and gold makes room. Both count up when the game starts; coins also when some are won.
class DeskPurse final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    struct Pill {
        engine::Ref<engine::Object> root, bar;
        engine::Ref<ui::Text> number;
        float left = 0, usualWidth = 0, width = 0, size = 1;
        float pressedAt = -10, wholeUntil = 0;
    };
    static Pill AddPill(engine::Ref<engine::Object> head, const char* name, const char* mark, float left, float width);
    void Show(Pill& pill, int64_t amount, float aside);
    int64_t CountCoins(float now);

    Pill coins, gold;
    int64_t target = -1, countedFrom = 0, shown = 0; // coins
    float countsSince = -10;
    bool flashes = false; // as soon as it counts
    static inline float startedAt = -1;
};
