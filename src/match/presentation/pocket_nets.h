#pragma once

#include "match/core/match_types.h"

#include <array>

// The string nets of a snooker table's pockets. The one that a ball falls into swings for a while.
class VRXSnookerPocketNetsV1 final : public engine::Component {
public:
    explicit VRXSnookerPocketNetsV1(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void PlayNearest(Vec2 worldCapturePoint);
    bool IsAnimatingV46() const; // whoever records the match takes more pictures then

private:
    struct Net {
        Ref<SpriteRenderer> renderer;
        const std::vector<Ref<Sprite>>* frames = nullptr;
        float playStart = -1, stopAt = -1; // -1: at rest
    };
    void Layout(); // where the table stands now

    GameRebuildBootstrap& match;
    std::array<Net, 6> nets;
    int laidOutFor = -1; // which version of the table's world
};
