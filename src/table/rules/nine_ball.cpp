#include "table/rules/judge.h"

namespace rules {

namespace {

constexpr int FoulsThatLose = 3, BallsThatOpenTheRack = 4;

// Something must fall or reach a cushion; a break must drive four balls there.
bool IsFoul(const ShotRecord& shot, const TableView& table)
{
    if (shot.firstContact != table.lowestBall || shot.cueBallPotted) return true;
    if (!shot.potted.empty()) return false;
    return !shot.cushionAfterContact || (table.isBreak && int(shot.ballsAtCushions.size()) < BallsThatOpenTheRack);
}

} // namespace

Ruling JudgeNineBall(const ShotRecord& shot, const TableView& table)
{
    Ruling ruling;
    ruling.foul = IsFoul(shot, table);
    const bool nine = HasPotted(shot, 9);
    if (ruling.foul) {
        if (nine) ruling.respot = {9};
        if (table.foulsInARow + 1 >= FoulsThatLose)
            ruling.winner = Side::Other;
        else
            ruling.ballInHand = true;
        return ruling;
    }
    if (!shot.potted.empty()) ruling.next = Side::Shooter;
    if (nine) ruling.winner = Side::Shooter;
    return ruling;
}

} // namespace rules
