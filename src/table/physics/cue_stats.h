#pragma once

#include "table/physics/vector.h"

#include <algorithm>

// What a cue is worth, each from 0 to 8, and what it can do by that. Phones and server ask alike.
struct CueStats {
    int power = 4, spin = 0, aim = 2;
    bool operator==(const CueStats&) const = default;

    float PowerShare() const { return float(std::clamp(power, 0, 8)) / 8; }
    // How far from the middle of the cue ball it strikes; 0: nowhere else.
    float SpinLimit() const { return spin < 3 ? 0 : float(std::min(spin, 8)) / 8 + 0.12f; }
    physics::Vec2 Reach(physics::Vec2 wanted) const
    {
        constexpr float Rounding = 1.00001f; // what was cut once stays as it is, to the bit
        const float most = SpinLimit(), length = physics::Length(wanted);
        return length > most * Rounding ? wanted * (most / length) : wanted;
    }
    static constexpr float MostPower(bool isBreak) { return isBreak ? 1.2f : 1; } // of a stroke, with any cue
};
