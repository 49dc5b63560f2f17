#pragma once

#include <algorithm>

// Where the home's level navigation can stop: venues 1 to 16 without 2 and 3, and 17, the weekly league.
class VRXHiddenTourLevelsV1 {
public:
    static constexpr int FirstLevel = 1, LastDestination = 17;

    static constexpr bool IsHidden(int level) { return level == 2 || level == 3; }

    // The next stop in a direction. May lead to 0 or 18: callers clamp.
    static constexpr int Step(int level, int dir)
    {
        if (dir == 0) return level;
        do level += dir > 0 ? 1 : -1;
        while (IsHidden(level));
        return level;
    }

    // The level itself, or its visible neighbour.
    static constexpr int Visible(int level, int preferDir)
    {
        level = std::clamp(level, FirstLevel, LastDestination);
        return IsHidden(level) ? Step(level, preferDir < 0 ? -1 : 1) : level;
    }
};
