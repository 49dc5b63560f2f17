#include "table/physics/racks.h"

#include "table/physics/table_geometry.h"
#include "table/rules/levels.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <string>

using namespace physics;

TEST(Racks, EveryMatchIdGivesAProperRack)
{
    EXPECT_EQ(OpeningRackSeed(""), 2166136261u);
    EXPECT_EQ(OpeningRackSeed("a"), 0xE40C292Cu);
    std::set<std::array<int, 15>> different;
    for (int match = 0; match < 500; ++match) {
        OpeningRack rack("match " + std::to_string(match));
        EXPECT_EQ(rack.EightBall[4], 8);
        EXPECT_NE(rack.EightBall[10] < 8, rack.EightBall[14] < 8);
        EXPECT_EQ(std::set(rack.EightBall.begin(), rack.EightBall.end()).size(), 15u);
        const std::vector<int> nineBall = rack.Rotation(9);
        EXPECT_EQ(nineBall[0], 1);
        EXPECT_EQ(nineBall[4], 9);
        EXPECT_EQ(std::set(nineBall.begin(), nineBall.end()).size(), 9u);
        double degrees = std::abs(std::atan2(rack.Sin, rack.Cos)) * 180 / 3.14159265;
        EXPECT_GE(degrees, 1.2499);
        EXPECT_LE(degrees, 4.0001);
        EXPECT_NEAR(std::hypot(rack.Cos, rack.Sin), 1, 1e-6);
        different.insert(rack.EightBall);
    }
    EXPECT_GT(different.size(), 490u);
}

TEST(Racks, BallsStandOnTheirTableWithoutOverlap)
{
    for (int level = 1; level <= rules::MiniSnookerLevel; ++level) {
        const VRXTableGeometry& table = GeometryForLevel(level);
        std::vector<RackedBall> balls = RackLevel(level, "match");
        const rules::Kind kind = rules::KindOf(rules::OfLevel(level).game);
        EXPECT_EQ(balls.size(), level == rules::MiniSnookerLevel ? 13u
                                : level > 14                     ? 22u
                                : kind.isRotation                ? size_t(kind.winningBall + 1)
                                                                 : 16u);
        EXPECT_EQ(balls[0].Number, 0);
        for (const RackedBall& ball : balls) {
            EXPECT_GT(ball.Pixel.x, table.Left + table.BallRadiusPx);
            EXPECT_LT(ball.Pixel.x, table.Right - table.BallRadiusPx);
            for (const RackedBall& other : balls) {
                if (&ball == &other) continue;
                EXPECT_GT(Length(ball.Pixel - other.Pixel), 2 * table.BallRadiusPx - 0.001f)
                    << level << ": " << ball.Number << ", " << other.Number;
            }
        }
    }
    // The black stands on the foot spot up to level 10, the apex behind that.
    auto at = [](int level, int number) {
        std::vector<RackedBall> balls = RackLevel(level, "match");
        return std::ranges::find(balls, number, &RackedBall::Number)->Pixel;
    };
    EXPECT_EQ(at(5, 8), (Vec2{840, 330}));
    EXPECT_EQ(at(11, 1), (Vec2{852, 330}));
}
