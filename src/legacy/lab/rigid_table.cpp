/*
 * Simulates a pool table with Bullet: static boxes for the bed, the rails and the pockets' backs,
 * and sixteen moving spheres. The constructor lays out the boxes and the rack; Step advances the
 * world and takes sunken balls out of it, and Reset puts them back. The lists balls, world->balls
 * and world->rack are filled together and share one index, with the cue ball at 0.
 */
#include "legacy/lab/rigid_table.h"

#include <btBulletDynamicsCommon.h>

#include <utility>

using engine::Vec2;
using engine::Vec3;

namespace {

// A frame of 1/60 s takes 8 steps. Bullet drops the time beyond MostSteps, so in frames longer
// than 40 / 480 = 0.083 s the balls run slower than the clock.
constexpr float BallMass = 0.17f, CaptureBelowY = -0.105f, RestSpeed = 0.2f, StepSeconds = 1 / 480.0f;
constexpr int MostSteps = 40;

btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }

} // namespace

struct RigidTable::World {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    btSphereShape ballShape{BallRadius};
    std::vector<std::unique_ptr<btBoxShape>> shapes;
    std::vector<std::unique_ptr<btRigidBody>> statics, balls;
    std::vector<btTransform> rack;

    // Members are destroyed in reverse order, so the bodies would go before the world that still
    // points to them. The shapes are declared ahead of the bodies and outlive them.
    ~World()
    {
        for (const auto* list : {&balls, &statics})
            for (const auto& body : *list) world.removeRigidBody(body.get());
    }
    btRigidBody& Add(std::vector<std::unique_ptr<btRigidBody>>& list, float mass, btCollisionShape& shape, Vec3 at)
    {
        btVector3 inertia(0, 0, 0);
        if (mass > 0) shape.calculateLocalInertia(mass, inertia);
        // Without a motion state the body's own transform is the pose that PoseOf reads. Mass 0
        // makes the body static.
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &shape, inertia);
        info.m_startWorldTransform.setOrigin(ToBullet(at));
        list.push_back(std::make_unique<btRigidBody>(info));
        world.addRigidBody(list.back().get());
        return *list.back();
    }
};

std::vector<Vec2> RigidTable::Pockets()
{
    constexpr float x = Length / 2, z = Width / 2;
    return {{-x, -z}, {0, -z - 0.012f}, {x, -z}, {-x, z}, {0, z + 0.012f}, {x, z}};
}

RigidTable::RigidTable() : world(std::make_unique<World>())
{
    // The bed has gaps where the pockets are, and the rails leave their mouths open.
    constexpr float x = Length / 2, z = Width / 2, gap = 0.058f, mouth = 0.085f, thick = 0.02f;
    AddBox({0, -thick, 0}, {x, thick, z - gap}, false);
    for (const float side : {-1.0f, 1.0f}) {
        // The main slab ends 0.058 short of the long sides. These strips fill that edge from x =
        // 0.058 to 1.212, which leaves 0.116 open for the side pocket and 0.058 at each corner.
        const float half = (x - 2 * gap) / 2;
        for (const float end : {-1.0f, 1.0f})
            AddBox({end * (gap + half), -thick, side * (z - gap / 2)}, {half, thick, gap / 2}, false);
        const float rail = (x - 2 * mouth) / 2;
        for (const float end : {-1.0f, 1.0f})
            AddBox({end * (mouth + rail), RailHeight / 2, side * (z + RailWidth / 2)},
                   {rail, RailHeight, RailWidth / 2}, true);
        AddBox({side * (x + RailWidth / 2), RailHeight / 2, 0}, {RailWidth / 2, RailHeight, z - mouth}, true);
        // Behind the mouths stand the pockets' backs.
        AddBox({0, 0, side * (z + RailWidth)}, {x + RailWidth, 0.12f, 0.01f}, false);
        AddBox({side * (x + RailWidth), 0, 0}, {0.01f, 0.12f, z + RailWidth}, false);
    }
    world->world.setGravity({0, -9.81f, 0});

    const auto addBall = [this](Vec2 at) {
        btRigidBody& body = world->Add(world->balls, BallMass, world->ballShape, {at.x, BallRadius, at.y});
        // Bullet multiplies the values of the two bodies: ball on ball gives 0.93 * 0.93 = 0.86,
        // ball on rail 0.93 * 0.82 = 0.76.
        body.setRestitution(0.93f);
        body.setFriction(0.22f);
        body.setRollingFriction(0.00012f);
        body.setSpinningFriction(0.0002f);
        body.setSleepingThresholds(0.01f, 0.1f);
        // Swept collision sets in once a ball moves more than 0.0143 m in one step, which is about
        // 6.9 m/s.
        body.setCcdMotionThreshold(BallRadius / 2);
        body.setCcdSweptSphereRadius(BallRadius * 0.8f);
        balls.push_back({int(balls.size())});
        world->rack.push_back(body.getWorldTransform());
    };
    addBall({-Length / 4, 0});
    // Rows of 1 to 5 make 15 balls. Centres lie 2.01 radii apart within a row and sqrt(1.74 * 1.74
    // + 1.005 * 1.005) = 2.009 between rows, just over the 2 at which balls touch.
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i <= row; ++i)
            addBall({Length / 4 + float(row) * BallRadius * 1.74f, (float(i) - float(row) / 2) * BallRadius * 2.01f});
}

// Defined here because World is incomplete in the header, where unique_ptr could not delete it.
RigidTable::~RigidTable() = default;

void RigidTable::AddBox(Vec3 center, Vec3 half, bool isRail)
{
    boxes.push_back({center, half, isRail});
    // The body only points to its shape, so the shape is kept for as long as the body lives.
    world->shapes.push_back(std::make_unique<btBoxShape>(ToBullet(half)));
    btRigidBody& body = world->Add(world->statics, 0, *world->shapes.back(), center);
    body.setRestitution(isRail ? 0.82f : 0.5f);
    body.setFriction(isRail ? 0.14f : 0.5f);
    body.setRollingFriction(0.4f);
}

void RigidTable::Step(float seconds)
{
    world->world.stepSimulation(seconds, MostSteps, StepSeconds);
    CapturePocketed();
}

// A ball that has sunk below a pocket's sensor is out of play.
void RigidTable::CapturePocketed()
{
    for (size_t i = 0; i < balls.size(); ++i) {
        if (balls[i].Pocketed || PoseOf(i).position.y >= CaptureBelowY) continue;
        balls[i].Pocketed = true;
        // The body stays in world->balls, still where it was caught, so PoseOf keeps working and
        // Reset can add it again.
        world->world.removeRigidBody(world->balls[i].get());
    }
}

bool RigidTable::Shoot(float impulse)
{
    if (balls.front().Pocketed || SpeedOf(0) > RestSpeed) return false;
    btRigidBody& cue = *world->balls.front();
    // Bullet does not move a sleeping body, whatever its velocity, and Reset leaves the cue ball
    // asleep.
    cue.activate(true);
    cue.applyCentralImpulse({impulse, 0, 0});
    return true;
}

int RigidTable::Reset()
{
    for (size_t i = 0; i < balls.size(); ++i) {
        btRigidBody& body = *world->balls[i];
        // Only captured balls are missing from the world; adding the others would enter them
        // twice.
        if (std::exchange(balls[i].Pocketed, false)) world->world.addRigidBody(&body);
        body.setWorldTransform(world->rack[i]);
        body.setInterpolationWorldTransform(world->rack[i]);
        body.setLinearVelocity({0, 0, 0});
        body.setAngularVelocity({0, 0, 0});
        body.clearForces();
        // Asleep, the rack stays exactly as laid until something strikes it.
        body.forceActivationState(ISLAND_SLEEPING);
    }
    return int(balls.size());
}

RigidTable::Pose RigidTable::PoseOf(size_t ball) const
{
    const btTransform& at = world->balls[ball]->getWorldTransform();
    const btVector3& p = at.getOrigin();
    const btQuaternion q = at.getRotation();
    return {{p.x(), p.y(), p.z()}, {q.w(), q.x(), q.y(), q.z()}};
}

float RigidTable::SpeedOf(size_t ball) const { return world->balls[ball]->getLinearVelocity().length(); }
