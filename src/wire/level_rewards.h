#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// What an account gets for each level that it reaches.
struct LevelReward {
    int level = 0;
    int64_t coins = 0, gold = 0;
    std::vector<std::string> cues;
    bool received = false;
    RECORD(LevelReward, level, coins, gold, cues, received)
};

struct LevelRewardsStatus {
    bool ok = false;
    std::string message; // why not, for the player
    int level = 0;       // the account's
    std::vector<LevelReward> rewards;
    RECORD(LevelRewardsStatus, ok, message, level, rewards)
};
