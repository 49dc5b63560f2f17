#pragma once

#include "engine/core/math.h"

// How far authors have moved shop and celebrations, the two buttons at a match's upper left, on the match's page.
struct TwoButtonsMoved {
    engine::Vec2 shop{0, 0}, celebrations{0, 0};
    static TwoButtonsMoved On(int level);
};

constexpr float PageUnitsOfButtons = 1.5731f; // to one of a screen of 1364 x 768, in which their places are told
