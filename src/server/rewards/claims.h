#pragma once

#include "server/history/history.h"
#include "wire/rewards.h"

#include <string>

namespace server {

// Gifts that a player may take when their time has come. The phone repeats a request whose answer got lost: the same
// id pays once and gets the same outcome, with the balances of now.
class Claims {
public:
    Claims(Accounts& accounts, History& history, Clock& clock) : accounts(accounts), history(history), clock(clock) {}

    FreeCoinsRecord FreeCoins(const std::string& userId);
    FreeCoinsRecord ClaimFreeCoins(const std::string& userId, const std::string& requestId);
    DailySpinRecord DailySpin(const std::string& userId);
    DailySpinRecord Spin(const std::string& userId, const std::string& requestId);

private:
    FreeCoinsRecord Describe(const Account& account);
    DailySpinRecord DescribeWheel(const Account& account);

    Accounts& accounts;
    History& history;
    Clock& clock;
};

} // namespace server
