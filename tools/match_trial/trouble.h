#pragma once

#include "wire/league.h"

#include <cstdint>
#include <string>
#include <vector>

// What befalls a match, and when.
struct Trouble {
    enum class Kind {
        Cut,          // no network
        Silent,       // nothing passes for a while
        Lost,         // the same, and the phone has another address afterwards
        Slow,         // each message takes seconds
        Again,        // no network, and it fails once more in the second of coming back
        Glimpse,      // the same, when the server has had one more sign of life
        Moved,        // from one network to another: new links work at once, and the old one is dead without a word
        Asleep,       // a call comes in, or the phone is put away
        Closed,       // the game is ended, and opened again
        LooksFirst,   // nothing passes, he sees how his stroke ends, closes the game and opens it again
        ServerKilled, // and started again
        ServerClock,  // its calendar is wrong, and is put right
        PhoneClock,
    };
    enum class Whom { Self, Other, Both }; // who has come to that moment, or who sits opposite

    std::string moment;
    int after = 0; // that often the moment passes without it
    Kind kind = Kind::Cut;
    Whom whom = Whom::Self;
    double seconds = 0;
    double ponders = 0; // so long he plays on no further, whatever he sees

    std::string Describe(const std::string& self, const std::string& other) const;
};

// Where and how one match is played, all from one seed.
struct Plan {
    uint32_t seed = 1;
    int level = 1;
    std::string cup; // none: for money
    std::vector<Trouble> troubles;
    bool hasRematch = false; // Ann asks for one, as soon as the money of the first match is right
    std::string tricks;      // of Ben's phone, which is a changed one; none: both are real games

    std::string Place() const;
    bool IsOfCup() const { return !cup.empty() && cup != WeeklyLeagueCup; }
};

// `place` is a level or a cup; empty: any.
Plan MakePlan(uint32_t seed, const std::string& place);
