#include "table/rules/judge.h"

#include <algorithm>

namespace rules {

namespace {

using enum SnookerTarget;

constexpr int LeastPenalty = 4, MostPenalty = 7;

bool IsFoul(const ShotRecord& shot, const TableView& table, int reds, const std::vector<int>& colours)
{
    if (!IsOn(shot.firstContact, table) || shot.cueBallPotted) return true;
    if (table.on == Red) return !colours.empty();
    if (reds > 0 || colours.size() > 1) return true;
    if (colours.empty()) return false;
    return table.on == Colour ? colours.front() != shot.firstContact : ValueOf(colours.front()) != int(table.on);
}

} // namespace

Ruling JudgeSnooker(const ShotRecord& shot, const TableView& table)
{
    std::vector<int> colours;
    for (const auto& potted : shot.potted)
        if (IsColour(potted.ball)) colours.push_back(potted.ball);
    const int reds = CountPottedReds(shot);
    const bool inSequence = table.on != Red && table.on != Colour;

    Ruling ruling;
    ruling.redsLeft = std::max(table.redsLeft - reds, 0);
    const SnookerTarget afterColour = ruling.redsLeft > 0 ? Red : Yellow;
    ruling.on = inSequence ? table.on : afterColour;
    ruling.foul = IsFoul(shot, table, reds, colours);
    if (ruling.foul) {
        const int highest = colours.empty() ? 0 : ValueOf(*std::ranges::max_element(colours));
        ruling.points = std::clamp(highest, LeastPenalty, MostPenalty);
        ruling.ballInHand = shot.cueBallPotted;
        ruling.respot = std::move(colours);
        return ruling;
    }
    if (table.on == Red) {
        ruling.points = reds;
        ruling.on = reds > 0 ? Colour : Red;
    } else if (!colours.empty()) {
        ruling.points = ValueOf(colours.front());
        if (!inSequence)
            ruling.respot = std::move(colours);
        else if (table.on != Black)
            ruling.on = SnookerTarget(int(table.on) + 1);
        else // on equal scores whoever potted the last black wins
            ruling.winner = table.shooterScore + ruling.points >= table.otherScore ? Side::Shooter : Side::Other;
    }
    if (ruling.points > 0) ruling.next = Side::Shooter;
    return ruling;
}

} // namespace rules
