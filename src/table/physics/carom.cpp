/*
 * Plays one carom stroke to its end and tells what happened. Run sets up four motors and a
 * simulation, which calls back into Run's handlers during Tick; these gather the contacts and the
 * shot record. PlayCarom also takes pictures on the way, while PointsOfCarom stops as soon as it
 * can. Positions and directions are flipped on the way in and out, since the bed's y runs down.
 */
#include "table/physics/carom.h"

#include "table/physics/formulas.h"
#include "table/physics/simulation.h"
#include "table/physics/table_world.h"
#include "table/rules/judge.h"

#include <algorithm>

namespace physics {

namespace {

constexpr float CuePower = 1; // all play with the same cue
// At most 720 ticks, with a picture every second one.
constexpr int LongestTicks = 12 * 60, TicksPerPicture = 60 / CaromRun::PicturesPerSecond;

// The simulation's y runs up.
Vec2 Flipped(Vec2 p) { return {p.x, -p.y}; }

const VRXTableWorld& Bed()
{
    // Built once and shared by all runs, as each simulation gets only a pointer to it.
    static const VRXTableWorld bed(VRXTableGeometry::Carom(), Flipped);
    return bed;
}

class Run final : BallEvents {
public:
    Run(const CaromBalls& balls, const CaromStroke& stroke)
    {
        for (size_t i = 0; i < motors.size(); ++i) {
            motors[i].BallNumber = CaromNumbers[i];
            motors[i].Position = Flipped(balls[i]);
            simulation.Motors.push_back(&motors[i]);
        }
        simulation.SetTable(&Bed(), 1, VRXTableGeometry::Carom().BallRadiusPx);
        const Vec2 way = Flipped({std::cos(stroke.angle), std::sin(stroke.angle)});
        motors[0].Velocity = VantrelGlobalPhysics::BuildShotVelocity(way, stroke.power, CuePower, 1);
        motors[0].ArmCueSpin(stroke.spin);
    }

    bool Tick() // whether anything still rolls
    {
        simulation.SimulateSourceTick();
        // Counted after the simulation's step, so contacts within the first tick are noted at 0
        // seconds.
        return ++ticks < LongestTicks && simulation.IsMoving();
    }
    bool CueBallRolls() const { return motors[0].IsMoving(); }
    int Ticks() const { return ticks; }
    CaromBalls Balls() const
    {
        CaromBalls balls;
        for (size_t i = 0; i < balls.size(); ++i) balls[i] = Flipped(motors[i].Position);
        return balls;
    }

    std::vector<CaromContact> contacts;
    rules::ShotRecord shot;

private:
    void HandlePocketedBall(int, int) override {}
    void HandleBallCollision(int moving, int struck, Vec2 normal) override
    {
        // Taken before the contact is noted: the difference in points is what this contact earned,
        // 0 if it adds nothing to the list.
        const size_t before = shot.touched.size();
        shot.NoteBallContact(CaromNumbers[size_t(moving)], CaromNumbers[size_t(struck)]);
        const Vec2 apart = motors[size_t(moving)].Velocity - motors[size_t(struck)].Velocity;
        Note(moving, struck, apart, normal, rules::CaromPoints(shot.touched.size()) - rules::CaromPoints(before));
    }
    void HandleBallSurfaceCollision(int ball, Vec2 normal) override
    {
        Note(ball, -1, motors[size_t(ball)].Velocity, normal, 0);
    }
    void Note(int ball, int other, Vec2 velocity, Vec2 normal, int points)
    {
        // Only the part of the velocity along the normal counts, so a thin graze is slow however
        // fast the ball.
        contacts.push_back({float(ticks) * BallSimulation::SourceTickSeconds, Flipped(motors[size_t(ball)].Position),
                            std::abs(Dot(velocity, normal)) * BallSimulation::SourceTickSeconds, ball, other, points});
    }

    std::array<VantrelGlobalBallMotor, 4> motors;
    // Holds pointers into motors, so a Run must not be copied or moved.
    BallSimulation simulation{*this};
    int ticks = 0;
};

} // namespace

CaromRun PlayCarom(const CaromBalls& balls, const CaromStroke& stroke)
{
    Run run(balls, stroke);
    CaromRun told;
    told.pictures.push_back(balls);
    bool rolls = true;
    while (rolls) {
        rolls = run.Tick();
        // The resting position is always added, even off the beat: 7 ticks give pictures at 0, 2,
        // 4, 6 and 7.
        if (!rolls || run.Ticks() % TicksPerPicture == 0) told.pictures.push_back(run.Balls());
    }
    told.contacts = std::move(run.contacts);
    told.shot = std::move(run.shot);
    return told;
}

int PointsOfCarom(const CaromBalls& balls, const CaromStroke& stroke)
{
    Run run(balls, stroke);
    // Ends early once the cue ball rests or three contacts are on the list, one for each other
    // ball.
    while (run.Tick() && run.CueBallRolls() && run.shot.touched.size() < balls.size() - 1) {}
    return rules::CaromPoints(run.shot.touched.size());
}

} // namespace physics
