#pragma once

#include "wire/league.h"

#include <cstdint>
#include <string>
#include <vector>

class Phone;
class Trial;

// What befalls a match, and when.
struct Trouble {
    struct Kind {
        const char* words;
        int weight; // it is drawn so often
        void (*happen)(Trial& trial, Phone& phone, const Trouble& trouble);
        const char* onlyAt = nullptr; // a moment; none: at any
    };
    enum class Whom { Self, Other, Both }; // who has come to that moment, or who sits opposite

    std::string moment;
    int after = 0; // that often the moment passes without it
    const Kind* kind = nullptr;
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
