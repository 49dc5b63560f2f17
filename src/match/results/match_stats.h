#pragma once

#include "match/core/match_types.h"

#include <optional>
#include <vector>

// What each side did in this match, for the live table and the summary.
struct SideStats {
    int shots = 0, fouls = 0, pottedBalls = 0, successfulShots = 0;
    int currentRun = 0, longestRun = 0;
    std::vector<int> snookerPots; // every ball that fell, in that order; colours come back and fall again
    float elapsedSeconds = 0;     // on turns that have ended
    void CountShot(bool successful);
};

class MatchStats {
public:
    explicit MatchStats(GameRebuildBootstrap& match);

    PerSide<SideStats> stats;

    void RegisterCompletedMatchStatisticsShot(MatchTurn shooter, bool successful);
    void RegisterMatchStatisticsFoul(MatchTurn shooter);
    void RecordProfilePottedProgressV17() const; // whenever the player's count has changed
    void StartMatchStatisticsTurnTime(double secondsAgo = 0);
    void CommitCurrentMatchStatisticsTurnTime(); // adds the ended turn to the side that had it
    float GetLiveMatchStatisticsElapsed(MatchTurn side) const;
    int GetSnookerPointsRemaining() const;
    static std::string FormatMatchStatisticsTime(int seconds); // 07:05, 1:02:09

private:
    double Now() const;
    float RunningTurnSeconds() const;
    const std::string sessionId; // under which the player's lifetime total counts this match
    GameRebuildBootstrap& match;
    std::optional<double> turnStartedAt; // none is being timed
};
