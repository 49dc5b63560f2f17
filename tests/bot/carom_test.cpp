// The computer's carom: strokes that the table confirms, and skill that shows.
#include "table/planner/carom.h"
#include "table/rules/judge.h"

#include <gtest/gtest.h>

using namespace physics;

namespace {

// Points in so many strokes, each on the table that the one before left.
int Play(float skill, int strokes)
{
    CaromBalls balls = CaromStart;
    int points = 0;
    for (int i = 0; i < strokes; ++i) {
        const CaromRun run = PlayCarom(balls, bot::PlanCarom(balls, skill, uint32_t(i)));
        int told = 0;
        for (const CaromContact& contact : run.contacts) told += contact.points;
        EXPECT_EQ(told, rules::CaromPoints(run.shot.touched.size()));
        points += told;
        balls = run.pictures.back();
        for (const Vec2 ball : balls)
            EXPECT_TRUE(ball.x > 15 && ball.x < 985 && ball.y > 15 && ball.y < 485) << ball.x << ", " << ball.y;
    }
    return points;
}

} // namespace

TEST(Carom, ABetterPlayerScoresMore)
{
    constexpr int Strokes = 80;
    const int beginner = Play(0, Strokes), master = Play(1, Strokes);
    RecordProperty("beginner", beginner);
    RecordProperty("master", master);
    EXPECT_GT(beginner, Strokes / 8);
    EXPECT_GT(master, beginner * 5 / 4);
}

// The phone mirrors the table: a stroke up is the stroke down upside down.
TEST(Carom, ASpinTurnsWithTheTable)
{
    const CaromBalls up{Vec2{200, 200}, Vec2{500, 180}, Vec2{700, 60}, Vec2{820, 400}};
    CaromBalls down = up;
    for (Vec2& ball : down) ball.y = 500 - ball.y;
    const auto end = PlayCarom(up, {-0.3f, 0.5f, {0.5f, 0.2f}}).pictures.back(),
               mirrored = PlayCarom(down, {0.3f, 0.5f, {-0.5f, 0.2f}}).pictures.back();
    for (size_t i = 0; i < end.size(); ++i) {
        EXPECT_NEAR(end[i].x, mirrored[i].x, 1);
        EXPECT_NEAR(end[i].y, 500 - mirrored[i].y, 1);
    }
}
