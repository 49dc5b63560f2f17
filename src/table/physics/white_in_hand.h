#pragma once

#include "table/physics/vector.h"

#include <functional>
#include <optional>
#include <vector>

namespace physics {

// The D of a snooker table: the line through its marks, and the half disc on the side of the white's own place.
struct SnookerD {
    Vec2 middle, axis, open;
    float radius = 0;
    SnookerD(Vec2 top, Vec2 middle, Vec2 bottom, Vec2 white);
    Vec2 Clamp(Vec2 wanted) const;
    bool Holds(Vec2 place, float rounding) const;
};

// Where the white may be laid that somebody has in hand: between the rails, at snooker in the D, and onto no other
// ball. The hand that lays it, the computer and the server all ask here.
struct WhiteInHand {
    std::optional<SnookerD> d;
    std::function<Vec2(Vec2)> withinRails;
    std::vector<Vec2> others; // balls that lie on the table
    float radius = 0;         // of a ball

    Vec2 Clamp(Vec2 wanted) const;
    bool IsFree(Vec2 place) const; // of other balls
    Vec2 FindFree(Vec2 wanted) const;
    bool MayLieAt(Vec2 told) const; // as another device has worked it out, on its own picture of the table
};

} // namespace physics
