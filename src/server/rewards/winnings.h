#pragma once

#include "engine/data/record.h"
#include "server/history/history.h"

#include <optional>
#include <string>
#include <vector>

namespace server {

// A prize that is drawn but not paid.
struct Winning {
    int64_t coins = 0, gold = 0;
    std::string answer; // what the phone was told, to tell it again
    std::string game;   // by its name among the transactions; empty: the phone writes them
    RECORD(Winning, coins, gold, answer, game)
};

// Prizes to which reels or a wheel are still turning on the player's screen: a balance that holds them already would
// give the result away. They are paid once, when his phone has shown them, and by themselves when it stays silent.
class Winnings {
public:
    Winnings(Database& database, Accounts& accounts, Sessions& sessions, History& history, Clock& clock);

    // Within the change of the account that takes the stake, so that none is taken without a prize.
    void Keep(const std::string& userId, const std::string& id, const Winning& winning, double showSeconds);
    std::optional<Winning> Find(const std::string& userId, const std::string& id);
    bool Pay(const std::string& userId, const std::string& id); // false: paid before, or never won
    std::vector<Winning> PayAll(const std::string& userId, const std::string& idsBeginWith);

private:
    void PayOverdue();

    Database& database;
    Accounts& accounts;
    Sessions& sessions;
    History& history;
    Clock& clock;
};

} // namespace server
