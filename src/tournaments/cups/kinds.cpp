#include "tournaments/cups/kinds.h"

#include "wire/cup_kinds.h"

namespace cups {

namespace {

constexpr Kind Kinds[] = {
    {"super8", "Super 8", "Corner Pub", "super8-cover", "super8-emblem"},
    {"magic9", "Magic 9", "Nine Ball Hall", "magic9-cover", "magic9-emblem"},
    {"royal8", "Royal 8", "Old Town Pool Hall", "royal8-cover", "royal8-emblem-hd"},
    {MiniSnookerCup, "Mini Snooker", "Rooftop Minisnooker", "mini8-hd", "mini8-emblem"},
    {CaromCup, "Carom 8", "Carom Lounge", "carom8-hd", "carom8-emblem-hd"},
    {"majestic8", "Majestic 8", "Villa Billiard", "majestic8-cover", "majestic8-emblem"},
};
constexpr Kind Unknown{"", "Tournament", "Tournament", "royal8-cover", "royal8-emblem-hd"};

} // namespace

std::span<const Kind> AllKinds() { return Kinds; }

const Kind& KindOf(std::string_view definition)
{
    for (const Kind& kind : Kinds)
        if (kind.id == definition) return kind;
    return Unknown;
}

std::string TitleOf(const LegendTournamentCup& cup)
{
    return cup.title.empty() ? KindOf(cup.DefinitionId()).title : cup.title;
}

std::string RoomOf(const Kind& kind, const LegendTournamentCup* cup)
{
    return cup && !cup->room.empty() && cup->room != cup->title ? cup->room : kind.room;
}

} // namespace cups
