#pragma once

#include "GameRebuild/match/match_types.h"

#include <set>
#include <vector>

// 9-ball: the lowest ball must be hit first, then any may fall; a legal shot that pots the 9 wins, the third foul in a
// row loses.
class NineBall {
public:
    explicit NineBall(GameRebuildBootstrap& match) : match(match) {}

    bool nineBallBreakPending = true, nineBallMatchFinished = false;

    int GetNineBallLowestNumberOnTable() const;
    void BeginNineBallStroke();
    void RegisterNineBallRail(const PrototypeBall& ball); // a cushion touched after the first contact
    void RegisterNineBallPocketedBall(const PrototypeBall& ball);
    void ResolveCompletedNineBallShot();

private:
    bool IsFoul() const;
    bool NinePotted() const;
    void ResolveFoul(MatchTurn shooter);
    void RespotNineBall();
    void FinishNineBallMatch(MatchTurn winner);

    GameRebuildBootstrap& match;
    int targetAtShotStart = 1;
    std::vector<int> pottedThisShot;
    std::set<int> railBallsThisShot;
    bool railAfterFirstContact = false, breakAtShotStart = false;
    PerSide<int> consecutiveFouls;
};
