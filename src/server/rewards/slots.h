#pragma once

#include "server/rewards/winnings.h"
#include "wire/slots.h"

#include <random>
#include <string>

namespace server {

// The slot machines. A spin takes the bet at once and draws the symbols; its win is paid when the reels stand.
class Slots {
public:
    Slots(Accounts& accounts, Winnings& winnings, History& history, Clock& clock)
        : accounts(accounts), winnings(winnings), history(history), clock(clock)
    {
    }

    RemoteSlotsAnswer Rules(std::string_view game) const;
    // The same id again: the same spin. Earlier phones write bets and wins among the transactions themselves.
    ServerSpinAnswer Spin(const std::string& userId, const SlotSpinRequest& request, bool isWrittenDown);
    ServerClaimAnswer Claim(const std::string& userId, const std::string& spinId);

private:
    SlotGrid Draw();

    Accounts& accounts;
    Winnings& winnings;
    History& history;
    Clock& clock;
    std::random_device random; // nobody foretells it
};

} // namespace server
