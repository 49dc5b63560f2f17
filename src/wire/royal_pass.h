#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// The seven-day pass: each day has missions, and a reward in each of two tiers.
struct RoyalPassReward {
    int64_t coins = 0, gold = 0;
    std::string titleId, item; // "cue:" and the cue's id
    RECORD(RoyalPassReward, coins, gold, titleId, item)
};

struct RoyalPassMission {
    std::string id, title;
    int target = 0, progress = 0;
    bool done = false;
    RECORD(RoyalPassMission, id, title, target, progress, done)
};

struct RoyalPassDay {
    int day = 0;
    bool isMax = false, claimed = false, locked = false, canClaim = false;
    std::vector<RoyalPassMission> missions;
    RoyalPassReward rewardBasic, rewardPremium;
    RECORD(RoyalPassDay, day, isMax, claimed, locked, canClaim, missions, rewardBasic, rewardPremium)

    int MissionsLeft() const
    {
        int left = 0;
        for (const RoyalPassMission& mission : missions) left += !mission.done;
        return left;
    }
};

struct RoyalPassStatus {
    bool hasPass = false;
    std::string tier; // "basic" or "premium"
    int today = 0;    // 1 to 7; 0 when the week is over
    std::vector<RoyalPassDay> days;
    RECORD(RoyalPassStatus, hasPass, tier, today, days)
};

struct RoyalPassClaimRequest {
    int day = 0;
    RECORD(RoyalPassClaimRequest, day)
};
struct RoyalPassClaim {
    bool ok = false;
    int day = 0;
    int64_t coinsAfter = -1, goldAfter = -1;
    std::string itemResult, message; // why not, for the player
    RECORD(RoyalPassClaim, ok, day, coinsAfter, goldAfter, itemResult, message)
};
