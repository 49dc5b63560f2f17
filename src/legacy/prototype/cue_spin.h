#pragma once

#include "legacy/prototype/rigid_discs.h"

// What the cue's offset makes of the rolling cue ball: follow and draw along its way, and a turn aside at each contact.
class PoolCueSpin {
public:
    PoolCueSpin(RigidDiscs& discs, int body) : discs(discs), body(body) {}
    void Arm(engine::Vec2 newSpin); // x: to the right, y: follow; as long as 1 at most
    void Clear();
    void BeforeStep();
    void Touched(bool aBall);

private:
    void Add(engine::Vec2 velocity) { discs.SetVelocity(body, discs.Velocity(body) + velocity); }
    void Fade(float left);

    RigidDiscs& discs;
    const int body;
    engine::Vec2 spin{0, 0}, shotDirection{0, 0}, incoming{0, 0};
    bool armed = false;
};
