#include "table/physics/white_in_hand.h"

#include "table/physics/free_spot.h"

#include <algorithm>
#include <cmath>

namespace physics {

SnookerD::SnookerD(Vec2 top, Vec2 middle, Vec2 bottom, Vec2 white)
    : middle(middle), axis((top - bottom) / Length(top - bottom)), open{-axis.y, axis.x},
      radius(std::max(Length(top - middle), Length(bottom - middle)))
{
    if (Dot(open, white - middle) < 0) open = -open;
}

Vec2 SnookerD::Clamp(Vec2 wanted) const
{
    const float depth = std::clamp(Dot(wanted - middle, open), 0.0f, radius),
                half = std::sqrt(std::max(radius * radius - depth * depth, 0.0f)),
                side = std::clamp(Dot(wanted - middle, axis), -half, half);
    return middle + axis * side + open * depth;
}

// Not by `Clamp`: at the top of the half disc that makes much of a last bit.
bool SnookerD::Holds(Vec2 place, float rounding) const
{
    return Dot(place - middle, open) > -rounding && Length(place - middle) < radius + rounding;
}

Vec2 WhiteInHand::Clamp(Vec2 wanted) const { return d ? d->Clamp(wanted) : withinRails(wanted); }

bool WhiteInHand::IsFree(Vec2 place) const { return IsSpotFree(others, place, ForColour.clearance * 2 * radius); }

// In rings around the wanted place; inside the D, from ring to ring over its half disc.
Vec2 WhiteInHand::FindFree(Vec2 wanted) const
{
    const Vec2 start = Clamp(wanted);
    if (IsFree(start)) return start;
    if (d) {
        for (int ring = 1; ring <= 9; ++ring)
            for (int step = 0; step <= 20; ++step) {
                const float angle = (-90 + 180 * float(step) / 20) * 0.017453293f, r = d->radius * float(ring) / 9;
                const Vec2 place = Clamp(d->middle + (d->axis * std::sin(angle) + d->open * std::cos(angle)) * r);
                if (IsFree(place)) return place;
            }
        return start;
    }
    const float step = 1.08f * 2 * radius;
    for (int ring = 1; ring <= 16; ++ring)
        for (int k = -ring; k <= ring; ++k)
            for (const int side : {1, -1}) {
                const Vec2 place = Clamp(start + Vec2{float(side * ring), float(k)} * step);
                if (IsFree(place)) return place;
            }
    return start;
}

bool WhiteInHand::MayLieAt(Vec2 told) const
{
    const float rounding = 0.001f * radius;
    const bool isWithin = d ? d->Holds(told, rounding) : Length(withinRails(told) - told) < rounding;
    return isWithin && IsSpotFree(others, told, ForColour.clearance * 2 * radius - rounding);
}

} // namespace physics
