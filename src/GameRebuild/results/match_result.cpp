#include "GameRebuild/results/match_result.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "app/level_scenes.h"
#include "engine/data/log.h"

void MatchResult::ShowFinalMatchSummary(MatchTurn winner, const std::string& loserReason)
{
    if (finished) return;
    finished = true;
    matchStatisticsFinalWinner = winner;
    matchStatisticsFinalLoseReason = loserReason;
    match.CommitCurrentMatchStatisticsTurnTime();
    match.PlayVantrelGlobalMatchResultAudioV1041(winner);
    engine::LogInfo("Match over: " + match.displayName[winner] + " wins" +
                    (loserReason.empty() ? "" : ", " + loserReason));
}

void MatchResult::ExitFinishedMatchToHome() { PoolNavigation::GoHome(); }
