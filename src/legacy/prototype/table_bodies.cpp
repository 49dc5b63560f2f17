/*
 * Builds the cushions and pockets of a table and finds what a moving ball would touch first. Both
 * Around functions fill the same list of rails, one with closed boxes and one with open lines, so
 * Sweep handles them alike. Sweep shrinks the moving ball to a point and widens its obstacles by
 * the ball's radius: balls and rail corners become circles, rail sides become lines at a distance.
 * The nearest contact wins, and its normal is worked out at the end. Pockets are not part of the
 * sweep.
 */
#include "legacy/prototype/table_bodies.h"

#include <optional>

using engine::Rect;
using engine::Vec2;

namespace {

constexpr float RailThickness = 0.22f, CornerGap = 0.42f, MiddleGap = 0.24f;

TableBodies::Rail Box(std::string name, Vec2 center, Vec2 size)
{
    const Vec2 h = size * 0.5f;
    return {std::move(name),
            {center + Vec2(-h.x, -h.y), center + Vec2(h.x, -h.y), center + Vec2(h.x, h.y), center + Vec2(-h.x, h.y)}};
}

// Where a point sent along `way` comes that close to another one.
std::optional<float> MeetCircle(Vec2 from, Vec2 way, Vec2 center, float radius)
{
    const Vec2 to = center - from;
    // `along` is the way to the closest approach, which holds only when `way` has length 1;
    // `aside` is the squared distance by which the path misses the center. From (0, 0) along (1,
    // 0) towards (3, 0) with radius 0.36, they are 3 and 0, and the contact comes at 2.64.
    const float along = glm::dot(to, way), aside = glm::dot(to, to) - along * along, inside = radius * radius - aside;
    // Circles that are missed, beside or behind are dropped. So an overlapping ball does not hold
    // one that moves away, and a ball lying exactly at `from` is passed over.
    if (inside < 0 || along <= 0) return {};
    return std::max(along - std::sqrt(inside), 0.0f);
}

// The same for a straight edge, from either side.
std::optional<float> MeetEdge(Vec2 from, Vec2 way, Vec2 a, Vec2 b, float radius)
{
    const Vec2 edge = b - a;
    const float length = glm::length(edge);
    if (length < 1e-6f) return {};
    Vec2 normal = Vec2(-edge.y, edge.x) / length;
    // Turned towards the side the ball is on, so the gap and the closing speed are measured from
    // there.
    if (glm::dot(from - a, normal) < 0) normal = -normal;
    const float closing = -glm::dot(way, normal), gap = glm::dot(from - a, normal) - radius;
    if (closing <= 1e-6f || gap < -radius) return {};
    // With a gap of 0.3 and `closing` at 0.5, a slanting path needs 0.6 to reach the edge. A ball
    // already too close touches at 0.
    const float distance = std::max(gap, 0.0f) / closing;
    const float along = glm::dot(from + way * distance - a, edge) / length;
    // Contacts past either end don't count here; Sweep tests the corners as circles for those.
    if (along < 0 || along > length) return {};
    return distance;
}

} // namespace

TableBodies TableBodies::Around(const Rect& cloth, float inset)
{
    const float sx = cloth.w / TableWidth, sy = cloth.h / TableHeight, s = (sx + sy) / 2, t = RailThickness * s;
    // `face` is where the middle of a rail lies. On the standard cloth with an inset of 0.04 it is
    // 4.62 - 0.04 + 0.11 = 4.69 sideways, which puts the inner side at 4.58, just 0.04 inside the
    // edge.
    const Vec2 c = cloth.Center(), half = cloth.Size() * 0.5f, face = half - Vec2(inset, inset) + Vec2(t, t) * 0.5f;
    const Vec2 side(t, std::max(0.1f, cloth.h - 2 * CornerGap * sy));
    // On the standard cloth a long rail measures 3.96 and is centered 2.22 from the middle, so it
    // runs from 0.24 to 4.20 and leaves 0.42 at the corner. The lower limit of 0.1 keeps a length
    // from reaching zero or below on a tiny cloth.
    const Vec2 longer(std::max(0.1f, half.x - (CornerGap + MiddleGap) * sx), t);
    const float aside = (half.x - (CornerGap - MiddleGap) * sx) / 2;
    TableBodies table;
    table.cloth = cloth;
    table.rails = {Box("Left Rail", c + Vec2(-face.x, 0), side),
                   Box("Right Rail", c + Vec2(face.x, 0), side),
                   Box("Top Left Rail", c + Vec2(-aside, face.y), longer),
                   Box("Top Right Rail", c + Vec2(aside, face.y), longer),
                   Box("Bottom Left Rail", c + Vec2(-aside, -face.y), longer),
                   Box("Bottom Right Rail", c + Vec2(aside, -face.y), longer)};
    for (int i = 0; i < 6; ++i) {
        // Column from i % 3, row from i < 3: pocket 4 gets (0, -1), the lower middle.
        table.pockets[size_t(i)].center = c + half * Vec2(float(i % 3 - 1), i < 3 ? 1.0f : -1.0f);
        table.pockets[size_t(i)].radius = 0.32f * s;
    }
    return table;
}

TableBodies PoolEditableBoundaryGrid::Around(const Rect& cloth) const
{
    const Vec2 size = cloth.Size(), depth = size * jawDepthRatio, length = size * jawLengthRatio,
               gap = size * cornerGapRatio;
    const float middle = cloth.Center().x, half = size.x * sidePocketHalfGapRatio;
    // From the tip of a jaw out to the cushion's line, along it, and in again.
    const auto level = [&](const char* name, float from, float to, float y, float in) {
        // `in` has to point into the cloth, so it is negative at the top and right and positive at
        // the bottom and left. The line stays open, with no side joining the two tips.
        return TableBodies::Rail{
            name, {{from, y + in}, {from + length.x, y}, {to - length.x, y}, {to, y + in}}, false, edgeRadius};
    };
    const auto upright = [&](const char* name, float x, float in) {
        const float top = cloth.Top() - gap.y, bottom = cloth.y + gap.y;
        return TableBodies::Rail{
            name, {{x + in, top}, {x, top - length.y}, {x, bottom + length.y}, {x + in, bottom}}, false, edgeRadius};
    };
    const float left = cloth.x + gap.x, right = cloth.Right() - gap.x;
    // Taken for its cloth and pocket centers; the box rails are replaced below, and the pocket
    // radius becomes a fixed one that doesn't grow with the cloth.
    TableBodies table = TableBodies::Around(cloth);
    table.rails = {level("TOP LEFT", left, middle - half, cloth.Top(), -depth.y),
                   level("TOP RIGHT", middle + half, right, cloth.Top(), -depth.y),
                   level("BOTTOM LEFT", left, middle - half, cloth.y, depth.y),
                   level("BOTTOM RIGHT", middle + half, right, cloth.y, depth.y),
                   upright("LEFT", cloth.x, depth.x),
                   upright("RIGHT", cloth.Right(), -depth.x)};
    for (PoolPocket& pocket : table.pockets) pocket.radius = pocketRadius;
    return table;
}

bool Sweep(const TableBodies& table, const std::vector<Vec2>& balls, Vec2 from, Vec2 way, float radius, float farthest,
           SweepHit& hit)
{
    // Serves as the limit that each contact must beat, and shrinks as they are found. On a tie the
    // earlier one stays, so balls go before cushions. Without a contact the other fields of `hit`
    // keep their old values, so callers must look at the result first.
    hit.distance = farthest;
    bool any = false;
    const auto take = [&](std::optional<float> distance, int ball, Vec2 touched) {
        if (!distance || *distance >= hit.distance) return;
        any = true;
        const Vec2 center = from + way * *distance;
        hit = {*distance, center, touched, {0, 0}, ball};
    };
    for (size_t i = 0; i < balls.size(); ++i)
        take(MeetCircle(from, way, balls[i], radius + BallRadius), int(i), balls[i]);
    for (const auto& rail : table.rails)
        for (size_t i = 0; i + 1 < rail.points.size() + (rail.isClosed ? 1 : 0); ++i) {
            const Vec2 a = rail.points[i], b = rail.points[(i + 1) % rail.points.size()], edge = b - a;
            take(MeetCircle(from, way, a, radius + rail.radius), -1, a);
            take(MeetCircle(from, way, b, radius + rail.radius), -1, b);
            if (const auto distance = MeetEdge(from, way, a, b, radius + rail.radius)) {
                const Vec2 center = from + way * *distance;
                // The foot of the ball's center on the edge. The division can't meet zero, as
                // MeetEdge turns down edges without length.
                take(distance, -1, a + edge * (glm::dot(center - a, edge) / glm::dot(edge, edge)));
            }
        }
    if (!any) return false;
    const Vec2 out = hit.center - hit.point;
    // A center right on the touched point gives no direction, so the ball is sent back the way it
    // came.
    hit.normal = glm::length(out) > 1e-6f ? glm::normalize(out) : -way;
    // Until here the point was the struck ball's center, which the normal needed; now it moves out
    // to that ball's surface.
    if (hit.ball >= 0) hit.point += hit.normal * BallRadius;
    return true;
}
