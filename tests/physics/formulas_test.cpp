#include "table/physics/formulas.h"

#include <gtest/gtest.h>

#include <limits>

using namespace physics;
using Physics = VantrelGlobalPhysics;

namespace {

constexpr float PixelWorld = 0.0075f;
constexpr float Tick = PixelWorld * 60; // the velocity of one source pixel per tick

void ExpectNear(Vec2 actual, Vec2 expected)
{
    EXPECT_NEAR(actual.x, expected.x, 1e-5f);
    EXPECT_NEAR(actual.y, expected.y, 1e-5f);
}

} // namespace

TEST(Formulas, StrokeSpeed)
{
    struct {
        float power, cue, speed;
    } cases[]{{1, 1, 40},    {1.2f, 1, 48}, {5, 1, 48},  {-1, 1, 0},
              {1, 0.5f, 20}, {1, 0, 20},    {NAN, 1, 0}, {0.5f, NAN, 10}};
    for (auto [power, cue, speed] : cases)
        ExpectNear(Physics::BuildShotVelocity({0, 3}, power, cue, PixelWorld), {0, speed * Tick});
    constexpr float infinite = std::numeric_limits<float>::infinity();
    for (Vec2 nowhere : {Vec2{}, Vec2{NAN, 1}, Vec2{infinite, 0}})
        ExpectNear(Physics::BuildShotVelocity(nowhere, 1, 1, PixelWorld), {40 * Tick, 0});
}

TEST(Formulas, SpinLiesOnFourDecimalsWithHalvesToEven)
{
    EXPECT_EQ(Physics::Round4(0.03125f), 0.0312f);
    EXPECT_EQ(Physics::Round4(-0.03125f), -0.0312f);
    EXPECT_EQ(Physics::Round4(0.09375f), 0.0938f);
    EXPECT_EQ(Physics::Round4(-0.12346f), -0.1235f);
    Physics::Spin follow = Physics::MapUiSpinToSource({0, 1}), side = Physics::MapUiSpinToSource({1, 0});
    EXPECT_EQ(follow.Screw, -0.5f);
    EXPECT_EQ(follow.English, 0);
    EXPECT_EQ(side.Screw, 0);
    EXPECT_EQ(side.English, -1);
}

TEST(Formulas, BallsExchangeTheirSpeedAlongTheNormal)
{
    auto plain = Physics::ResolveBallCollision({4, 0}, {}, {2, 0}, false, 0.5f, 0.5f);
    ExpectNear(plain.First, {0.1f, 0});
    ExpectNear(plain.Second, {3.9f, 0});
    auto draw = Physics::ResolveBallCollision({4, 0}, {}, {2, 0}, true, 0.5f, 0);
    ExpectNear(draw.First, {-1.9f, 0});
    auto english = Physics::ResolveBallCollision({4, 0}, {0, 1}, {2, 0}, true, 0, 0.5f);
    ExpectNear(english.First, {0.1f, 0.4f});
    ExpectNear(english.Second, {3.9f, 1});
    auto noNormal = Physics::ResolveBallCollision({0, 4}, {}, {}, false, 0, 0);
    ExpectNear(noNormal.Second, {0, 3.9f});
}

TEST(Formulas, CushionGivesBackLessAndDrawMore)
{
    ExpectNear(Physics::ResolveCushionCollision({1, 5}, {0, 1}, false, 0.5f, 0.5f), {1, -4.4f});
    ExpectNear(Physics::ResolveCushionCollision({0, 5}, {0, 1}, true, 0.5f, 0), {0, -5.9f});
    ExpectNear(Physics::ResolveCushionCollision({0, 5}, {0, 1}, true, 0, 0.5f), {-0.5f, -4.4f});
    float english = 0.5f;
    EXPECT_EQ(Physics::ConsumeEnglishAfterCushion(english), 0.125f);
    EXPECT_EQ(Physics::ConsumeEnglishAfterCushion(english), 0);
}

TEST(Formulas, ABallStopsAtATenthOfAPixelPerTick)
{
    float stop = Physics::StopSpeedWorld(PixelWorld);
    EXPECT_EQ(Physics::ApplyRollingDecay({stop, 0}, stop), Vec2{});
    ExpectNear(Physics::ApplyRollingDecay({2 * stop, 0}, stop), {2 * stop * 0.987f, 0});
    EXPECT_EQ(Physics::ApplyRollingDecay({NAN, 0}, stop), Vec2{});
}

TEST(Formulas, SubStepsAreNeverLongerThanNinePixels)
{
    struct {
        float speed;
        int steps;
    } cases[]{{-1, 1}, {9, 1}, {9.01f, 2}, {48, 6}, {57.6f, 7}, {std::numeric_limits<float>::infinity(), 1}};
    for (auto [speed, steps] : cases) EXPECT_EQ(Physics::CalculateSubSteps(speed, 19), steps) << speed;
    EXPECT_GT(Physics::CalculateSubSteps(1e30f, 19), 1);
}

TEST(Formulas, OnlyATableNearItsRestIsHurried)
{
    EXPECT_EQ(Physics::SettlingTimeScaleV43(2, 1, 1), 1);
    EXPECT_EQ(Physics::SettlingTimeScaleV43(64, 1, 5), 1);
    EXPECT_EQ(Physics::SettlingTimeScaleV43(1, 1, 5), 1);
    EXPECT_NEAR(Physics::SettlingTimeScaleV43(1.0001f, 1, 5), 5, 0.001);
    EXPECT_NEAR(Physics::SettlingTimeScaleV43(32.5f, 1, 2), 1 / 0.75, 1e-5);
}
