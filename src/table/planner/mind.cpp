/*
 * Connects what is seen of a match with the planner and with the probe that tries its plans on a
 * copy. A turn starts with `BeginTurn`, then `Look`, and after `PlaceWhite` another `Look` at the
 * changed table. `Plan` needs a successful look, and it sets the aiming error that `WayOf` adds
 * afterwards.
 */
#include "table/planner/mind.h"

#include <cmath>
#include <utility>

namespace bot {

using physics::Length;

void Mind::BeginTurn(uint32_t luck)
{
    planner.Seed(luck);
    placedFor.reset();
}

bool Mind::Look(Sight sight)
{
    if (!planner.Look(sight)) return false;
    seen = std::move(sight);
    // The probe points into `seen` and its callback holds `this`, so a Mind has to stay at its
    // address once it has looked.
    probe.Table = &seen->table;
    probe.PixelWorld = seen->pixelWorld;
    probe.Radius = seen->radius;
    probe.RequireBlackPocket = seen->asked.blackPocket != rules::BlackPocket::Any;
    probe.PoolBreak = !planner.IsSnookerV47 && seen->asked.isBreak;
    // Subtracting the mapped corner removes the table's place in the world and leaves the bare
    // directions of its two axes.
    const Vec2 corner = seen->toWorld({0, 0}), right = seen->toWorld({1000, 0}) - corner,
               down = seen->toWorld({0, 1000}) - corner;
    probe.Direction = [right, down](float angle) {
        const Vec2 way = right * std::cos(angle) + down * std::sin(angle);
        return way * (1 / Length(way));
    };
    probe.TryFor(planner, [this](const PBall& ball) { return seen->balls[size_t(ball.Uid)].place; });
    return true;
}

Vec2 Mind::PlaceWhite()
{
    const Ghost found = planner.PlaceCueBall();
    if (found.HasBallInHand) placedFor = found;
    return found.BallInHand;
}

ShotPlan Mind::Plan(float aimError, float startAngle, float preDelayMs)
{
    probe.AimError = aimError;
    // Who tries shots out looks again; others would turn to another ball.
    return LiesWhereItWasPlaced() && !planner.EliteAttackV62
               ? planner.PlanPlacedShot(*placedFor, startAngle, preDelayMs)
               : planner.PlanShot(startAngle, preDelayMs);
}

bool Mind::LiesWhereItWasPlaced() const
{
    const float radius = seen->radius / seen->pixelWorld;
    return placedFor && Length(planner.Balls.front().P - placedFor->BallInHand) < 0.75f * radius;
}

Vec2 Mind::WayOf(const ShotPlan& plan) const { return probe.Direction(plan.AngleRad + probe.AimError); }

int Mind::PocketOf(const ShotPlan& plan) const
{
    const int hole = plan.Ghost ? plan.Ghost->IdPocket : -1;
    // `Holes` may have been narrowed to one, so an index into it is not the table's pocket number.
    return hole >= 0 ? planner.Holes[size_t(hole)].SourceIndex : -1;
}

} // namespace bot
