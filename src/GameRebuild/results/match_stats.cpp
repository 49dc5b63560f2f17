#include "GameRebuild/results/match_stats.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/core/time.h"

#include <algorithm>

void MatchStats::RegisterCompletedMatchStatisticsShot(MatchTurn shooter, bool successful)
{
    SideStats& side = stats[shooter];
    side.successfulShots += successful;
    side.currentRun = successful ? side.currentRun + 1 : 0;
    side.longestRun = std::max(side.longestRun, side.currentRun);
}

void MatchStats::RegisterMatchStatisticsFoul(MatchTurn shooter)
{
    ++stats[shooter].fouls;
    stats[shooter].currentRun = 0;
}

void MatchStats::StartMatchStatisticsTurnTime() { turnStartedAt = engine::Time::Unscaled(); }

void MatchStats::CommitCurrentMatchStatisticsTurnTime()
{
    if (turnStartedAt >= 0) stats[match.currentTurn].elapsedSeconds += engine::Time::Unscaled() - turnStartedAt;
    turnStartedAt = -1;
}
