#pragma once

#include "server/accounts/browser_relay.h"
#include "server/accounts/catalog.h"
#include "server/accounts/sign_ins.h"
#include "server/addresses/addresses.h"
#include "server/addresses/errands.h"
#include "server/cups/cups.h"
#include "server/economy/economy.h"
#include "server/history/history.h"
#include "server/league/league.h"
#include "server/matches/matches.h"
#include "server/matchmaking/queue.h"
#include "server/matchmaking/rematches.h"
#include "server/rankings/rankings.h"
#include "server/reports/reports.h"
#include "server/rewards/claims.h"
#include "server/rewards/golden_wheel.h"
#include "server/rewards/level_rewards.h"
#include "server/rewards/royal_pass.h"
#include "server/rewards/slots.h"
#include "server/rewards/trophies.h"
#include "server/sessions/sessions.h"
#include "server/shop/sales.h"
#include "server/store/folder_lock.h"

#include <string>

namespace server {

// All rooms of the server, joined. It knows no sockets: the network hands it requests, links and messages, and so do
// the tests, with a time of their own.
class GameServer {
public:
    struct Place {
        std::string data, assets;
        bool testSignIn = false, bareClients = false;
    };
    explicit GameServer(const Place& place, Clock::Source time = {}, Clock::Source steady = {});

    Reply Answer(const Request& request);

    // Carries out one line such as "bots off"; false when it isn't understood. All of them stand in commands.cpp.
    bool Do(const std::string& line);
    static std::string CommandHelp();

    bool SetFee(int level, int64_t coins); // phones hear of it at once

private:
    FolderLock alone;
    Database database;

public:
    Clock clock;
    Catalog catalog;
    Accounts accounts;
    SignIns signIns;
    Economy economy;
    Sessions sessions;
    BrowserRelay relay{clock};
    History history;
    Matches matches;
    Cups cups;
    League league;
    Queue queue;
    Rematches rematches;
    Rankings rankings;
    Claims claims;
    Trophies trophies;
    Winnings winnings;
    Slots slots;
    GoldenWheel wheel;
    RoyalPass pass;
    LevelRewards levelRewards;
    Sales sales;
    Reports reports;
    Errands errands;

    // Test switches.
    int delayMs = 0;          // of every answer
    int answersToLose = 0;    // of sales, gifts and the like
    bool givesTickets = true; // for sockets; else there are too many requests

private:
    void RememberTime();

    Addresses addresses;
};

} // namespace server
