#include "table/rules/judge.h"

#include <algorithm>
#include <random>

namespace rules {

namespace {

using enum Level12ColorGroup;

// The black wins only after the last own ball, in the right pocket, by a clean shot; each ball that fell before it
// counts. Where its pocket is named, the shooter must have been on the black from the start.
Side WinnerByBlack(const ShotRecord& shot, const TableView& table, bool clean)
{
    int ownLeft = table.ownLeft, pocket = -1;
    for (const auto& potted : shot.potted) {
        if (potted.ball == 8) {
            pocket = potted.pocket;
            break;
        }
        if (GetLevel12BallGroup(potted.ball) == table.group) ownLeft = std::max(ownLeft - 1, 0);
    }
    const bool rightPocket = table.blackPocket == BlackPocket::Any ||
                             (table.ownLeft < 1 && table.namedPocket >= 0 && table.namedPocket == pocket);
    return clean && rightPocket && table.group != Open && ownLeft == 0 ? Side::Shooter : Side::Other;
}

int PointsOf(const ShotRecord& shot, uint32_t luck)
{
    constexpr uint32_t Least = 1000, Most = 2600;
    uint32_t points = 0;
    for (const auto& potted : shot.potted) {
        std::minstd_rand dice(luck);
        dice.discard(size_t(potted.ball));
        points += Least + uint32_t(dice()) % (Most - Least + 1);
    }
    return int(points);
}

} // namespace

// A shot that touches no ball is no foul here.
Ruling JudgeEightBall(const ShotRecord& shot, const TableView& table)
{
    Ruling ruling;
    const bool legalFirst = shot.firstContact == 0 || IsOn(shot.firstContact, table);
    const bool clean = legalFirst && !shot.cueBallPotted;
    const Level12ColorGroup first = FirstPottedGroup(shot);
    // Where the black's pocket is called, a break leaves the table open whatever falls.
    const bool openBreak = table.isBreak && table.blackPocket == BlackPocket::Called;
    ruling.group = table.group == Open && clean && !openBreak ? first : table.group;

    if (clean) ruling.points = PointsOf(shot, table.luck);
    if (HasPotted(shot, 8)) {
        ruling.winner = WinnerByBlack(shot, table, clean);
        ruling.foul = ruling.winner == Side::Other;
        if (ruling.foul)
            ruling.loserReason = "BLACK FOUL";
        else
            ruling.next = Side::Shooter;
        return ruling;
    }
    if (!clean) {
        ruling.foul = ruling.ballInHand = true;
        return ruling;
    }
    const bool pottedOwn = ruling.group != Open && std::ranges::any_of(shot.potted, [&](const auto& potted) {
                               return GetLevel12BallGroup(potted.ball) == ruling.group;
                           });
    if (pottedOwn || (openBreak && first != Open)) ruling.next = Side::Shooter;
    return ruling;
}

} // namespace rules
