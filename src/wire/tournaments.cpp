#include "wire/tournaments.h"

const LegendTournamentPlayer* LegendTournamentCup::FindPlayer(std::string_view uid) const
{
    if (uid.empty()) return nullptr;
    for (const LegendTournamentPlayer& player : entrants)
        if (player.uid == uid) return &player;
    return nullptr;
}

const LegendTournamentMatch* LegendTournamentCup::FindMatch(std::string_view matchId) const
{
    for (const auto& round : rounds)
        for (const LegendTournamentMatch& match : round)
            if (match.id == matchId) return &match;
    return nullptr;
}

CupPrizes Prizes(const LegendTournamentCup& cup)
{
    const int64_t prize = cup.testBots ? 0 : cup.prize.value_or(0), first = cup.winnerTakesAll ? prize : prize * 6 / 10;
    return {first, prize - first};
}
