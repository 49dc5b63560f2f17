#pragma once

#include <cstdint>

// The account level, 1 to 100, shown wherever a player is. It is never stored: up to 16 it is the highest level that
// the player may enter, so it can fall when coins are spent; beyond, winner points alone raise it.
class PoolAccountLevelProgression {
public:
    static constexpr int MaxAccountLevel = 100;

    static int ResolveAccountLevel();
    static int64_t GetWinnerRequiredForAccountLevel(int level);
    static int64_t GetNextLevelWinnerTarget();
    static float GetWinnerProgressToNextAccountLevel01();
    static float GetWinnerProgressToNextAccountLevel01(int current, int64_t have);
};
