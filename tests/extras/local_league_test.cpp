// The weekly league that a device keeps by itself.
#include "engine/running_engine.h"
#include "legacy/league/local_league.h"

#include <gtest/gtest.h>

using League = WeeklyLeagueRuntime;

class LocalLeague : public RunningEngine {};

TEST_F(LocalLeague, EachWednesdayBringsTheNextRule)
{
    using namespace std::chrono;
    const std::tuple<year_month_day, year_month_day, const char*> cases[]{
        {2026y / 12 / 15, 2026y / 12 / 9, "Snooker - Level 13 - AIM"},
        {2026y / 12 / 16, 2026y / 12 / 16, "Snooker - Level 14 - NO AIM"},
        {2026y / 12 / 23, 2026y / 12 / 23, "Corner Pub - Level 1 - AIM"},
        {2019y / 12 / 31, 2019y / 12 / 25, "Snooker - Level 14 - NO AIM"},
    };
    for (const auto& [day, start, rule] : cases) {
        EXPECT_EQ(year_month_day(League::WeekStart(day)), start) << rule;
        EXPECT_EQ(League::RuleName(League::RuleLevel(day)), rule);
    }
}

TEST_F(LocalLeague, OnlyMatchesThatWereBegunInItCount)
{
    EXPECT_EQ(League::BeginMatch(), "Register first.");
    League::RecordMatchResult(true);
    EXPECT_EQ(League::MatchesPlayed(), 0);

    League::Register();
    const int ready = League::MatchesReady();
    EXPECT_EQ(ready % League::MatchesUnlockedPerDay, 0);
    for (int i = 0; i < ready; ++i) {
        EXPECT_EQ(League::BeginMatch(), "");
        for (int told = 0; told < 2; ++told) League::RecordMatchResult(i < 2);
    }
    EXPECT_EQ(League::MatchesPlayed(), ready);
    EXPECT_EQ(League::Score(), 2 * League::WinScore);
    EXPECT_NE(League::BeginMatch(), "");
}
