#pragma once

#include "match/core/match_types.h"

struct NormalMatchSnapshotV181;

// A match ends: who won and why, what it pays, and the way back to the home.
class MatchResult {
public:
    explicit MatchResult(GameRebuildBootstrap& match) : match(match) {}

    // The one end of a match. An empty reason is a regular end.
    void ShowFinalMatchSummary(MatchTurn winner, const std::string& loserReason);
    bool IsMatchFinished() const { return matchStatisticsFinalMode; }
    bool matchStatisticsFinalMode = false;
    MatchTurn matchStatisticsFinalWinner = MatchTurn::Player;
    std::string matchStatisticsFinalLoseReason;

    void DeclareWinner(MatchTurn winner); // nobody plays on
    void ReturnToBracket(const std::string& matchId);

    void SaveFinalMatchResultOnce(MatchTurn winner, const std::string& loserReason);
    void SetPlayerWinnerCoin(int64_t winnerPoints, int64_t coins, bool saveNow);

    // True when the match ends here with the player's loss; false when whoever asked must leave by himself.
    bool HandleLocalPlayerGiveUpFromExitPopup();
    // Forgets that a match was launched, and opens the scene that it was launched from.
    static void ExitFinishedMatchToHome();

private:
    void EndWithoutWinner();
    NormalMatchSnapshotV181 DescribeForHome(MatchTurn winner) const;
    void SettleNormalTourEconomyV10(bool localSideWon);

    GameRebuildBootstrap& match;
    bool matchStatisticsFinalResultSaved = false;
};

// What a lost or left match writes down, whoever ends it.
void RecordMatchCounters(bool won, bool forfeit);
