#pragma once

#include "table/physics/vector.h"

namespace physics {

// What is straight on a table that lies askew counts along the table's own axes. For a straight table they are the
// world's, to the last bit.
struct TableAxes {
    Vec2 Right{1, 0};
    Vec2 FromWorld(Vec2 p) const { return {Dot(Right, p), Cross(Right, p)}; }
    Vec2 ToWorld(Vec2 p) const { return {Right.x * p.x - Right.y * p.y, Right.y * p.x + Right.x * p.y}; }
    bool operator==(const TableAxes&) const = default;
};

} // namespace physics
