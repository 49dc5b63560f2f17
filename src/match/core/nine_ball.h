#pragma once

#include "match/core/match_types.h"

namespace rules {
struct Ruling;
struct TableView;
} // namespace rules

// The state of a 9-ball match, and how a ruling is carried out in it.
class NineBall {
public:
    explicit NineBall(GameRebuildBootstrap& match) : match(match) {}

    bool nineBallBreakPending = true, nineBallMatchFinished = false;
    PerSide<int> consecutiveFouls;

    int GetNineBallLowestNumberOnTable() const;
    bool IsLostByFouls() const; // once the match is over: nobody has potted the nine
    void BeginNineBallStroke(rules::TableView& table) const;
    void ResolveCompletedNineBallShot(const rules::Ruling& ruling);

private:
    void TakeBackNine(MatchTurn shooter);
    void FinishNineBallMatch(MatchTurn winner);

    GameRebuildBootstrap& match;
};
