#pragma once

#include "wire/avatar.h"

#include <string>

// What a player's card shows besides what the server knows. It travels with the avatar, so that opponents see it.
struct PoolPlayerCardStatsV1 {
    using Snapshot = PlayerCardFigures;
    static Snapshot BuildLocal();
    static bool IsForAccount(const Snapshot& snapshot, const std::string& playerId); // and makes sense
    static std::string LiveSignature(); // another one: opponents should hear of it
};
