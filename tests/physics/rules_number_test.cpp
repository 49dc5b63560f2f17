// Phones in the hands of players keep their physics and rules. Where the server's have changed, it would correct them
// at each stroke: such a change needs a new number, by which they are asked to update.
#include "wire/rules_number.h"

#include "table/physics/free_spot.h"
#include "table/physics/racks.h"
#include "table/physics/shot.h"

#include <gtest/gtest.h>

#include <bit>
#include <cstdio>
#include <string>

using namespace physics;

namespace {

// All that comes of strokes by chance, to the bit. Only what every device counts alike goes in: no sines, and no
// library's dice.
class StrokesByChance {
public:
    uint32_t sum = 2166136261u;

    void PlayMatch(int level, const std::string& id)
    {
        constexpr int Longest = 40; // strokes
        const VRXTableGeometry& geometry = GeometryForLevel(level);
        Stroke stroke{.level = level, .opensFrame = rules::OfLevel(level).game == rules::Game::Snooker};
        for (const RackedBall& ball : RackLevel(level, id))
            stroke.balls.push_back({ball.Number, stroke.table.ToWorld(ball.Pixel)});
        const Vec2 home = stroke.balls.front().place;
        const float diameter = 2 * geometry.BallRadiusPx * stroke.table.PixelWorld();
        for (int i = 0; i < Longest && stroke.balls.size() > 1; ++i) {
            // Any ball, straight towards any pocket.
            const Vec2 ball = stroke.balls[size_t(1 + Below(int(stroke.balls.size()) - 1))].place,
                       on = stroke.table.ToWorld(geometry.Capture[size_t(Below(6))]) - ball,
                       way = ball - on * (diameter / Length(on)) - stroke.balls.front().place;
            stroke.aim = way / Length(way);
            stroke.power = float(1 + Below(120)) / 100;
            stroke.spin = {float(Below(17) - 8) / 8, float(Below(17) - 8) / 8};
            stroke.cuePower = float(Below(9)) / 8;
            const Shot shot = Play(stroke);
            Add(shot.record);
            stroke.balls.clear();
            std::vector<Vec2> others;
            for (const Shot::Ball& rolled : shot.balls) {
                Add(rolled.number, rolled.pocket, rolled.rest.x, rolled.rest.y);
                if (rolled.pocket >= 0 && rolled.number != 0) continue;
                stroke.balls.push_back({rolled.number, rolled.rest});
                if (rolled.number != 0) others.push_back(rolled.rest);
            }
            if (shot.record.cueBallPotted)
                stroke.balls.front().place = FindFreeSpot(others, diameter, {home}, ForColour);
            stroke.opensFrame = false;
        }
    }

    // Whatever may happen at a table, also what few matches come to.
    void Judge(int level)
    {
        const rules::Level& rules = rules::OfLevel(level);
        Add(rules.turnSeconds); // with more of them than the server, a phone would strike too late
        for (int i = 0; i < 300; ++i) {
            std::vector<int> balls;
            for (const RackedBall& ball : RackLevel(level, ""))
                if (ball.Number > 0 && Below(3) == 0) balls.push_back(ball.Number);
            rules::TableView table{.game = rules.game,
                                   .isBreak = Below(8) == 0,
                                   .blackPocket = rules.blackPocket,
                                   .group = Level12ColorGroup(Below(3)),
                                   .namedPocket = Below(6),
                                   .luck = uint32_t(Below(1000)),
                                   .foulsInARow = Below(3),
                                   .on = SnookerTarget(Below(8)),
                                   .shooterScore = Below(20),
                                   .otherScore = Below(20)};
            rules::CountBalls(table, balls);
            rules::ShotRecord shot;
            for (const int ball : balls) {
                if (Below(3) == 0) shot.NoteBallContact(0, ball);
                if (Below(3) == 0) shot.NoteCushion(ball);
                if (Below(3) == 0) shot.NotePot({ball, Below(6)});
            }
            if (Below(8) == 0) shot.NotePot({0, 0});
            Add(rules::Judge(shot, table));
            Add(rules::JudgeTimeout(table));
        }
    }

private:
    int Below(int most) { return int(NextOpeningRackRandom(dice) % uint32_t(most)); }

    void Add(auto... values) { ((sum = (sum ^ std::bit_cast<uint32_t>(values)) * 16777619u), ...); }
    void Add(const rules::ShotRecord& shot)
    {
        Add(shot.firstContact, int(shot.cueBallPotted), int(shot.cushionAfterContact),
            int(shot.ballsAtCushions.size()));
        for (const auto& fallen : shot.potted) Add(fallen.ball, fallen.pocket);
    }
    void Add(const rules::Ruling& ruling)
    {
        Add(int(ruling.foul), ruling.next, int(ruling.ballInHand), ruling.group, ruling.points, ruling.on,
            ruling.redsLeft, ruling.winner ? int(*ruling.winner) : -1);
        for (const int ball : ruling.respot) Add(ball);
    }

    uint32_t dice = 1;
};

} // namespace

TEST(RulesNumber, RisesWhenAStrokeEndsOtherwise)
{
    StrokesByChance strokes;
    for (int level = 1; level <= rules::MiniSnookerLevel; ++level) { // carom is rolled by the server alone
        for (const char* match : {"one", "two", "three"}) strokes.PlayMatch(level, match);
        strokes.Judge(level);
    }
    char line[16];
    std::snprintf(line, sizeof line, "0x%08x", strokes.sum);
    EXPECT_EQ(strokes.sum, StrokesCameTo[RulesNumber - 1])
        << "Strokes, racks or rulings end otherwise than by rules number " << RulesNumber << ". If that is wanted, add "
        << line << " to the list in src/wire/rules_number.h: it raises the number.";
}
