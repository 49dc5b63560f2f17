#include "trouble.h"

#include "wire/cup_kinds.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <random>

namespace {

using Kind = Trouble::Kind;
using Whom = Trouble::Whom;

constexpr const char* PoolCup = "super8";

struct Moment {
    const char* name;
    int most; // it comes so often at least, mostly
};
constexpr Moment Moments[] = {{"found", 1},          {"opening", 1},     {"turn", 12},
                              {"ball in hand", 3},   {"aimed", 12},      {"cue drawn", 12},
                              {"stroke leaves", 12}, {"balls roll", 12}, {"ball comes back", 2},
                              {"at rest", 12},       {"last ball", 3},   {"winning ball falls", 1},
                              {"result told", 1},    {"card", 1}};

constexpr const char* MomentsOfRematch[] = {"rematch asked", "invited", "rematch found"};

struct Sort {
    Kind kind;
    const char* words;
    int weight;
};
constexpr Sort Sorts[] = {{Kind::Cut, "without network", 4},
                          {Kind::Silent, "on a silent link", 3},
                          {Kind::Lost, "in a tunnel", 3},
                          {Kind::Slow, "on a slow link", 1},
                          {Kind::Again, "without network, and once more as it comes back", 2},
                          {Kind::Glimpse, "without network, and once more after a sign of life", 0},
                          {Kind::Moved, "in another network", 0},
                          {Kind::Asleep, "asleep", 4},
                          {Kind::Closed, "closed", 3},
                          {Kind::LooksFirst, "in a tunnel, then closed when the balls rest", 2},
                          {Kind::ServerKilled, "server killed", 2},
                          {Kind::ServerClock, "server's clock wrong", 1},
                          {Kind::PhoneClock, "clock wrong", 1}};

constexpr Kind DeadLinks[] = {Kind::Moved, Kind::Moved, Kind::Glimpse};

constexpr double Lengths[] = {2, 5, 12, 25, 45, 70, 130, 240};

class Dice {
public:
    explicit Dice(uint32_t seed) : random(seed) { random.discard(8); }
    int Below(int number) { return int(random() % uint32_t(number)); } // the same with every library
    template <class List>
    const auto& Of(const List& list)
    {
        return list[size_t(Below(int(std::size(list))))];
    }
    Kind AnyKind()
    {
        int all = 0;
        for (const Sort& sort : Sorts) all += sort.weight;
        int drawn = Below(all);
        for (const Sort& sort : Sorts)
            if ((drawn -= sort.weight) < 0) return sort.kind;
        return Kind::Cut;
    }

private:
    std::mt19937 random;
};

bool IsOfStroke(Kind kind) { return kind == Kind::LooksFirst; }

Trouble Draw(Dice& dice)
{
    Trouble trouble;
    const Moment& moment = dice.Of(Moments);
    trouble.moment = moment.name;
    trouble.after = dice.Below(moment.most);
    trouble.kind = dice.AnyKind();
    trouble.seconds = dice.Of(Lengths);
    trouble.whom = std::array{Whom::Self, Whom::Self, Whom::Self, Whom::Other, Whom::Both}[size_t(dice.Below(5))];
    if (IsOfStroke(trouble.kind)) {
        trouble.moment = "cue drawn";
        trouble.whom = Whom::Self;
    }
    if (dice.Below(4) == 0) trouble.ponders = 3 + dice.Below(50);
    return trouble;
}

// Mostly a stroke is the first thing that would need the link, and mostly there is little time left for it.
Trouble DrawDeadLink(Dice& dice)
{
    Trouble trouble = Draw(dice);
    trouble.kind = dice.Of(DeadLinks);
    if (trouble.kind != Kind::Moved) return trouble;
    trouble.seconds = 0;
    trouble.ponders = dice.Below(25);
    if (dice.Below(4) == 0) return trouble;
    trouble.moment = "cue drawn";
    trouble.whom = Whom::Self;
    return trouble;
}

} // namespace

std::string Trouble::Describe(const std::string& self, const std::string& other) const
{
    const auto sort = std::ranges::find(Sorts, kind, &Sort::kind);
    const bool isServers = kind == Kind::ServerKilled || kind == Kind::ServerClock;
    std::string text = self + "'s " + moment + ": ";
    if (!isServers) text += (whom == Whom::Self ? self : whom == Whom::Other ? other : std::string("both")) + " ";
    text += sort->words;
    if (seconds > 0) text += " for " + std::to_string(int(seconds)) + " s";
    if (ponders > 0) text += ", plays on after " + std::to_string(int(ponders)) + " s";
    return text;
}

std::string Plan::Place() const { return cup.empty() ? "level " + std::to_string(level) : cup; }

Plan MakePlan(uint32_t seed, const std::string& place)
{
    Dice dice(seed);
    Plan plan{.seed = seed};
    // Frames of snooker are long, so fewer are played.
    static const std::string Places[] = {"1",
                                         "2",
                                         "3",
                                         "4",
                                         "5",
                                         "6",
                                         "7",
                                         "8",
                                         "9",
                                         "10",
                                         "11",
                                         "12",
                                         "13",
                                         "14",
                                         "5",
                                         "9",
                                         "11",
                                         "15",
                                         "16",
                                         WeeklyLeagueCup,
                                         PoolCup,
                                         std::string(MiniSnookerCup),
                                         std::string(CaromCup)};
    const std::string drawn = dice.Of(Places), &wanted = place.empty() ? drawn : place;
    plan.level = std::atoi(wanted.c_str());
    if (plan.level == 0) {
        plan.cup = wanted;
        plan.level = 1;
    }
    for (int count = 1 + dice.Below(4); count > 0; --count) plan.troubles.push_back(Draw(dice));
    plan.hasRematch = plan.cup.empty() && dice.Below(4) == 0;
    if (plan.hasRematch) {
        plan.troubles.push_back(Draw(dice));
        Trouble& between = plan.troubles.back();
        if (!IsOfStroke(between.kind)) between.moment = dice.Of(MomentsOfRematch);
        between.after = 0;
    }
    if (dice.Below(2) == 0) plan.troubles.push_back(DrawDeadLink(dice)); // last: all else of a seed stays as it is
    return plan;
}
