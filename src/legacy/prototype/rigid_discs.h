#pragma once

#include "legacy/prototype/table_bodies.h"

#include <memory>

// The table's balls as discs that a rigid-body library moves, in steps of a hundredth of a second. It knows no rules;
// the match's own balls have nothing to do with it.
class RigidDiscs {
public:
    static constexpr float StepSeconds = 0.01f;

    struct Contact {
        enum class With : uint8_t { Ball, Rail, Pocket } with;
        int ball, other; // the other ball's, the rail's or the pocket's index
        float speed;     // with which they met
    };

    RigidDiscs();
    ~RigidDiscs();
    void SetTable(const TableBodies& table); // instead of the one before
    int AddBall(engine::Vec2 place);

    // One step; what began to touch in it.
    const std::vector<Contact>& Step();

    engine::Vec2 Place(int ball) const;
    float Angle(int ball) const; // degrees
    engine::Vec2 Velocity(int ball) const;
    void SetVelocity(int ball, engine::Vec2 velocity);
    float Turning(int ball) const; // degrees a second
    void SetTurning(int ball, float degreesPerSecond);
    void Push(int ball, engine::Vec2 impulse);
    void Put(int ball, engine::Vec2 place, float angle = 0); // at rest, and in play again
    void TakeOff(int ball);

private:
    struct World;
    std::unique_ptr<World> world;
};
