#pragma once

#include "match/core/match_types.h"
#include "table/rules/ball_on.h"

namespace rules {
struct Ruling;
}

// The state of an 8-ball match, who plays which colour above all, and how a ruling is carried out in it.
class EightBall {
public:
    explicit EightBall(GameRebuildBootstrap& match) : match(match) {}

    PerSide<Level12ColorGroup> level12Group;
    bool level12BreakPending = true;
    bool level12MatchFinished = false;

    static Level12ColorGroup GetLevel12BallGroup(int number) { return rules::GroupOf(number); }
    int CountLevel12GroupBallsOnTable(Level12ColorGroup group) const;

    void BeginLevel12Stroke();
    void ResolveCompletedLevel12Shot(const rules::Ruling& ruling);
    void FinishLevel12Match(MatchTurn winner, const std::string& loserReason);

private:
    void AssignLevel12Groups(MatchTurn shooter, Level12ColorGroup group);
    void ApplyLevel12LegacySourceScore(MatchTurn shooter, int points);

    GameRebuildBootstrap& match;
};
