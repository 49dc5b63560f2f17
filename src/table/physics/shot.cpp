#include "table/physics/shot.h"

#include "table/physics/formulas.h"
#include "table/physics/simulation.h"
#include "table/physics/table_world.h"

namespace physics {

namespace {

constexpr int LongestShot = 3600; // a minute; the strongest break takes eight seconds

class Recorder : public BallEvents {
public:
    Recorder(std::vector<VantrelGlobalBallMotor>& balls, Shot& shot) : balls(balls), shot(shot) {}

    void HandlePocketedBall(int ball, int pocket) override
    {
        Note(ShotEvent::Pocket, ball, pocket);
        shot.record.NotePot(balls[ball].BallNumber, pocket);
        shot.balls[ball].pocket = pocket;
        balls[ball].Simulated = false;
    }
    void HandleBallCollision(int moving, int struck, Vec2) override
    {
        Note(ShotEvent::Ball, moving, balls[struck].BallNumber);
        shot.record.NoteBallContact(balls[moving].BallNumber, balls[struck].BallNumber);
    }
    void HandleBallSurfaceCollision(int ball, Vec2) override
    {
        Note(ShotEvent::Cushion, ball, -1);
        shot.record.NoteCushion(balls[ball].BallNumber);
    }

private:
    void Note(ShotEvent::Kind kind, int ball, int other)
    {
        shot.events.push_back(
            {shot.ticks, kind, balls[ball].BallNumber, other, PlainTable::ToPixel(balls[ball].Position)});
    }

    std::vector<VantrelGlobalBallMotor>& balls;
    Shot& shot;
};

} // namespace

Shot Play(const Stroke& stroke)
{
    VRXTableWorld table(GeometryForLevel(stroke.level), PlainTable::ToWorld);
    std::vector<VantrelGlobalBallMotor> balls;
    Shot shot;
    for (const RackedBall& ball : stroke.balls) {
        VantrelGlobalBallMotor& motor = balls.emplace_back();
        motor.BallNumber = ball.Number;
        motor.Position = PlainTable::ToWorld(ball.Pixel);
        if (ball.Number == 0) {
            motor.Velocity = VantrelGlobalPhysics::BuildShotVelocity({stroke.aim.x, -stroke.aim.y}, stroke.power,
                                                                     stroke.cuePower, PlainTable::PixelWorld) *
                             (stroke.opensFrame ? FrameOpening : 1);
            motor.ArmCueSpin(stroke.spin);
        }
        shot.balls.push_back({ball.Number, -1, {ball.Pixel}});
    }
    Recorder recorder(balls, shot);
    BallSimulation simulation(recorder);
    simulation.SetTable(&table, PlainTable::PixelWorld, table.Geometry.BallRadiusPx * PlainTable::PixelWorld);
    for (VantrelGlobalBallMotor& ball : balls) simulation.Motors.push_back(&ball);
    while (simulation.IsMoving() && shot.ticks < LongestShot) {
        ++shot.ticks;
        simulation.SimulateSourceTick();
        for (size_t i = 0; i < balls.size(); ++i) shot.balls[i].path.push_back(PlainTable::ToPixel(balls[i].Position));
    }
    return shot;
}

} // namespace physics
