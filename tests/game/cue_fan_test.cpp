#include "device/pref_keys.h"
#include "engine/storage/preferences.h"
#include "engine/ui/painter.h"
#include "game/touch_player.h"
#include "match/bot/bot_turn.h"
#include "match/core/frame_pass.h"
#include "match/core/turn_clock.h"
#include "match/cues/cue_on_table.h"
#include "match/cues/cue_ratings.h"
#include "match/fan/cue_fan.h"
#include "match/results/match_summary.h"

#include <gmock/gmock.h>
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
    for (const std::string& cue : computers.Owned()) {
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

// It grows out of the control beside it in one's own turn, and is one key then, too.
TEST(CueFan, ItsWholeTabTakesAPress)
{
    OpenMatch open(1);
    open.match->bot.playedByComputer.opponent = true;
    open.engine->Step(60);
    const auto tab = engine::FindObject("CUES SOURCE BUTTON RIGHT V550"),
               joint = engine::FindObject("CUES SOURCE BUTTON PART 1 RIGHT V550");
    ASSERT_TRUE(tab && joint);
    const engine::Rect left = ui::ScreenBox(*tab), right = ui::ScreenBox(*joint);
    TouchPlayer player(*open.engine, *open.match);
    for (const float x : {left.x + 2, right.Right() - 10}) {
        const Vec2 at(x, left.Center().y);
        player.Press(1, at);
        player.Release(1, at);
        open.engine->Step(40);
        EXPECT_TRUE(CueFan::IsAnyOpen()) << x;
        if (const auto fan = CueFan::Opened()) fan->Take("");
        open.engine->Step(60);
    }
}

// A person's cues are told some time after the match has begun.
TEST(CueFan, CuesThatArriveWhileItIsOpenTakeTheLastOnesPlace)
{
    OpenMatch open(1);
    std::vector<std::string> cues{"cue_cornerPub"};
    const auto fan = open.match->Owner().Add<CueFan>(
        *open.match,
        CuesOfSide{.isAtRight = true, .list = [&] { return cues; }, .inUse = [] { return std::string(); }});
    CueFan::arranged = fan; // opens by itself
    const auto count = [&](const char* name) {
        open.engine->Step(2);
        return engine::FindObjects(name, false).size();
    };
    open.engine->Step(40);
    EXPECT_EQ(count("CUE cue_cornerPub"), 1u);
    cues = {"cue_maple", "cue_midnight"};
    EXPECT_EQ(count("CUE cue_maple"), 1u);
    EXPECT_EQ(count("CUE cue_midnight"), 1u);
    EXPECT_EQ(count("CUE cue_cornerPub"), 0u);
    CueFan::arranged = {};
}

// What the computer holds is what it plays with; a cue picked for it is the one of its next turn.
TEST(ComputersCue, TurnsGoThroughItsCuesAndTakeTheirRatings)
{
    OpenMatch open(3);
    GameRebuildBootstrap& match = *open.match;
    match.bot.playedByComputer.opponent = true;
    BotCue& cue = match.cue.botCue;
    const std::vector<std::string> owned = cue.Owned();
    ASSERT_EQ(owned.size(), 3u);
    EXPECT_EQ(owned.back(), VantrelGlobalCueDatabase::StarterCue);
    EXPECT_EQ(engine::Preferences::GetString(prefs::BotOwnedCues), owned[0] + "|" + owned[1] + "|" + owned[2]);

    const auto play = [&] {
        match.clock.BeginTurn(MatchTurn::Player);
        match.clock.BeginTurn(MatchTurn::Opponent);
        EXPECT_EQ(match.cueRatings.CueInPlay(), VantrelGlobalCueDatabase::GetOrDefault(cue.Current()));
        return cue.Current();
    };
    const std::vector<std::string> played{play(), play(), play()};
    EXPECT_THAT(played, testing::UnorderedElementsAreArray(owned));
    cue.SelectBotCueV593("cue_maple");
    EXPECT_EQ(cue.Current(), "cue_maple");
    EXPECT_EQ(play(), "cue_maple");
    EXPECT_EQ(play(), owned[0]);
}

// Until an author has placed it, the resting tab stands where the open one does; from the first look on it is kept by
// itself.
TEST(FanLayout, TheRestingTabKeepsThePlaceAtWhichItBegan)
{
    using engine::Preferences;
    Preferences::DeleteAll();
    const std::string prefix = "VANTREL_V580_PLAYER_LEFT_CUES_";
    Preferences::SetFloat(prefix + "BUTTON_X", 2);
    Preferences::SetFloat(prefix + "ALL_X", 1);
    Preferences::SetFloat(prefix + "CUE_SPACING_DEGREES", 0.1f);
    EXPECT_EQ(FanLayout(false).closedTab.x, 2) << "within the whole, which is moved by 1";
    EXPECT_EQ(Preferences::GetFloat(prefix + "CLOSED_BUTTON_X"), 3);
    EXPECT_EQ(Preferences::GetFloat(prefix + "CLOSED_BUTTON_TEXT_X"), 3);
    EXPECT_EQ(Preferences::GetFloat(prefix + "CLOSE_WHEEL_SCALE_Y"), 1);
    EXPECT_TRUE(Preferences::Has(prefix + "CLOSE_STICKS_OFFSET_X"));

    Preferences::SetFloat(prefix + "BUTTON_X", 5);
    FanLayout again(false);
    EXPECT_EQ(again.closedTab.x, 2);
    EXPECT_EQ(again.spacing, FanLayout::LeastSpacing);
    Preferences::DeleteAll();
}
