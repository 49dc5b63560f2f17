#include "GameRebuild/bot/bot_turn.h"
#include "GameRebuild/cues/cue_on_table.h"
#include "GameRebuild/fan/cue_fan.h"
#include "GameRebuild/match/frame_pass.h"
#include "GameRebuild/results/match_summary.h"
#include "engine/ui/painter.h"
#include "game/touch_player.h"

#include <gtest/gtest.h>

// The computer's cues are there to be looked at and chosen; whatever covers the table sends them away for good.
TEST(CueFan, APressTakesACueAndAWindowClosesIt)
{
    OpenMatch open(1);
    open.match->bot.playedByComputer.opponent = true;
    open.engine->Step(2);
    TouchPlayer player(*open.engine, *open.match);
    const auto pressOn = [&](const std::string& name) {
        const auto object = engine::FindObject(name);
        ASSERT_TRUE(object) << name;
        const Vec2 at = ui::ScreenBox(*object).Center();
        player.Press(1, at);
        player.Release(1, at);
        open.engine->Step(40);
    };
    BotCue& computers = open.match->cue.botCue;
    const std::string tab = "CUES SOURCE BUTTON RIGHT V550";
    for (const std::string& cue : computers.Choices()) {
        pressOn(tab);
        ASSERT_TRUE(CueFan::IsAnyOpen());
        pressOn("CUE " + cue);
        EXPECT_FALSE(CueFan::IsAnyOpen());
        EXPECT_EQ(computers.Current(), cue);
    }
    pressOn(tab);
    ASSERT_TRUE(CueFan::IsAnyOpen());
    open.match->summary.OpenMatchStatisticsPopup();
    open.engine->Step(40);
    EXPECT_TRUE(open.match->framePass.IsExclusiveGameplayUiOpen());
    EXPECT_FALSE(CueFan::IsAnyOpen());
}
