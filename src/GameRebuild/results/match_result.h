#pragma once

#include "GameRebuild/match/match_types.h"

// A match ends: who won and why, and the way back to the home.
class MatchResult {
public:
    explicit MatchResult(GameRebuildBootstrap& match) : match(match) {}

    void ShowFinalMatchSummary(MatchTurn winner, const std::string& loserReason);
    void ExitFinishedMatchToHome();
    bool IsMatchFinished() const { return finished; }

    MatchTurn matchStatisticsFinalWinner = MatchTurn::Player;
    std::string matchStatisticsFinalLoseReason;

private:
    GameRebuildBootstrap& match;
    bool finished = false;
};
