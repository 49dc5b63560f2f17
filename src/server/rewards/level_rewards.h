#pragma once

#include "server/history/history.h"
#include "wire/level_rewards.h"

#include <string>

namespace server {

// Gifts for new account levels. They are paid when the player looks at the list, each once: a level that was lost by
// spending coins and reached again brings nothing more.
class LevelRewards {
public:
    LevelRewards(Accounts& accounts, Sessions& sessions, History& history)
        : accounts(accounts), sessions(sessions), history(history)
    {
    }
    LevelRewardsStatus Status(const std::string& userId);

private:
    Accounts& accounts;
    Sessions& sessions;
    History& history;
};

} // namespace server
