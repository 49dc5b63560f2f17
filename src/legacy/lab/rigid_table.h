#pragma once

#include "engine/core/math.h"

#include <memory>
#include <vector>

// A pool table and its balls as rigid bodies in three dimensions, in metres: x along the table, y up. It has nothing to
// do with the match, whose balls roll on a plane.
class RigidTable {
public:
    static constexpr float Length = 2.54f, Width = 1.27f, BallRadius = 0.028575f, RailWidth = 0.11f,
                           RailHeight = 0.038f;
    static constexpr float PocketRadius = 0.062f;
    static std::vector<engine::Vec2> Pockets(); // x and z

    struct Ball {
        int BallNumber = 0; // 0: the cue ball
        bool Pocketed = false;
    };
    struct Pose {
        engine::Vec3 position{0, 0, 0};
        engine::Quat rotation{1, 0, 0, 0};
    };
    struct Box {
        engine::Vec3 center, half;
        bool isRail;
    };

    RigidTable();
    ~RigidTable();

    void Step(float seconds);
    bool Shoot(float impulse); // along x; false while the cue ball still rolls, or is gone
    int Reset();               // the rack as it was; gives the number of balls

    std::vector<Ball> balls; // the cue ball first
    Pose PoseOf(size_t ball) const;
    float SpeedOf(size_t ball) const;
    const std::vector<Box>& Boxes() const { return boxes; }

private:
    struct World;
    void AddBox(engine::Vec3 center, engine::Vec3 half, bool isRail);
    void CapturePocketed();
    std::vector<Box> boxes;
    std::unique_ptr<World> world;
};
