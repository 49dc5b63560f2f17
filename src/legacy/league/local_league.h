#pragma once

#include <chrono>
#include <string>

// A weekly league that lives on this device alone, as it was before the server had one: who has registered for the
// week plays matches by the week's rule, a few more each day, and each win counts ten points.
class WeeklyLeagueRuntime {
public:
    static constexpr int EntryFeeGold = 500, MaxMatchesPerWeek = 70, MatchesUnlockedPerDay = 10, WinScore = 10;
    using Day = std::chrono::sys_days;

    static Day Today();
    // Weeks begin on Wednesday, 00:00 UTC, and each has one of fourteen rules.
    static Day WeekStart(Day today);
    static int RuleLevel(Day today);
    static bool UsesAimAssist(int level) { return level % 2 == 1; }
    static std::string RuleName(int level); // "Snooker - Level 14 - NO AIM"

    static bool IsRegistered();
    static void Register(); // paid already
    static int MatchesPlayed();
    static int MatchesReady(); // of those that the days so far have brought
    static int Wins();
    static int Score();
    static int PrizeGold(); // what is paid out
    static std::string TimeLeft();

    // Why no match can begin; empty: one has begun.
    static std::string BeginMatch();
    static bool IsPlaying();
    static void RecordMatchResult(bool won); // nothing unless one had begun this week
};
