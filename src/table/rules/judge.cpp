#include "table/rules/judge.h"

#include <algorithm>

namespace rules {

void ShotRecord::NoteBallContact(int first, int second)
{
    if (first != 0 && second != 0) return;
    const int object = first == 0 ? second : first;
    if (firstContact == 0) firstContact = object;
    if (std::ranges::find(touched, object) == touched.end()) touched.push_back(object);
}

void ShotRecord::NoteCushion(int ball)
{
    if (firstContact == 0) return;
    cushionAfterContact = true;
    if (ball != 0) ballsAtCushions.insert(ball);
}

void ShotRecord::NotePot(const Potted& fallen)
{
    if (fallen.ball == 0)
        cueBallPotted = true;
    else
        potted.push_back(fallen);
}

void CountBalls(TableView& table, const std::vector<int>& numbers)
{
    table.lowestBall = GetNineBallLowestNumberOnTable(numbers, KindOf(table.game).winningBall);
    table.redsLeft = int(std::ranges::count_if(numbers, IsRed));
    table.ownLeft = CountLevel12GroupBallsOnTable(numbers, table.group);
}

int CountLevel12GroupBallsOnTable(const std::vector<int>& numbers, Level12ColorGroup group)
{
    return group == Level12ColorGroup::Open ? 0 : int(std::ranges::count(numbers, group, GetLevel12BallGroup));
}

int GetNineBallLowestNumberOnTable(const std::vector<int>& numbers, int last)
{
    int lowest = last;
    for (const int ball : numbers)
        if (ball != 0) lowest = std::min(lowest, ball); // else it is the cue ball
    return lowest;
}

bool IsOn(int ball, const TableView& table)
{
    using enum Level12ColorGroup;
    switch (table.game) {
    case Game::EightBall:
        if (table.group == Open) return GetLevel12BallGroup(ball) != Open;
        return table.ownLeft < 1 ? ball == 8 : GetLevel12BallGroup(ball) == table.group;
    case Game::NineBall:
        return ball == table.lowestBall;
    case Game::Snooker:
        return IsSnookerLegalFirstContact(ball, table.on);
    case Game::Carom:
        break;
    }
    return true;
}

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

Ruling JudgeTimeout(TableView table)
{
    table.foulsInARow = 0;
    return Judge({}, table);
}

Level12ColorGroup FirstPottedGroup(const ShotRecord& shot)
{
    for (const auto& potted : shot.potted)
        if (const auto group = GetLevel12BallGroup(potted.ball); group != Level12ColorGroup::Open) return group;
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
