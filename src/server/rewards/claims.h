#pragma once

#include "server/accounts/accounts.h"

#include <string>

namespace server {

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
    bool ok = false, configured = true, enabled = true, canSpin = false;
    std::string message, error, code, serverNowUtc, nextSpinAtUtc, coinsAfter, goldAfter, requestId;
    std::vector<SpinPrize> rewards;
    std::optional<LastSpin> lastSpin;
    std::optional<int> rewardIndex;
    std::optional<SpinPrize> reward;
    RECORD(DailySpinRecord, ok, configured, enabled, canSpin, message, error, code, serverNowUtc, nextSpinAtUtc,
           coinsAfter, goldAfter, requestId, rewards, lastSpin, rewardIndex, reward)
};

// Gifts that a player may take when their time has come. The phone repeats a request whose answer got lost: the same
// id pays once and gets the same outcome, with the balances of now.
class Claims {
public:
    Claims(Accounts& accounts, Clock& clock) : accounts(accounts), clock(clock) {}

    FreeCoinsRecord FreeCoins(const std::string& userId);
    FreeCoinsRecord ClaimFreeCoins(const std::string& userId, const std::string& requestId);
    DailySpinRecord DailySpin(const std::string& userId);
    DailySpinRecord Spin(const std::string& userId, const std::string& requestId);

private:
    FreeCoinsRecord Describe(const Account& account);
    DailySpinRecord DescribeWheel(const Account& account);

    Accounts& accounts;
    Clock& clock;
};

} // namespace server
