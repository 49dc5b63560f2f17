#pragma once

#include "match/core/match_types.h"

namespace rules {
struct Ruling;
}

// The state of a match of 9-ball or its like, and how a ruling is carried out in it.
class NineBall {
public:
    explicit NineBall(GameRebuildBootstrap& match) : match(match) {}

    bool nineBallBreakPending = true, nineBallMatchFinished = false;
    PerSide<int> consecutiveFouls;

    int GetNineBallLowestNumberOnTable() const;
    bool IsLostByFouls() const; // once the match is over: nobody has potted the last ball
    void ResolveCompletedNineBallShot(const rules::Ruling& ruling);

private:
    void TakeBackLast(MatchTurn shooter);
    void FinishNineBallMatch(MatchTurn winner);

    GameRebuildBootstrap& match;
};
