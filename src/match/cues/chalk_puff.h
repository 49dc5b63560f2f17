#pragma once

#include "match/core/match_types.h"

#include <array>

// A few specks of chalk that fly off the tip at a hard stroke.
class ChalkPuff {
public:
    void Create(const Ref<Object>& parent, int order);
    void Burst(Vec2 contact, Vec2 aim, float pixel);
    void Update();

private:
    struct Speck {
        Ref<SpriteRenderer> dot;
        Vec2 velocity{0, 0};
    };
    std::array<Speck, 7> specks;
    float burstAt = -100;
};
