#pragma once

#include "wire/tournaments.h"

#include <span>
#include <string>
#include <string_view>

namespace cups {

// How a kind of cup looks, and its names until the server has told them.
struct Kind {
    std::string_view id;
    const char *title, *room, *cover, *emblem;
};
std::span<const Kind> AllKinds();
const Kind& KindOf(std::string_view definition); // an unknown one looks like "royal8"
std::string TitleOf(const LegendTournamentCup& cup);
std::string RoomOf(const Kind& kind, const LegendTournamentCup* cup);

} // namespace cups
