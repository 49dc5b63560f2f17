#pragma once

#include "wire/tournaments.h"

// The weekly league, as the server tells it to whoever looks at it.

struct WeeklyLeagueRow {
    std::string uid;
    int position = 0;
    std::string name, country;
    int played = 0, points = 0;
    int64_t prize = 0; // in coins, if the week ended now
    std::string photoURL, avatar_data;
    int rank = 0; // the account level
    RECORD(WeeklyLeagueRow, uid, position, name, country, played, points, prize, photoURL, avatar_data, rank)
};

struct WeeklyLeague {
    std::optional<std::vector<WeeklyLeagueRow>> rows; // best first; left out when the asker has them already
    int64_t edition = 0;                              // of the rows: whoever asks again names the one that he has
    std::optional<WeeklyLeagueRow> own;               // as soon as the player has played
    bool searching = false, playing = false;          // for this player
    bool enabled = false;
    int64_t entryFee = 10;
    int64_t maxMatches = 0; // 0: as many as he likes
    int64_t prizePool = 0;
    int64_t endsAt = 0; // server time in ms
    RECORD(WeeklyLeague, rows, edition, own, searching, playing, enabled, entryFee, maxMatches, prizePool, endsAt)
};

inline constexpr const char* WeeklyLeagueCup = "weeklyLeague"; // what its matches name as their cup
