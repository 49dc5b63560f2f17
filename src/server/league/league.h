#pragma once

#include "server/bots/bots.h"
#include "server/history/history.h"
#include "server/matches/matches.h"
#include "wire/league.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <random>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace server {

constexpr int64_t LeaguePrizes[] = {5'000, 3'000, 2'000, 1'500, 1'000, 800, 600, 400, 300, 200}; // by place, in coins

// The weekly league: whoever pays the fee gets an opponent, and every match counts for a table that begins anew each
// Thursday. A hundred bots play along. At the week's end the first ten are paid, in one transaction with the new
// table's beginning: so a server that was off meanwhile still pays, and none pays twice.
class League {
public:
    League(Database& database, Accounts& accounts, Sessions& sessions, Matches& matches, History& history,
           Clock& clock);

    bool IsSearching(const std::string& userId) const { return Find(userId) != searches.end(); }
    void StopSearch(const std::string& userId); // the fee goes back
    void SetWeek(int minutes);                  // a test switch, as is the next
    bool botsAllowed = true;

    std::function<bool(const std::string& userId)> isBusy = [](const std::string&) { return false; }; // elsewhere

private:
    static constexpr int PointsForWin = 3, PointsForLoss = 1;
    // In a week, for players and bots: who has the most time shall not win by that alone.
    static constexpr int64_t MostMatches = 28;
    static constexpr int BotsThatPlay = 100;
    static int BotInLeague(int i) { return i * BotCount / BotsThatPlay; } // from all countries

    struct Week {
        int64_t startMs = 0, endMs = 0;
        int level = 1; // the table that it is played on
        RECORD(Week, startMs, endMs, level)
    };
    struct Search {
        std::string userId;
        int64_t sinceMs; // by the steady clock
    };
    struct Standing {
        std::string userId; // empty: a bot
        int bot = 0, played = 0, points = 0;
    };

    std::string Show(const std::string& userId, int64_t knownEdition = -1);
    std::string Join(const std::string& userId);
    std::string EnterOnDevice(const std::string& userId);

    void Step();
    void Pair();
    void Seat(const std::string& first, const std::string& second);
    void Count(const Match& match);

    Week WeekNow();
    void EndWeek();
    void PutWeekRight();
    void Save(const Week& week);
    std::vector<Standing> Standings(); // best first
    Standing OfBot(int bot);
    WeeklyLeagueRow Describe(size_t place); // in the table
    void Refresh();
    std::optional<WeeklyLeagueRow> OwnRow(const std::string& userId);
    bool HaveMet(const std::string& a, const std::string& b) { return met.contains(std::minmax(a, b)); }
    std::vector<Search>::const_iterator Find(const std::string& userId) const;

    Database& database;
    Accounts& accounts;
    Sessions& sessions;
    Matches& matches;
    History& history;
    Clock& clock;
    std::mt19937 random{std::random_device{}()};
    int64_t weekMs;
    Week week;
    std::vector<Search> searches;                      // who waits longest comes first
    std::set<std::pair<std::string, std::string>> met; // today: two could else give each other the first place
    int64_t metDay = 0;
    std::vector<Standing> table;        // until a match changes it
    std::vector<WeeklyLeagueRow> shown; // its best
    int64_t edition = 0;                // grows when they change
    int64_t tableMs = 0;
};

} // namespace server
