#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>
#include <vector>

// Free coins every few hours: they save a player who has none left.
struct FreeCoinsRecord {
    bool ok = false, canClaim = false, replayed = false;
    int64_t amount = 0;
    std::string message, error, serverNowUtc, nextClaimAtUtc, coinsAfter, goldAfter, requestId, lastRequestId;
    RECORD(FreeCoinsRecord, ok, canClaim, replayed, amount, message, error, serverNowUtc, nextClaimAtUtc, coinsAfter,
           goldAfter, requestId, lastRequestId)
};

struct SpinPrize {
    std::string id, label, kind;
    int index = 0;
    int64_t amount = 0;
    float chancePercent = 0;
    RECORD(SpinPrize, id, label, kind, index, amount, chancePercent)
};

struct LastSpin {
    std::string requestId;
    SpinPrize reward;
    RECORD(LastSpin, requestId, reward)
};

// The wheel that turns once a day.
struct DailySpinRecord {
    bool ok = false, configured = false, enabled = false, canSpin = false;
    std::string message, error, code, serverNowUtc, nextSpinAtUtc, coinsAfter, goldAfter, requestId;
    std::vector<SpinPrize> rewards;
    std::optional<LastSpin> lastSpin;
    std::optional<int> rewardIndex;
    std::optional<SpinPrize> reward;
    RECORD(DailySpinRecord, ok, configured, enabled, canSpin, message, error, code, serverNowUtc, nextSpinAtUtc,
           coinsAfter, goldAfter, requestId, rewards, lastSpin, rewardIndex, reward)
};
