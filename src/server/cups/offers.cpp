#include "server/cups/offers.h"

#include "server/matches/racks.h"
#include "wire/cup_kinds.h"

namespace server {

namespace {

constexpr struct Offer {
    std::string_view id;
    const char *title, *art;
    int level; // whose table and rules it is played with
    int64_t fee, prize;
} Offers[] = {
    {"super8", "Super 8", "super8", 1, 100, 640},      {"magic9", "Magic 9", "magic9", 11, 500, 3'200},
    {"royal8", "Royal 8", "royal8", 13, 1'000, 6'400}, {MiniSnookerCup, "Mini Snooker", "mini8", 15, 1'000, 6'400},
    {CaromCup, "Carom 8", "carom8", 9, 500, 3'200},    {"majestic8", "Majestic 8", "majestic8", 10, 2'500, 16'000},
};

} // namespace

std::vector<LegendTournamentCup> CupsOnOffer()
{
    std::vector<LegendTournamentCup> cups;
    for (const Offer& offer : Offers) {
        LegendTournamentCup cup;
        cup.id = offer.id;
        cup.title = offer.title;
        cup.art = offer.art;
        cup.rank = offer.level;
        cup.assist = offer.level % 2 == 1;
        cup.fee = offer.fee;
        cup.prize = offer.prize;
        cup.players = 8;
        cup.minutes = 15;
        cup.waiting = 0;
        if (cup.IsCarom()) cup.targetScore = 10;
        cups.push_back(std::move(cup));
    }
    return cups;
}

int TableLevel(const LegendTournamentCup& cup) { return TableLevel(cup.DefinitionId(), cup.rank); }

} // namespace server
