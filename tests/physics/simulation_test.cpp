#include "table/physics/formulas.h"
#include "table/physics/racks.h"
#include "table/physics/simulation.h"
#include "table/physics/table_world.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <limits>
#include <string>

using namespace physics;

namespace {

constexpr float PixelWorld = PlainTable::PixelWorld;

// A level's table with a few balls, placed in source pixels. Potted balls leave it.
class TestTable : public BallEvents {
public:
    explicit TestTable(int level) : world(GeometryForLevel(level), PlainTable::ToWorld)
    {
        balls.reserve(22);
        simulation.SetTable(&world, PixelWorld, Radius());
    }

    float Radius() const { return world.Geometry.BallRadiusPx * PixelWorld; }
    VantrelGlobalBallMotor& Add(int number, Vec2 pixel)
    {
        VantrelGlobalBallMotor& ball = balls.emplace_back();
        ball.BallNumber = number;
        ball.Position = PlainTable::ToWorld(pixel);
        simulation.Motors.push_back(&ball);
        return ball;
    }
    void Rack(int level, const std::string& match)
    {
        for (const RackedBall& ball : RackLevel(level, match)) Add(ball.Number, ball.Pixel);
    }
    int Roll()
    {
        int ticks = 0;
        for (; simulation.IsMoving() && ticks < 2000; ++ticks) simulation.SimulateSourceTick();
        return ticks;
    }

    void HandlePocketedBall(int ball, int pocket) override
    {
        events += "pocket" + std::to_string(pocket) + " ";
        balls[ball].Simulated = false;
    }
    void HandleBallCollision(int moving, int struck, Vec2) override
    {
        events += std::to_string(moving) + "x" + std::to_string(struck) + " ";
    }
    void HandleBallSurfaceCollision(int, Vec2) override { events += "cushion "; }

    VRXTableWorld world;
    BallSimulation simulation{*this};
    std::vector<VantrelGlobalBallMotor> balls;
    std::string events;
};

Vec2 Speed(float x, float y) { return Vec2{x, y} * (PixelWorld * 60); } // in source pixels per tick

// The same on every compiler, unlike the library's distributions.
class Dice {
public:
    float Between(float low, float high)
    {
        return low + (high - low) * float(NextOpeningRackRandom(state) >> 8) / float(1 << 24);
    }

private:
    uint32_t state = 20240229;
};

void RandomBreak(TestTable& table, int level, int match, Dice& dice)
{
    table.Rack(level, "match " + std::to_string(match));
    VantrelGlobalBallMotor& cue = table.balls[0];
    Vec2 aim = table.balls[1].Position - cue.Position + Vec2{0, dice.Between(-0.3f, 0.3f)};
    float power = dice.Between(0.5f, 1.2f), cuePower = dice.Between(0, 1); // drawn in order, as arguments are not
    cue.Velocity = VantrelGlobalPhysics::BuildShotVelocity(aim, power, cuePower, PixelWorld);
    cue.ArmCueSpin({dice.Between(-1, 1), dice.Between(-1, 1)});
}

} // namespace

TEST(Simulation, TenThousandBreaksLoseNoBall)
{
    Dice dice;
    for (int match = 0; match < 10000; ++match) {
        int level = 1 + 2 * (match % 8);
        TestTable table(level);
        RandomBreak(table, level, match, dice);
        ASSERT_LT(table.Roll(), 8 * 60) << level << ", match " << match;
        float radius = table.Radius();
        for (const VantrelGlobalBallMotor& ball : table.balls) {
            if (!ball.Simulated) continue;
            Vec2 position = ball.Position, velocity;
            ASSERT_FALSE(table.world.ClampToTable(position, velocity, radius / 2)) << level << ", match " << match;
            for (const VantrelGlobalBallMotor* other = &ball + 1; other <= &table.balls.back(); ++other) {
                if (!other->Simulated) continue;
                ASSERT_GT(Length(ball.Position - other->Position), 2 * radius - PixelWorld)
                    << level << ", match " << match << ": " << ball.BallNumber << ", " << other->BallNumber;
            }
        }
    }
}

// Both players' devices must end on the very same table. A change of the physics changes this number; a change
// of compiler, optimisation or processor must not.
TEST(Simulation, EveryBuildRollsAlikeToTheLastBit)
{
    Dice dice;
    uint64_t digest = 0;
    for (int match = 0; match < 160; ++match) {
        int level = 1 + 2 * (match % 8);
        TestTable table(level);
        RandomBreak(table, level, match, dice);
        table.Roll();
        for (const VantrelGlobalBallMotor& ball : table.balls)
            for (float number : {ball.Position.x, ball.Position.y})
                digest = (digest ^ std::bit_cast<uint32_t>(number)) * 1099511628211u;
    }
    EXPECT_EQ(digest, 10256383617055254398u);
}

TEST(Simulation, ABallFrozenOnACushionRollsAlongIt)
{
    for (float side : {83 + 15.7f, 576 - 15.7f}) {
        TestTable table(5);
        VantrelGlobalBallMotor& ball = table.Add(0, {130, side});
        ball.Velocity = VantrelGlobalPhysics::BuildShotVelocity({1, 0}, 0.3f, 0.5f, PixelWorld);
        table.Roll();
        EXPECT_NEAR(PlainTable::ToPixel(ball.Position).x, 130 + 454, 2);
        EXPECT_EQ(table.events, "");
    }
    // Struck into the cushion, it rebounds at once.
    TestTable table(5);
    VantrelGlobalBallMotor& ball = table.Add(0, {300, 83 + 15.7f});
    ball.Velocity = Speed(3, 3);
    table.simulation.SimulateSourceTick();
    EXPECT_EQ(table.events, "cushion ");
    EXPECT_LT(ball.Velocity.y, 0);
}

TEST(Simulation, PocketsComeBeforeBallsAndBallsBeforeCushions)
{
    TestTable pocket(5);
    pocket.Add(0, {597, 131}).Velocity = Speed(0, 20);
    pocket.Add(1, {597.35f, 53});
    pocket.Roll();
    EXPECT_EQ(pocket.events.substr(0, 8), "pocket1 ");

    TestTable ball(5);
    ball.Add(0, {300, 107}).Velocity = Speed(0, 9);
    ball.Add(1, {330.5f, 97});
    ball.simulation.SimulateSourceTick();
    EXPECT_EQ(ball.events.substr(0, 4), "0x1 ");
}

TEST(Simulation, EveryPocketTakesABallThatRollsStraightIn)
{
    for (int level = 1; level <= 15; level += 2) {
        for (int pocket = 0; pocket < VRXTableGeometry::PocketCount; ++pocket) {
            for (float power : {0.1f, 1.2f}) {
                TestTable table(level);
                Vec2 into = table.world.Capture[pocket] - table.world.Inside[pocket];
                VantrelGlobalBallMotor& ball = table.Add(1, {});
                ball.Position = table.world.Inside[pocket] - into * 2;
                ball.Velocity = VantrelGlobalPhysics::BuildShotVelocity(into, power, 1, PixelWorld);
                table.Roll();
                EXPECT_EQ(table.events, "pocket" + std::to_string(pocket) + " ") << level << ", power " << power;
            }
        }
    }
}

TEST(Simulation, SpinIsSpentOnTheFirstContact)
{
    TestTable table(5);
    VantrelGlobalBallMotor& cue = table.Add(0, {300, 300});
    VantrelGlobalBallMotor& object = table.Add(1, {340, 300});
    cue.Velocity = Speed(8, 0);
    cue.ArmCueSpin({0.8f, -1});
    while (table.events.empty()) table.simulation.SimulateSourceTick();
    EXPECT_LT(cue.Velocity.x, 0);
    EXPECT_GT(object.Velocity.x, 0);
    EXPECT_EQ(cue.Screw, 0);
    EXPECT_EQ(cue.English, 0);
    EXPECT_NEAR(Length(cue.Position - object.Position), 2 * table.Radius(), 0.5f);

    TestTable cushion(5);
    VantrelGlobalBallMotor& ball = cushion.Add(0, {300, 107});
    ball.Velocity = Speed(0, 9);
    ball.ArmCueSpin({0.8f, -1});
    cushion.simulation.SimulateSourceTick();
    EXPECT_EQ(ball.Screw, 0);
    EXPECT_EQ(ball.English, -0.2f);
}

TEST(Simulation, TimeRunsAtSixtyTicksASecond)
{
    TestTable table(5);
    table.Add(0, {300, 300});
    int ticks = 0;
    for (int step = 0; step < 500; ++step) ticks += table.simulation.Advance(0.02f);
    EXPECT_NEAR(ticks, 600, 1);
    EXPECT_EQ(table.simulation.Advance(3), 8);
    EXPECT_EQ(table.simulation.Advance(0.01f), 0); // the backlog is forgotten

    table.balls[0].Velocity = Speed(0.11f, 0);
    EXPECT_EQ(table.simulation.Advance(0.0168f, 5), 5);
}

TEST(Simulation, BrokenTablesComeToRest)
{
    constexpr float infinite = std::numeric_limits<float>::infinity();
    struct {
        Vec2 pixel, velocity;
    } cases[]{{{300, 300}, {NAN, 0}}, {{300, 300}, {infinite, 1}}, {{300, 300}, {1e30f, -1e30f}},
              {{NAN, 300}, {1, 0}},   {{infinite, 300}, {}},       {{1e30f, 300}, {5, 5}},
              {{-4000, 9000}, {}},    {{600, 330}, {5, 0}},        {{600.00001f, 330}, {}}};
    for (auto [pixel, velocity] : cases) {
        TestTable table(5);
        table.Add(0, pixel).Velocity = velocity;
        for (int number = 1; number < 4; ++number) table.Add(number, {600, 330}).Velocity = velocity;
        table.simulation.SimulateSourceTick();
        EXPECT_LT(table.Roll(), 1000);
        for (const VantrelGlobalBallMotor& ball : table.balls) {
            Vec2 position = ball.Position, still;
            EXPECT_TRUE(IsFinite(position));
            EXPECT_FALSE(ball.Simulated && table.world.ClampToTable(position, still, table.Radius()));
        }
    }
}
