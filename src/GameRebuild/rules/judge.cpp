#include "GameRebuild/rules/judge.h"

#include <algorithm>

namespace rules {

Ruling Judge(const ShotRecord& shot, const TableView& table)
{
    switch (table.game) {
    case Game::NineBall:
        return JudgeNineBall(shot, table);
    case Game::Snooker:
        return JudgeSnooker(shot, table);
    case Game::Carom:
        return JudgeCarom(shot, table);
    case Game::EightBall:
        break;
    }
    return JudgeEightBall(shot, table);
}

Level12ColorGroup FirstPottedGroup(const ShotRecord& shot)
{
    for (const auto& potted : shot.potted)
        if (const auto group = GroupOf(potted.ball); group != Level12ColorGroup::Open) return group;
    return Level12ColorGroup::Open;
}

bool HasPotted(const ShotRecord& shot, int ball)
{
    return std::ranges::find(shot.potted, ball, &ShotRecord::Potted::ball) != shot.potted.end();
}

int CountPottedReds(const ShotRecord& shot)
{
    return int(std::ranges::count_if(shot.potted, IsRed, &ShotRecord::Potted::ball));
}

} // namespace rules
