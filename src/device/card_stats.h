#pragma once

#include "engine/data/record.h"

#include <string>

// What a player's card shows besides what the server knows. It travels with the avatar, so that opponents see it.
struct PoolPlayerCardStatsV1 {
    struct Snapshot {
        int version = 0; // 0: nothing was told
        std::string accountUid, publicId;
        int trophiesWon = 0, trophiesTotal = 0;
        int64_t pottedBalls = 0;
        RECORD(Snapshot, version, accountUid, publicId, trophiesWon, trophiesTotal, pottedBalls)
    };
    static Snapshot BuildLocal();
    static bool IsForAccount(const Snapshot& snapshot, const std::string& playerId); // and makes sense
    static std::string LiveSignature(); // another one: opponents should hear of it
};
