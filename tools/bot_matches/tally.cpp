/*
 * Adds strokes and finished matches to running totals, through separate calls: causes of fouls are
 * judged stroke by stroke, while the number of fouls comes from the match's books.
 */
#include "tally.h"

#include <algorithm>

void Tally::CountStroke(const rules::TableView& before, const rules::ShotRecord& stroke)
{
    missedAll += stroke.firstContact == 0;
    // A stroke that touched nothing is left out here, as it already counts as missed.
    wrongBalls += stroke.firstContact != 0 && !rules::IsOn(stroke.firstContact, before);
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
    // The first match always replaces the huge starting value.
    shortest = std::min(shortest, strokes);
    longest = std::max(longest, strokes);
    seconds += lasted;
}
