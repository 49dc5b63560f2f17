// What is heard in a match and on the home, told by the names of the clips.
#include "game/touch_player.h"

#include "app/sound_switches.h"
#include "engine/audio/audio.h"
#include "engine/running_engine.h"
#include "engine/storage/assets.h"
#include "home/home_audio.h"

#include <gmock/gmock.h>

using engine::Mixer;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> HeardWithSecondsLeft(GameRebuildBootstrap& match, int from, int to)
{
    Mixer::TakeStarted();
    match.ResetVantrelGlobalTurnAudioV1041();
    for (int left = from; left >= to; --left) {
        match.turnTimeRemaining = float(left);
        match.TickVantrelGlobalTurnAudioV1041();
        match.TickVantrelGlobalTurnAudioV1041();
    }
    return Mixer::TakeStarted();
}

} // namespace

TEST(MatchSound, TheClockTicksAndTheHeartBeatsWhereTheBlackNeedsItsPocket)
{
    OpenMatch open(5);
    GameRebuildBootstrap& match = *open.match;
    EXPECT_THAT(HeardWithSecondsLeft(match, 12, 5), ElementsAre("SoundTurnCountdownShort"));
    open.engine->Step(60);
    EXPECT_THAT(HeardWithSecondsLeft(match, 0, 0), ElementsAre("SoundTurnCountdownLong"));

    match.level12Group[match.currentTurn] = Level12ColorGroup::Red;
    for (const auto& ball : engine::FindAll<PrototypeBall>())
        if (EightBall::GetLevel12BallGroup(ball->BallNumber) == Level12ColorGroup::Red) ball->TakeOffTable();
    EXPECT_THAT(HeardWithSecondsLeft(match, 11, 10), ElementsAre("heartbeat"));

    SoundSwitches::SetSound(false);
    open.engine->Step(60);
    EXPECT_THAT(HeardWithSecondsLeft(match, 12, 0), IsEmpty());
    SoundSwitches::SetSound(true);
}

TEST(MatchSound, BallsClickAsHardAsTheyMeet)
{
    OpenMatch open(1);
    GameRebuildBootstrap& match = *open.match;
    PrototypeBall& ball = *match.cueBallBody;
    const float pixelPerTick = match.RuntimePlusSourcePixelWorld() * 60;
    Mixer::TakeStarted();
    for (const float speed : {0.2f, 1.0f, 5.0f, 20.0f}) {
        ball.Motor.Velocity = {speed * pixelPerTick, 0};
        match.PlayImpact("ballHit", ball, ball, 0);
    }
    match.PlayImpact("ballHit", ball, ball, 0.03f); // too soon after the last
    EXPECT_THAT(Mixer::TakeStarted(), ElementsAre("ballHit soft", "ballHit soft", "ballHit medium", "ballHit"));

    ball.Motor.Velocity = {pixelPerTick, 0};
    EXPECT_NEAR(match.GetVantrelGlobalImpactVolumeV1041(ball, ball), 0.5f, 1e-3f);
    ball.Motor.Velocity = {0.1f * pixelPerTick, 0};
    EXPECT_FLOAT_EQ(match.GetVantrelGlobalImpactVolumeV1041(ball, ball), 0.1f);
}

TEST(MatchSound, ATrayOpensForItsFirstBall)
{
    OpenMatch open(1);
    Mixer::TakeStarted();
    open.match->SetPocketedBalls({{3, 5}, {}});
    open.engine->Step(90);
    EXPECT_THAT(Mixer::TakeStarted(), testing::IsSupersetOf({"ejectingStacks", "stackRoll"}));
    open.match->SetPocketedBalls({{3, 5, 1}, {}});
    open.engine->Step(90);
    EXPECT_THAT(Mixer::TakeStarted(), testing::Not(testing::Contains("ejectingStacks")));
}

TEST(MatchSound, CoinsWaitForTheApplause)
{
    OpenMatch open(1);
    Mixer::TakeStarted();
    open.match->PlayVantrelGlobalMatchResultAudioV1041(MatchTurn::Player);
    const float applause = engine::Assets::Audio("AudioClip/win")->Length();
    open.engine->Step(int(60 * applause) - 5);
    EXPECT_THAT(Mixer::TakeStarted(), ElementsAre("win"));
    open.engine->Step(10);
    EXPECT_THAT(Mixer::TakeStarted(), ElementsAre("coinsAdded"));
}

class HomeSound : public RunningEngine {};

TEST_F(HomeSound, TheThemeGreetsOnceAndOnlyWithMusicOn)
{
    const auto home = engine::Object::Create("Home");
    Mixer::TakeStarted();
    SoundSwitches::SetMusic(false);
    HomeAudio::PlayHomeOpeningThemeOnceV1043(*home);
    EXPECT_THAT(Mixer::TakeStarted(), IsEmpty());
    SoundSwitches::SetMusic(true);
    HomeAudio::PlayHomeOpeningThemeOnceV1043(*home);
    HomeAudio::PlayHomeOpeningThemeOnceV1043(*home);
    EXPECT_THAT(Mixer::TakeStarted(), ElementsAre("Game opening theme"));
}
