#pragma once

#include "match/core/match_types.h"
#include "table/rules/books.h"

#include <bit>
#include <cstdint>
#include <optional>
#include <vector>

inline constexpr PerSide<MatchTurn> Sides{MatchTurn::Player, MatchTurn::Opponent};

// What came of some matches on one level.
struct Tally {
    int matches = 0, stuck = 0, firstSideWins = 0;
    int shots = 0, pots = 0, fouls = 0, longestRun = 0, shortest = 1 << 30, longest = 0;
    int wrongBalls = 0, missedAll = 0, whitesPotted = 0; // why strokes were fouls
    double seconds = 0;
    std::vector<float> planning; // milliseconds of each plan
    uint32_t sum = 0;

    template <class Value>
    void AddUp(Value value) // to the bit
    {
        sum = (sum ^ std::bit_cast<uint32_t>(value)) * 16777619u;
    }
    void CountStroke(const rules::TableView& before, const rules::ShotRecord& stroke);
    void CountMatch(const rules::Books& books, std::optional<MatchTurn> winner, double seconds);
};

// Whole matches, by themselves. Skill is in percent; less than 0: the level's own. With a seed they are the same each
// time.
struct Matches {
    int level = 1, count = 1;
    PerSide<int> skill{-1, -1};
    std::optional<uint32_t> seed;
};
Tally PlayOnPhone(const Matches& wanted);  // the game, without a picture
Tally PlayOnServer(const Matches& wanted); // as the server plays its computers and the bots of its cups
