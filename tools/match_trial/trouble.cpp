#include "trouble.h"

#include "engine/data/pieces.h"
#include "trial.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <random>

namespace {

using Whom = Trouble::Whom;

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

template <Door::Way Way>
void Shut(Trial&, Phone& phone, const Trouble& trouble)
{
    phone.door.Turn(Way, trouble.seconds);
}

template <bool AfterHeartbeat>
void LoseTwice(Trial&, Phone& phone, const Trouble& trouble)
{
    constexpr double First = 2;
    phone.door.LoseAgain(trouble.seconds, AfterHeartbeat);
    phone.door.Turn(Door::Way::Cut, First);
}

constexpr Trouble::Kind Kinds[] = {
    {"without network", 4, Shut<Door::Way::Cut>},
    {"on a silent link", 3, Shut<Door::Way::Silent>},
    {"in a tunnel", 3, Shut<Door::Way::Lost>},
    {"on a slow link", 1, Shut<Door::Way::Slow>},
    {"without network, and once more as it comes back", 2, LoseTwice<false>},
    {"asleep", 4, [](Trial&, Phone& phone, const Trouble& trouble) { phone.Sleep(trouble.seconds); }},
    {"closed", 3, [](Trial& trial, Phone& phone, const Trouble& trouble) { trial.Reopen(phone, trouble.seconds); }},
    {"in a tunnel, then closed when the balls rest", 2,
     [](Trial&, Phone& phone, const Trouble& trouble) {
         phone.closesAtRest = true;
         phone.door.Turn(Door::Way::Lost, trouble.seconds);
     },
     "cue drawn"},
    {"server killed", 2, [](Trial& trial, Phone&, const Trouble& trouble) { trial.KillServer(trouble.seconds); }},
    {"server's clock wrong", 1,
     [](Trial& trial, Phone&, const Trouble& trouble) { trial.SpoilServersClock(trouble.seconds); }},
    {"clock wrong", 1, [](Trial&, Phone& phone, const Trouble& trouble) { phone.SpoilClock(trouble.seconds); }}};

constexpr Trouble::Kind Glimpse{"without network, and once more after a sign of life", 0, LoseTwice<true>},
    // New links work at once, and the old one is dead without a word.
    Moved{"in another network", 0, [](Trial&trial, Phone&phone, const Trouble&trouble) {
              trial.time.After(trouble.ponders, [&phone] { phone.door.Turn(Door::Way::Lost, 0); });
          }};
constexpr const Trouble::Kind* DeadLinks[] = {&Moved, &Moved, &Glimpse};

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
    const Trouble::Kind& AnyKind()
    {
        int all = 0;
        for (const Trouble::Kind& kind : Kinds) all += kind.weight;
        int drawn = Below(all);
        return *std::ranges::find_if(Kinds, [&](const Trouble::Kind& kind) { return (drawn -= kind.weight) < 0; });
    }

private:
    std::mt19937 random;
};

Trouble Draw(Dice& dice)
{
    Trouble trouble;
    const Moment& moment = dice.Of(Moments);
    trouble.moment = moment.name;
    trouble.after = dice.Below(moment.most);
    trouble.kind = &dice.AnyKind();
    trouble.seconds = dice.Of(Lengths);
    trouble.whom = std::array{Whom::Self, Whom::Self, Whom::Self, Whom::Other, Whom::Both}[size_t(dice.Below(5))];
    if (trouble.kind->onlyAt) {
        trouble.moment = trouble.kind->onlyAt;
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
    if (trouble.kind != &Moved) return trouble;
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
    const bool isServers = std::string_view(kind->words).starts_with("server");
    std::string text = self + "'s " + moment + ": ";
    if (!isServers) text += (whom == Whom::Self ? self : whom == Whom::Other ? other : std::string("both")) + " ";
    text += kind->words;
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
    static const std::vector<std::string> Places =
        engine::Split("1 2 3 4 5 6 7 8 9 10 11 12 13 14 5 9 11 15 16 weeklyLeague super8 master8 carom8", ' ');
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
        if (!between.kind->onlyAt) between.moment = dice.Of(MomentsOfRematch);
        between.after = 0;
    }
    if (dice.Below(2) == 0) plan.troubles.push_back(DrawDeadLink(dice)); // last: all else of a seed stays as it is
    return plan;
}
