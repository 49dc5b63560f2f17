#include "wire/level_economy.h"

#include "table/rules/levels.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr std::array<LevelPrices, rules::VenueCount> Prices{{
    {25, 10, 20, 25},
    {25, 25, 50, 25},
    {50, 50, 100, 50},
    {50, 100, 200, 100},
    {250, 250, 500, 250},
    {500, 500, 1000, 500},
    {1000, 1000, 2000, 1000},
    {2500, 2500, 5000, 2500},
    {5000, 5000, 10000, 5000},
    {10000, 10000, 20000, 10000},
    {25000, 50000, 100000, 50000},
    {50000, 100000, 200000, 100000},
    {100000, 250000, 500000, 250000},
    {250000, 500000, 1000000, 500000},
    {500000, 250000, 500000, 250000},
    {1000000, 500000, 1000000, 500000},
}};

struct Anchor {
    int level;
    int64_t winners;
};
constexpr Anchor Curve[] = {{70, 777000000},   {74, 1250000000},  {76, 1539000000}, {77, 1708000000}, {80, 2330000000},
                            {81, 2605000000},  {82, 2900000000},  {83, 3245000000}, {84, 3665000000}, {85, 4000000000},
                            {87, 5000000000},  {88, 5450000000},  {89, 6000000000}, {91, 7500000000}, {95, 12000000000},
                            {96, 14000000000}, {100, 20000000000}};

// Steps that grow by an equal amount from level to level and add up to the whole rise.
int64_t Arithmetic(int level, Anchor from, Anchor to, double firstStep)
{
    const int k = level - from.level, n = to.level - from.level;
    if (k == n) return to.winners;
    const double growth = (2.0 * double(to.winners - from.winners) / n - 2 * firstStep) / (n - 1);
    return std::llround(k * 0.5 * (2 * firstStep + (k - 1) * growth) + double(from.winners));
}

} // namespace

const LevelPrices& BuiltInPrices(int level) { return Prices[size_t(rules::NearestVenue(level) - 1)]; }

int64_t WinnersForHighAccountLevel(int level)
{
    level = std::clamp(level, rules::VenueCount + 1, 100);
    if (level <= 50) return Arithmetic(level, {16, 1000000}, {50, 30000000}, 100000);
    if (level <= 70) return Arithmetic(level, {50, 30000000}, {70, 777000000}, 2000000);
    const Anchor* upper = std::find_if(std::begin(Curve), std::end(Curve), [=](Anchor a) { return a.level >= level; });
    if (upper->level == level) return upper->winners;
    const Anchor* lower = upper - 1;
    const double t = double(level - lower->level) / (upper->level - lower->level);
    return std::llround(std::pow(double(upper->winners) / double(lower->winners), t) * double(lower->winners));
}

int64_t WinnersForAccountLevel(int level)
{
    return level <= rules::VenueCount ? BuiltInPrices(level).winnerRequired : WinnersForHighAccountLevel(level);
}

float ShareOfAccountLevel(int level, int64_t winnerPoints)
{
    const int64_t from = WinnersForAccountLevel(level), to = WinnersForAccountLevel(level + 1);
    return to <= from ? 1 : float(std::clamp(double(winnerPoints - from) / double(to - from), 0.0, 1.0));
}

int HighestOpenLevel(int64_t winnerPoints, int64_t coins)
{
    int level = 0;
    while (level < rules::VenueCount && winnerPoints >= Prices[size_t(level)].winnerRequired &&
           coins >= Prices[size_t(level)].coinRequired)
        ++level;
    return level;
}

int AccountLevelOf(int64_t winnerPoints, int64_t coins)
{
    int level = HighestOpenLevel(winnerPoints, coins);
    if (level < rules::VenueCount) return std::max(level, 1);
    while (level < 100 && winnerPoints >= WinnersForHighAccountLevel(level + 1)) ++level;
    return level;
}
