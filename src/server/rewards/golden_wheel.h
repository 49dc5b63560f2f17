#pragma once

#include "server/accounts/catalog.h"
#include "server/rewards/winnings.h"
#include "wire/golden_wheel.h"

#include <random>
#include <string>

namespace server {

// The golden wheel takes gold for a spin and gives coins, gold or gems. Enough gems are a cue that the player does not
// own yet. Its page writes no balance itself: all of them are pushed.
class GoldenWheel {
public:
    GoldenWheel(Accounts& accounts, const Catalog& catalog, Sessions& sessions, Winnings& winnings, History& history)
        : accounts(accounts), catalog(catalog), sessions(sessions), winnings(winnings), history(history)
    {
    }

    SGWWheelState State(const std::string& userId);
    SGWWheelState Spin(const std::string& userId);
    WheelClaim Claim(const std::string& userId);
    SGWWheelState TakeCue(const std::string& userId);

private:
    int Draw(bool withGems);
    const Product* NextCue(const Account& account) const; // none when all are owned
    SGWWheelState Describe(const Account& account) const;
    SGWWheelState Describe(const Account& account, const Product* cue) const;

    Accounts& accounts;
    const Catalog& catalog;
    Sessions& sessions;
    Winnings& winnings;
    History& history;
    std::random_device random; // nobody foretells it
};

} // namespace server
