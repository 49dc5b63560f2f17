// The opponent's balls roll evenly here, however unevenly their pictures arrive.
#include "GameRebuild/online/remote_motion_buffer.h"
#include "GameRebuild/presentation/ball_trays.h"
#include "game/touch_player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

// One ball that rolls a unit a second.
PoolOnlineTableState Frame(int sequence, double seconds)
{
    PoolOnlineTableState frame;
    frame.motionVersionV124 = 1;
    frame.motionShotIdV124 = "s";
    frame.motionSequenceV124 = sequence;
    frame.motionTimeV124 = frame.motionNaturalTimeV203 = seconds;
    frame.motionNaturalClockV203 = true;
    frame.balls = {{.number = 1, .x = float(seconds), .vx = 1, .simulated = true, .active = true}};
    return frame;
}

} // namespace

TEST(RemoteMotion, RefusesWhatCannotBeOfThisStroke)
{
    const std::function<void(PoolOnlineTableState&)> faults[] = {[](auto& f) { f.motionShotIdV124 = "other"; },
                                                                 [](auto& f) { f.motionSequenceV124 = 1; },
                                                                 [](auto& f) { f.motionNaturalTimeV203 = 0; },
                                                                 [](auto& f) { f.motionNaturalTimeV203 = NAN; },
                                                                 [](auto& f) { f.motionNaturalClockV203 = false; },
                                                                 [](auto& f) { f.balls[0].x = 1000.5f; },
                                                                 [](auto& f) { f.balls[0].vy = NAN; },
                                                                 [](auto& f) { f.balls.push_back(f.balls[0]); },
                                                                 [](auto& f) { f.balls.clear(); },
                                                                 [](auto& f) { f.balls.resize(33); }};
    PoolRemoteMotionBufferV124 buffer;
    EXPECT_FALSE(buffer.Add(Frame(1, 0), false)) << "nothing has begun";
    EXPECT_FALSE(buffer.BeginForViewerV203(Frame(1, 0), "other", 1, 0.01f));
    ASSERT_TRUE(buffer.BeginForViewerV203(Frame(1, 0), "s", 1, 0.01f));
    for (const auto& spoil : faults) {
        auto frame = Frame(2, 0.05);
        spoil(frame);
        EXPECT_FALSE(buffer.Add(frame, false)) << &spoil - faults;
    }
    EXPECT_TRUE(buffer.Add(Frame(2, 0.05), false));
}

// Pictures are made every 50 ms and arrive up to 150 ms late, in bursts.
TEST(RemoteMotion, RollsEvenlyThroughABadNetwork)
{
    PoolRemoteMotionBufferV124 buffer;
    ASSERT_TRUE(buffer.BeginForViewerV203(Frame(1, 0), "s", 1, 0.01f));
    constexpr double Step = 1.0 / 60, End = 3;
    double began = -1, now = 0;
    float place = 0, slowest = 1, fastest = 0;
    int sent = 1;
    for (; now < 10 && !buffer.Finished(); now += Step) {
        for (; sent * 0.05 <= End && sent * 0.05 + 0.15 * ((sent * 7 % 4) / 3.0) <= now; ++sent)
            buffer.Add(Frame(sent + 1, sent * 0.05), sent * 0.05 >= End - 0.01);
        const auto [a, b, blend] = buffer.Sample(Step);
        const float x = a->balls[0].x + blend * (b->balls[0].x - a->balls[0].x);
        if (began < 0 && x > 0) began = now;
        if (began >= 0 && x < 2.9f) {
            slowest = std::min(slowest, (x - place) / float(Step));
            fastest = std::max(fastest, (x - place) / float(Step));
        }
        place = x;
    }
    EXPECT_FLOAT_EQ(place, 3);
    EXPECT_GE(began, 0.25);
    EXPECT_LE(began, 0.55);
    EXPECT_GT(slowest, 0.5f) << "it never stands still";
    EXPECT_LT(fastest, 1.2f) << "and never jumps";
}

TEST(RemoteTable, NamesBallsOfThisMatchOnlyAndEachOnce)
{
    OpenMatch open(5);
    auto state = DescribeOnlineTable(*open.match, 0, 0);
    state.seat0PocketedBallNumbersV1164 = {3, 3, 99, 0, -1, 5};
    state.seat1PocketedBallNumbersV1164.assign(150'000, 4);
    OnlineApplyTableStateV1(*open.match, 0, engine::ToJson(state));
    EXPECT_EQ(open.match->trays.pocketedBallNumbers.player, (std::vector<int>{3, 5}));
    EXPECT_EQ(open.match->trays.pocketedBallNumbers.opponent, (std::vector<int>{4}));

    const auto picture = engine::FromJson<PoolOnlineTableState>(engine::ToJson(LivePictureOf(state)));
    ASSERT_TRUE(picture);
    EXPECT_TRUE(picture->balls[0].simulated && picture->balls[0].active);
    EXPECT_LT(engine::ToJson(LivePictureOf(DescribeOnlineTable(*open.match, 0, 0))).size(), 1600u);
}
