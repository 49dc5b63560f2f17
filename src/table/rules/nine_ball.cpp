#include "table/rules/judge.h"

namespace rules {

namespace {

constexpr int FoulsThatLose = 3, BallsThatOpenTheRack = 4;

// Something must fall or reach a cushion; a break must drive four balls there.
bool IsFoul(const ShotRecord& shot, const TableView& table)
{
    if (!IsOn(shot.firstContact, table) || shot.cueBallPotted) return true;
    if (!shot.potted.empty()) return false;
    return !shot.cushionAfterContact || (table.isBreak && int(shot.ballsAtCushions.size()) < BallsThatOpenTheRack);
}

} // namespace

Ruling JudgeNineBall(const ShotRecord& shot, const TableView& table)
{
    Ruling ruling;
    ruling.foul = IsFoul(shot, table);
    const int last = KindOf(table.game).winningBall;
    const bool isLastDown = HasPotted(shot, last);
    if (ruling.foul) {
        if (isLastDown) ruling.respot = {last};
        if (table.foulsInARow + 1 >= FoulsThatLose)
            ruling.winner = Side::Other;
        else
            ruling.ballInHand = true;
        return ruling;
    }
    if (!shot.potted.empty()) ruling.next = Side::Shooter;
    if (isLastDown) ruling.winner = Side::Shooter;
    return ruling;
}

} // namespace rules
