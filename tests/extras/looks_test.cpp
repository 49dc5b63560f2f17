// The older looks and players of a match, as authors choose them behind F12.
#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/visual_settings.h"
#include "editing/choices.h"
#include "engine/core/scenes.h"
#include "engine/graphics/screen.h"
#include "game/touch_player.h"
#include "legacy/looks/cue_pages.h"
#include "legacy/looks/first_bot.h"
#include "legacy/looks/older_ball.h"
#include "legacy/looks/spin_pulse.h"
#include "legacy/room.h"
#include "match/bot/bot_turn.h"
#include "match/core/match_dice.h"
#include "match/core/prototype_ball.h"
#include "match/core/turn_clock.h"
#include "match/presentation/ball_tuning.h"
#include "match/presentation/ball_visual.h"
#include "match/results/match_result.h"

#include <gtest/gtest.h>

namespace {

struct AuthorsMatch {
    explicit AuthorsMatch(int level) : open((Launch::author = true, OpenLegacyRoom(), level)) {}
    OpenMatch open;
};

// By whom the ball was drawn in the last picture.
std::pair<bool, bool> DrawnBy(const PrototypeBall& ball)
{
    const auto seen = [](const Ref<Object>& part) {
        for (const auto& renderer : part->GetBelow<engine::Renderer>())
            if (renderer->WasVisible()) return true;
        return false;
    };
    const auto today = ball.Owner().Find("Sphere"), older = ball.Owner().Find("OLDER BALL");
    return {seen(today), older && seen(older)};
}

TEST(Looks, EachBallHasOneDrawerAlsoInTheNextMatch)
{
    AuthorsMatch author(11);
    engine::Engine& engine = *author.open.engine;
    for (int style = 7; style >= 0; --style) {
        Choices::Looks().Choose("Balls", style);
        engine.Step(3);
        for (const auto& ball : author.open.match->ballBodies)
            EXPECT_EQ(DrawnBy(*ball), std::pair(style == 0, style != 0)) << "style " << style;
    }

    Choices::Looks().Choose("Balls", int(BallStyle::NineBallSkins));
    const auto enter = [&](int level) {
        engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(level));
        engine.Step(4);
        return engine::FindFirst<GameRebuildBootstrap>();
    };
    EXPECT_TRUE(enter(12)->cueBallBody->Owner().Get<OlderBall>());
    EXPECT_FALSE(enter(3)->cueBallBody->Owner().Get<OlderBall>()); // those skins are for 9-ball
}

TEST(Looks, AuthorsShadowsLieUnderTheBallsThatKnowThem)
{
    AuthorsMatch author(11);
    HQ2DBallTuningSettings::Now().ShadowVisible = false;
    const auto asEver = engine::OnExit([] { HQ2DBallTuningSettings::Now() = {}; });
    for (int style = 1; style < 8; ++style) {
        Choices::Looks().Choose("Balls", style);
        author.open.engine->Step(3);
        const auto shadow = author.open.match->cueBallBody->Owner().Find("OLDER BALL/Contact Shadow");
        const bool isTuned = style <= int(BallStyle::Flat) || style == int(BallStyle::NineBallSkins);
        EXPECT_EQ(shadow->Get<engine::SpriteRenderer>()->Enabled(), !isTuned) << "style " << style;
    }
}

TEST(Looks, TheFinestDrawingHoldsUntilItIsSwitchedOff)
{
    AuthorsMatch author(1);
    using Settings = PoolRuntimeVisualSettingsV1044;
    Settings::SetQualityPreset(Settings::Smooth);
    const int usual = engine::Screen::Height();
    Choices::Looks().Choose("Finest drawing", 1);
    const int finest = engine::Screen::Height();
    EXPECT_NE(finest, usual);
    for (const bool isInFront : {false, true}) engine::FrameEvents::FocusChanged.Raise(isInFront);
    EXPECT_EQ(engine::Screen::Height(), finest);
    Settings::SetTargetFps(30);
    EXPECT_EQ(engine::Screen::Height(), finest);
    Choices::Looks().Choose("Finest drawing", 0);
    EXPECT_EQ(engine::Screen::Height(), usual);
}

class FirstPlayer : public testing::TestWithParam<int> {};

TEST_P(FirstPlayer, EndsItsTurnsWithAStroke)
{
    BotTurn::PlaysBothSides = true;
    BotTurn::ThinksOnAnotherThread = false;
    MatchDice::FixedSeed = 1; // or the break, which is still the other player's, may win at once
    AuthorsMatch author(GetParam());
    GameRebuildBootstrap& match = *author.open.match;
    Choices::Looks().Choose("Opponent", 1);
    int strokes = 0;
    float last = match.lastShotAt;
    for (int frame = 0; frame < 90 * 60 && strokes < 5 && !match.result.IsMatchFinished(); ++frame) {
        author.open.engine->Step();
        if (match.lastShotAt != last) ++strokes;
        last = match.lastShotAt;
    }
    EXPECT_TRUE(strokes == 5 || match.result.IsMatchFinished()) << strokes; // it may drop the black early
    EXPECT_TRUE(match.Owner().Get<FirstBot>());
}
INSTANTIATE_TEST_SUITE_P(OnEachKindOfTable, FirstPlayer, testing::Values(1, 11, 15));

TEST(CuePages, GoRoundAndNameTheirCues)
{
    EXPECT_EQ(CuePages::PagesFor(0), 1u);
    EXPECT_EQ(CuePages::PagesFor(8), 1u);
    EXPECT_EQ(CuePages::PagesFor(17), 3u);
    EXPECT_EQ(CuePages::Turned(0, -1, 3), 2u);
    EXPECT_EQ(CuePages::Turned(2, 1, 3), 0u);
    EXPECT_EQ(CuePages::FormatCuePickerName("cue_cornerPub"), "Corner Pub");
    EXPECT_EQ(CuePages::FormatCuePickerName("cue_flagUSA"), "Flag USA");
    EXPECT_EQ(CuePages::FormatCuePickerName(""), "CUE");
}

TEST(SpinPulse, LightsADotForTheFaintestPull)
{
    using Pulse = VRXMobileLevel15NormalSpinPowerPulseV3537;
    EXPECT_EQ(Pulse::LitDots(0), 0);
    EXPECT_EQ(Pulse::LitDots(0.0001f), 1);
    EXPECT_EQ(Pulse::LitDots(0.5f), 28);
    EXPECT_EQ(Pulse::LitDots(1.2f), 56); // a break may be harder than any other stroke
    EXPECT_EQ(Pulse::TourColor(0.5f), Color::Hex(0xffff00));
}

} // namespace
