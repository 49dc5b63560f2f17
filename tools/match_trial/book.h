#pragma once

#include "server/matches/match.h"
#include "server/store/database.h"
#include "wire/table_state.h"

#include <optional>
#include <string>
#include <vector>

// What the server has written down, read while it works.
class Book {
public:
    explicit Book(const std::string& folder) : database(folder + "/server.db") {}

    // One state of the match, from then on.
    struct Entry {
        double at = 0;
        server::Match match;
        PoolOnlineTableState table;
        std::string stroke; // the one that is under way: its id
        double turnSeconds = 0;
        int Strokes() const { return table.playerShots + table.opponentShots; }
        int Fouls() const { return table.playerFouls + table.opponentFouls; }
        std::string Describe() const;
    };
    bool Look(const std::string& matchId, double now); // whether there is something new
    const std::vector<Entry>& Story() const { return story; }
    const server::Match* End() const; // none: it goes on

    int64_t Coins(const std::string& player);
    std::string HistoryRow(const std::string& player, const std::string& matchId);

private:
    template <class... Values>
    std::string FirstOf(const char* question, const Values&... values)
    {
        auto rows = database.Select(question, values...);
        return rows.Next() ? std::string(rows.Text(0)) : "";
    }

    server::Database database;
    std::vector<Entry> story;
    std::string last;
};
