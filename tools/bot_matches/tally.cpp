#include "tally.h"

#include <algorithm>

namespace {

bool IsOn(int ball, const rules::TableView& table)
{
    switch (table.game) {
    case rules::Game::EightBall:
        return rules::IsOn(ball, table.group, table.ownLeft);
    case rules::Game::NineBall:
        return ball == table.lowestBall;
    case rules::Game::Snooker:
        return rules::IsOn(ball, table.on);
    case rules::Game::Carom:
        break;
    }
    return true;
}

} // namespace

void Tally::CountStroke(const rules::TableView& before, const rules::ShotRecord& stroke)
{
    missedAll += stroke.firstContact == 0;
    wrongBalls += stroke.firstContact != 0 && !IsOn(stroke.firstContact, before);
    whitesPotted += stroke.cueBallPotted;
}

void Tally::CountMatch(const rules::Books& books, std::optional<MatchTurn> winner, double lasted)
{
    ++matches;
    stuck += !winner;
    firstSideWins += winner == MatchTurn::Player;
    int strokes = 0;
    for (const MatchTurn side : {Sides.player, Sides.opponent}) {
        const SideStats& stats = books[side];
        strokes += stats.shots;
        pots += stats.pottedBalls;
        fouls += stats.fouls;
        longestRun = std::max(longestRun, stats.longestRun);
    }
    shots += strokes;
    shortest = std::min(shortest, strokes);
    longest = std::max(longest, strokes);
    seconds += lasted;
}
