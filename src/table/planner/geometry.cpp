/*
 * Answers what a rolling ball would touch on its way, for the rest of the planner. `SetTable`
 * copies the table into rails, jaws, holes and borders, and the other methods read these together
 * with `Balls`, so it has to run first. Points are ball centres in pixels: two balls touch at a
 * distance of D, a ball and a line at R. `Obstacle` is the plain yes or no; depending on
 * `EliteAttackV62` it measures distances to the whole way at once, or looks for an open way and
 * otherwise sweeps with `Cast`.
 */
#include "table/physics/table_geometry.h"
#include "table/planner/planner.h"

#include <algorithm>
#include <cmath>

namespace bot {

using physics::Cross;
using physics::Dot;
using physics::Length;
using physics::LengthSq;
using physics::VRXTableGeometry;

namespace {

Seg MakeSeg(Vec2 a, Vec2 b, bool noAim = false) { return {a, b, LengthSq(b - a), noAim}; }

// The jaw lines of the six pockets, from entry k to entry k + 1.
constexpr int JawGroups[] = {0, 3, 8, 11, 14, 19, 22};

} // namespace

float AngleBetween(Vec2 a, Vec2 b)
{
    const float cosine = Dot(a, b) / (Length(a) * Length(b));
    // Rounding can push the cosine of parallel vectors just past 1, where acos would give NaN. A
    // vector without length gives 0 / 0, which fails both comparisons and passes through.
    return std::acos(cosine > 1 ? 1 : cosine < -1 ? -1 : cosine); // NaN stays NaN
}

Vec2 Norm(Vec2 v)
{
    const float length = Length(v);
    return length > 1e-9f ? v / length : Vec2{};
}

float WrapAngle(float v)
{
    // fmod keeps the sign of its first argument, hence the correction below. For 3/2 pi it gives
    // 1/2 pi and the result is -1/2 pi; for -3/2 pi it gives -1/2 pi, which is lifted to 3/2 pi,
    // and the result is 1/2 pi.
    float r = std::fmod(v + Pi, 2 * Pi);
    if (r < 0) r += 2 * Pi;
    return r - Pi;
}

float DistanceToSegment(Vec2 p, Vec2 a, Vec2 b)
{
    const Vec2 way = b - a;
    const float lengthSq = LengthSq(way);
    // A segment of at most a hundredth of a pixel counts as a point, which also keeps the division
    // below from a zero length.
    if (lengthSq <= 1e-4f) return Length(p - a);
    return Length(p - (a + way * std::clamp(Dot(p - a, way) / lengthSq, 0.0f, 1.0f)));
}

void VantrelBotPlannerV23::SetTable(const VRXTableGeometry& table, float ballRadiusPx)
{
    R = ballRadiusPx;
    D = 2 * R;
    Rails.clear();
    Jaws.clear();
    for (int line = 0; line < VRXTableGeometry::LineCount; ++line) {
        const bool isRail = line < VRXTableGeometry::RailCount;
        // The table lists its rails first and the jaws after them, so this is negative for a rail.
        // The jaws must keep their order here, because `JawGroups` finds those of a pocket by
        // index.
        const int jaw = line - VRXTableGeometry::RailCount;
        const bool back =
            !isRail && std::ranges::find(VRXTableGeometry::NoAimJaws, jaw) != VRXTableGeometry::NoAimJaws.end();
        (isRail ? Rails : Jaws).push_back(MakeSeg(table.LineA[size_t(line)], table.LineB[size_t(line)], back));
    }
    TopY = table.Top;
    BottomY = table.Bottom;
    LeftX = table.Left;
    RightX = table.Right;
    Holes.clear();
    for (int i = 0; i < VRXTableGeometry::PocketCount; ++i)
        Holes.push_back({table.Capture[size_t(i)], table.Pivot[size_t(i)], i});
}

// While the table is open, any ball but the black will do; afterwards the type must match exactly.
bool VantrelBotPlannerV23::IsCandidate(const PBall& ball) const
{
    return ball.Type == AiType || (AiType == TypeOpen && ball.Type != TypeBlack);
}

const PBall* VantrelBotPlannerV23::FindBall(int uid) const
{
    const auto found = std::ranges::find(Balls, uid, &PBall::Uid);
    return found == Balls.end() ? nullptr : &*found;
}

bool VantrelBotPlannerV23::LineHit(Vec2 p, const Seg& s) const
{
    if (s.LenSq <= 1e-9f) return false;
    const float t = std::clamp(Dot(p - s.A, s.B - s.A) / s.LenSq, 0.0f, 1.0f);
    return LengthSq(p - (s.A + (s.B - s.A) * t)) <= R * R;
}

// Whether a ball on its way from a to b touches the line.
bool VantrelBotPlannerV23::CapsuleHitV63(Vec2 a, Vec2 b, const Seg& line) const
{
    if (line.LenSq <= 1e-6f) return false;
    const Vec2 way = b - a, along = line.B - line.A;
    const float cross = Cross(way, along);
    // Nearly parallel ways have no useful crossing point and would divide by almost zero. They are
    // left to the distances below.
    if (std::abs(cross) > 1e-6f) {
        const float t = Cross(line.A - a, along) / cross, u = Cross(line.A - a, way) / cross;
        if (t >= 0 && t <= 1 && u >= 0 && u <= 1) return true;
    }
    // Two segments that don't cross are closest at an end of one of them, so these four distances
    // cover the remaining cases.
    return DistanceToSegment(a, line.A, line.B) <= R || DistanceToSegment(b, line.A, line.B) <= R ||
           DistanceToSegment(line.A, a, b) <= R || DistanceToSegment(line.B, a, b) <= R;
}

bool VantrelBotPlannerV23::IsBallOnPosition(Vec2 a, Vec2 b) const { return Length(a - b) < 1.2f * D; }

bool VantrelBotPlannerV23::PointFreeV26(Vec2 p, int ignoreUid1, int ignoreUid2) const
{
    const float m = 1.25f * R;
    // Asked in the positive and then negated, so that a NaN coordinate counts as not free.
    if (!(p.x > LeftX + m && p.x < RightX - m && p.y > TopY + m && p.y < BottomY - m)) return false;
    return std::ranges::none_of(ObjectBalls(), [&](const PBall& ball) {
        return ball.Uid != ignoreUid1 && ball.Uid != ignoreUid2 && IsBallOnPosition(ball.P, p);
    });
}

bool VantrelBotPlannerV23::PathNearPocketV26(Vec2 a, Vec2 b, float radius) const
{
    return std::ranges::any_of(Holes, [&](const Hole& hole) { return DistanceToSegment(hole.Aim, a, b) < radius; });
}

float VantrelBotPlannerV23::CutDegreesV27(const Ghost& g) const
{
    const float cut = AngleBetween(Norm(g.Position - Cue().P), Norm(g.BallToHit - g.Position));
    return std::isnan(cut) ? 0 : cut * ToDegrees;
}

// The point as it appears behind a cushion: top, bottom, left, right.
Vec2 VantrelBotPlannerV23::MirrorPoint(int wall, Vec2 p) const
{
    // The mirror lies one radius inside the cushion, where the centre of a ball turns back. With
    // TopY 100 and D 40, a y of 300 becomes -60, and halfway between them is 120, which is TopY +
    // R.
    switch (wall) {
    case 0:
        return {p.x, TopY - (p.y - TopY - D)};
    case 1:
        return {p.x, BottomY + (BottomY - p.y - D)};
    case 2:
        return {LeftX - (p.x - LeftX - D), p.y};
    default:
        return {RightX + (RightX - p.x - D), p.y};
    }
}

float VantrelBotPlannerV23::RailMarginPenaltyV26(Vec2 p) const
{
    const float margin = std::min({p.x - LeftX, RightX - p.x, p.y - TopY, BottomY - p.y});
    // Three points for each pixel that is missing to 1.4 diameters: with D 40, a spot 26 pixels
    // from the nearest cushion is 30 short and costs 90.
    return std::max(1.4f * D - margin, 0.0f) * 3;
}

// How far a ball surely rolls before it comes near anything.
float VantrelBotPlannerV23::FreeWay(Vec2 from, Vec2 direction, int ignored1, int ignored2) const
{
    if (!IsAmid(from)) return 0;
    // Distance until a border is reached, given the part of the direction that leads towards it.
    // The direction must have length 1, here and below. Moving away or alongside never gets there,
    // hence the huge number.
    const auto until = [](float room, float speed) { return speed > 0 ? room / speed : 1e9f; };
    float free = std::min({until(RightX - R - from.x, direction.x), until(from.x - LeftX - R, -direction.x),
                           until(BottomY - R - from.y, direction.y), until(from.y - TopY - R, -direction.y)});
    const auto comeNear = [&](Vec2 thing) {
        // The ball comes near where its way enters a circle of radius D around the thing. With D
        // 40, a thing 100 ahead and 24 aside is met after 100 - 32 = 68. One slightly behind may
        // still overlap the start and then gives a negative distance, which `Cast` clamps away.
        const float along = Dot(thing - from, direction), asideSq = LengthSq(thing - from) - along * along;
        if (along > -D && asideSq <= D * D) free = std::min(free, along - std::sqrt(D * D - asideSq));
    };
    for (const PBall& ball : ObjectBalls())
        if (ball.Uid != ignored1 && ball.Uid != ignored2) comeNear(ball.P);
    for (const Hole& hole : Holes) comeNear(hole.Capture);
    return free;
}

// Sweeps a ball in steps of two pixels until anything is near, then goes back one step and looks in half pixels for
// what it meets first.
VantrelBotPlannerV23::CastResult VantrelBotPlannerV23::Cast(Vec2 from, Vec2 direction, float distance, int ignored1,
                                                            int ignored2) const
{
    // These lists belong to the planner and are reused by each cast, so two casts must not run on
    // one planner at the same time.
    nearBalls.clear();
    nearWalls.clear();
    bool nearPocket = false;
    // Steps are rounded up: 101 pixels make 51 steps and reach 102. A way of two pixels or less is
    // one step of just its length.
    const int steps = distance > 2 ? int(std::ceil(distance / 2)) : 1;
    const Vec2 step = direction * (distance > 2 ? 2 : distance);
    const auto isInPocket = [&](Vec2 p) {
        return std::ranges::any_of(Holes, [&](const Hole& hole) { return LengthSq(hole.Capture - p) <= D * D; });
    };
    // Whole steps before anything can be near need no look.
    const int skipped = std::clamp(int(FreeWay(from, direction, ignored1, ignored2) / 2) - 1, 0, steps);
    Vec2 p = from + step * float(skipped);
    for (int i = skipped; i < steps; ++i) {
        p += step;
        nearPocket = nearPocket || isInPocket(p);
        for (size_t b = 1; b < Balls.size(); ++b)
            if (Balls[b].Uid != ignored1 && Balls[b].Uid != ignored2 && LengthSq(Balls[b].P - p) <= D * D)
                nearBalls.push_back(int(b));
        if (!nearBalls.empty()) break;
        if (p.x < LeftX - 6 * R || p.x > RightX + 6 * R || p.y < TopY - 6 * R || p.y > BottomY + 6 * R) break; // gone
        if (!IsAmid(p)) { // else there is no cushion to ask
            for (const Seg& rail : Rails)
                if (LineHit(p, rail)) {
                    nearWalls.push_back(&rail);
                    break;
                }
            // Takes at most one jaw line for each pocket, the first that is touched in table
            // order.
            for (size_t k = 0; k + 1 < std::size(JawGroups); ++k)
                for (int j = JawGroups[k]; j < JawGroups[k + 1] && j < int(Jaws.size()); ++j)
                    if (LineHit(p, Jaws[size_t(j)])) {
                        nearWalls.push_back(&Jaws[size_t(j)]);
                        break;
                    }
            if (!nearWalls.empty()) break;
        }
    }

    CastResult result;
    p = p - step;
    for (int i = 0; i < 20; ++i) {
        p += direction * 0.5f;
        bool stops = nearPocket && isInPocket(p);
        for (const int b : nearBalls)
            if (LengthSq(Balls[size_t(b)].P - p) <= D * D) {
                result.HitBallIdx = b;
                result.HitBallType = Balls[size_t(b)].Type;
                stops = true;
                break;
            }
        const auto wall = std::ranges::find_if(nearWalls, [&](const Seg* s) { return LineHit(p, *s); });
        if (wall != nearWalls.end()) {
            // A jaw marked `NoAim` stops the ball here but is not reported as a wall, so
            // `Obstacle` lets such a way pass.
            result.HitWall = !(*wall)->NoAim;
            break;
        }
        if (stops) break;
    }
    result.Pos = p;
    return result;
}

VantrelBotPlannerV23::CastResult VantrelBotPlannerV23::CastFromTo(Vec2 from, Vec2 to, int ignored1, int ignored2) const
{
    const float distance = Length(to - from);
    // Without a distance there is no direction to divide out; the ball stays where it is and meets
    // nothing.
    if (distance < 1e-6f) return {.Pos = from};
    return Cast(from, (to - from) / distance, distance, ignored1, ignored2);
}

// Most ways lead past everything at a distance: those need no sweep.
bool VantrelBotPlannerV23::IsOpenWay(Vec2 a, Vec2 b, int ignored1, int ignored2) const
{
    const Vec2 end = b + Norm(b - a) * 2; // a sweep may go one step too far
    // The area away from the cushions is a rectangle, so when both ends lie in it, everything
    // between them does too.
    if (!IsAmid(a) || !IsAmid(end)) return false;
    return std::ranges::none_of(ObjectBalls(), [&](const PBall& ball) {
        return ball.Uid != ignored1 && ball.Uid != ignored2 && DistanceToSegment(ball.P, a, end) <= D + 0.01f;
    });
}

bool VantrelBotPlannerV23::IsAmid(Vec2 p) const
{
    return p.x > LeftX + R && p.x < RightX - R && p.y > TopY + R && p.y < BottomY - R;
}

bool VantrelBotPlannerV23::Obstacle(Vec2 a, Vec2 b, int ignored1, int ignored2) const
{
    if (EliteAttackV62) {
        bool ball = false, wall = false;
        ObstacleFastV63(a, b, ignored1, ignored2, ball, wall);
        return ball || wall;
    }
    if (IsOpenWay(a, b, ignored1, ignored2)) return false;
    const CastResult met = CastFromTo(a, b, ignored1, ignored2);
    // A pocket can end the sweep as well, but that alone is no obstacle.
    return met.HitBallIdx >= 0 || met.HitWall;
}

void VantrelBotPlannerV23::ObstacleFastV63(Vec2 a, Vec2 b, int ignored1, int ignored2, bool& ball, bool& wall) const
{
    ball = wall = false;
    const float length = Length(b - a);
    if (length < 1e-3f) return;
    // Moves the start on by up to two pixels, since the sweep doesn't test its starting point
    // either. On a shorter way the start falls onto the end, and just that point is tested.
    a += (b - a) * (std::min(length, 2.0f) / length);
    ball = std::ranges::any_of(ObjectBalls(), [&](const PBall& other) {
        return other.Uid != ignored1 && other.Uid != ignored2 && DistanceToSegment(other.P, a, b) <= D;
    });
    // Leaves out the `NoAim` jaws, as the sweep does when it reports a wall.
    const auto hits = [&](const Seg& line) { return !line.NoAim && CapsuleHitV63(a, b, line); };
    wall = std::ranges::any_of(Rails, hits) || std::ranges::any_of(Jaws, hits);
}

} // namespace bot
