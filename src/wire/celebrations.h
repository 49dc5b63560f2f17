#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>

// One kind of celebration that a player owns.
struct PoolCelebrationInventoryItem {
    std::string id;
    int64_t quantity = 0;
    RECORD(PoolCelebrationInventoryItem, id, quantity)
};

struct CelebrationRequest {
    std::string celebrationId;
    RECORD(CelebrationRequest, celebrationId)
};

// What the account has after buying a celebration or using one up. What an answer leaves out stays as it is.
struct CelebrationResult {
    bool ok = false;
    std::string error;
    std::optional<int64_t> coins, gold, winner;
    std::string celebrationId;
    std::optional<int64_t> quantity;
    int price = 0;
    std::string currency;
    RECORD(CelebrationResult, ok, error, coins, gold, winner, celebrationId, quantity, price, currency)
};
