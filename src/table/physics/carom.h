#pragma once

#include "table/physics/vector.h"
#include "table/rules/shot_record.h"

#include <array>
#include <vector>

namespace physics {

// Where the four balls lie on the bed of 1000 x 500, y down, the cue ball first.
using CaromBalls = std::array<Vec2, 4>;
inline constexpr std::array<int, 4> CaromNumbers{0, 1, 2, 5};
inline constexpr CaromBalls CaromStart{Vec2{200, 250}, Vec2{400, 250}, Vec2{600, 250}, Vec2{800, 250}};

struct CaromStroke {
    float angle = 0, power = 0; // radians on the bed; 0 to 1
    Vec2 spin;                  // as the spin control gives it, y up
};

struct CaromContact {
    float seconds; // since the stroke
    Vec2 at;
    float speed;     // with which the two came together, in units of the bed a tick
    int ball, other; // by their place in the list; no other: a cushion
    int points;      // that the stroke earned by it
};

// A stroke from the cue to the last ball at rest. Balls and cushions are those of all other tables.
struct CaromRun {
    static constexpr int PicturesPerSecond = 30;
    std::vector<CaromBalls> pictures; // the first one as the balls lay
    std::vector<CaromContact> contacts;
    rules::ShotRecord shot;
};
CaromRun PlayCarom(const CaromBalls& balls, const CaromStroke& stroke);

// The same for whoever only wants to know what it earns.
int PointsOfCarom(const CaromBalls& balls, const CaromStroke& stroke);

} // namespace physics
