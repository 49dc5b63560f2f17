#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// What a level asks for and pays, as the server publishes it.
struct LevelRow {
    int level = 0;
    std::string entryCurrency;
    int64_t entryCost = 0, winnerCoins = 0;
    int winnerPoints = 0;
    int64_t winnerRequired = 0;
    bool enabled = false;
    std::string updatedAt;
    RECORD(LevelRow, level, entryCurrency, entryCost, winnerCoins, winnerPoints, winnerRequired, enabled, updatedAt)
};

struct LevelResponse {
    bool ok = false;
    std::vector<LevelRow> levels;
    RECORD(LevelResponse, ok, levels)
};

// The built-in table. A player must hold the coins of a level and of all below it, and that is also the entry fee.
struct LevelPrices {
    int winnerRequired, coinRequired, coinPayout, winnerReward;
};
const LevelPrices& BuiltInPrices(int level); // clamped to 1..16

// The winner points that the levels beyond the last venue ask for: account levels 17 to 100.
int64_t WinnersForHighAccountLevel(int level);
int64_t WinnersForAccountLevel(int level);                  // of any, 1 to 100
float ShareOfAccountLevel(int level, int64_t winnerPoints); // of the way to the next one, 0 to 1

// How many venues points and coins open, one after the other: 0 to 16.
int HighestOpenLevel(int64_t winnerPoints, int64_t coins);

// 1 to 100. Below 16 it is the highest open venue.
int AccountLevelOf(int64_t winnerPoints, int64_t coins);
