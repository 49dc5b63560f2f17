/*
 * Turns sprites, lines and meshes into world geometry for a batch, and works out the world box
 * around each. Sprites of all three modes go through DrawPiece, which can leave a hole in a simple
 * one, and CornersOf, which applies flips and pose. A line takes its points to the world first and
 * builds its strip there. Without a sprite, mesh or points, the box shrinks to the object's
 * position.
 */
#include "engine/core/clocks.h"
#include "engine/core/object.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/left_out.h"
#include "engine/graphics/renderer.h"

namespace engine {

namespace {

// The world box around a local one.
Bounds Placed(const Mat4& place, const Bounds& local)
{
    const Vec3 half = local.size * 0.5f;
    Vec3 around(0, 0, 0);
    // Each local axis adds the absolute value of its turned half extent, so the box still holds
    // its content after a rotation: halves of (2, 1, 0) turned by 90 degrees about z give (1, 2,
    // 0).
    for (int axis = 0; axis < 3; ++axis) around += glm::abs(Vec3(place[axis]) * half[axis]);
    return {Vec3(place * Vec4(local.center, 1)), around * 2.0f};
}

// The corners of a part of it, which is told in shares of `place`.
std::array<BatchVertex, 4> CornersOf(const SpriteRenderer& r, const Rect& place, const Rect& uv, Color32 tint,
                                     const Rect& part = {0, 0, 1, 1})
{
    const Mat4& m = r.Pose().LocalToWorld();
    const auto corner = [&](float u, float v) {
        const float x = place.x + u * place.w, y = place.y + v * place.h;
        // A flip negates the local place before the pose is applied, so the picture is mirrored
        // about its pivot and the uv stay as they are.
        return BatchVertex{
            Vec3(m * Vec4(r.flipX ? -x : x, r.flipY ? -y : y, 0, 1)), {uv.x + u * uv.w, uv.y + v * uv.h}, tint};
    };
    return {corner(part.x, part.y), corner(part.x, part.Top()), corner(part.Right(), part.Top()),
            corner(part.Right(), part.y)};
}

void DrawPiece(Batch& batch, const SpriteRenderer& r, const Rect& place, const Rect& uv, Color32 tint)
{
    const auto draw = [&](const std::array<BatchVertex, 4>& corners) {
        batch.Quad(corners, r.sprite->Picture(), r.material.Get(), &r.overrides);
    };
    const auto outer = CornersOf(r, place, uv, tint);
    // Only simple sprites can have a hole; sliced and tiled ones call this once per piece, and
    // each piece would get its own.
    const auto hole = r.mode == SpriteRenderer::Mode::Simple ? r.Owner().Get<LeftOut>() : Ref<LeftOut>{};
    if (!hole || hole->part.w <= 0 || hole->part.h <= 0) return draw(outer);
    const auto inner = CornersOf(r, place, uv, tint, hole->part);
    // Four quads form a frame around the hole. For i = 0 it is the left side: lower left and upper
    // left outside, then the same two inside.
    for (size_t i = 0, next = 1; i < 4; ++i, next = (i + 1) % 4) // they share their corners, so that no gap shows
        draw({outer[i], outer[next], inner[next], inner[i]});
}

} // namespace

// In frame 10, a drawing in frame 9 or 10 counts, so the answer holds before and after the cameras
// have drawn.
bool Renderer::WasVisible() const { return drawnInFrame >= clocks.frame - 1; }

Bounds SpriteRenderer::Bounds() const
{
    if (!sprite) return {Pose().Position(), {0, 0, 0}};
    engine::Bounds local = sprite->Bounds();
    // The centre is measured from the pivot: pivot (0, 0) and size (4, 2) put it at (2, 1), a
    // central pivot at (0, 0).
    if (mode != Mode::Simple) local = {Vec3((Vec2(0.5f, 0.5f) - sprite->Pivot()) * size, 0), Vec3(size, 0)};
    if (flipX) local.center.x = -local.center.x;
    if (flipY) local.center.y = -local.center.y;
    return Placed(Pose().LocalToWorld(), local);
}

void SpriteRenderer::Draw(Batch& batch) const
{
    if (!sprite || !sprite->Picture() || color.a <= 0) return;
    const Color32 tint = ToBytes(color);
    const Rect uv = sprite->TextureRect();
    const Vec2 whole = mode == Mode::Simple ? sprite->Size() : size;
    const Vec2 corner = -sprite->Pivot() * whole;
    if (mode == Mode::Simple) {
        DrawPiece(batch, *this, {corner.x, corner.y, whole.x, whole.y}, uv, tint);
        return;
    }
    const Vec2 natural = sprite->Size();
    if (mode == Mode::Tiled) {
        // The last tile of a row or column is cut, and its uv with it: a width of 2.5 with tiles
        // of 1 gives 1, 1 and 0.5, the last showing the left half of the picture.
        for (float y = 0; y < whole.y; y += natural.y)
            for (float x = 0; x < whole.x; x += natural.x) {
                const Vec2 part = glm::min(natural, whole - Vec2(x, y));
                DrawPiece(batch, *this, {corner.x + x, corner.y + y, part.x, part.y},
                          {uv.x, uv.y, uv.w * part.x / natural.x, uv.h * part.y / natural.y}, tint);
            }
        return;
    }
    // Sliced: the borders keep their size, the middle stretches.
    const auto& b = sprite->Slices();
    const float unit = 1 / sprite->PixelsPerUnit();
    // Borders are in pixels, so places divide them by pixels per unit, and uv by the picture's own
    // size. A left border of 10 at 100 per unit is 0.1 wide; in a picture 40 pixels wide it takes
    // a quarter of the uv.
    const float x[] = {0, b.left * unit, whole.x - b.right * unit, whole.x};
    const float y[] = {0, b.bottom * unit, whole.y - b.top * unit, whole.y};
    const Rect pixels = sprite->Pixels();
    const float u[] = {0, b.left / pixels.w, 1 - b.right / pixels.w, 1};
    const float v[] = {0, b.bottom / pixels.h, 1 - b.top / pixels.h, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect place{corner.x + x[column], corner.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // A border of 0 gives an empty piece, and a size below the sum of two borders a
            // negative middle; neither is drawn.
            if (place.w <= 0 || place.h <= 0) continue;
            DrawPiece(batch, *this, place,
                      {uv.x + uv.w * u[column], uv.y + uv.h * v[row], uv.w * (u[column + 1] - u[column]),
                       uv.h * (v[row + 1] - v[row])},
                      tint);
        }
}

Bounds MeshRenderer::Bounds() const
{
    return mesh ? Placed(Pose().LocalToWorld(), mesh->Bounds()) : engine::Bounds{Pose().Position(), {0, 0, 0}};
}

void MeshRenderer::Draw(Batch& batch) const
{
    // Without a material nothing is drawn, though Bounds still tells the mesh's box.
    if (mesh && material) batch.Draw(*mesh, Pose().LocalToWorld(), *material, &overrides);
}

Bounds LineRenderer::Bounds() const
{
    if (points.empty()) return {Pose().Position(), {0, 0, 0}};
    Vec3 low = Pose().PointToWorld(points.front()), high = low;
    for (const Vec3& p : points) {
        const Vec3 at = Pose().PointToWorld(p);
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return {(low + high) * 0.5f, high - low + Vec3(width, width, 0)};
}

// A strip along the points; at each corner the edges of both pieces meet on the line between them.
void LineRenderer::Draw(Batch& batch) const
{
    const size_t count = points.size();
    if (count < 2 || color.a <= 0) return;
    std::vector<Vec3> path(count);
    for (size_t i = 0; i < count; ++i) path[i] = Pose().PointToWorld(points[i]);
    // A closed line wraps around, so point 0 of 4 has point 3 before it. At the ends of an open
    // one a point is its own neighbour, which gives a direction of zero and leaves the other piece
    // to decide.
    const auto neighbour = [&](size_t i, int step) {
        if (closed) return path[(i + count + size_t(step)) % count];
        return path[size_t(std::clamp(int(i) + step, 0, int(count) - 1))];
    };
    const Color32 tint = ToBytes(color);
    std::vector<BatchVertex> edge;
    for (size_t i = 0; i < count; ++i) {
        const auto along = [](Vec3 from, Vec3 to) {
            const Vec2 d(to - from);
            const float length = glm::length(d);
            return length > 1e-9f ? d / length : Vec2(0, 0);
        };
        const Vec2 before = along(neighbour(i, -1), path[i]), after = along(path[i], neighbour(i, 1));
        Vec2 middle = before + after;
        const float length = glm::length(middle);
        // Where the line turns straight back, both directions cancel out, and the next piece's
        // direction is taken.
        middle = length > 1e-6f ? middle / length : after;
        const Vec2 side(-middle.y, middle.x);
        // This is the cosine of half the turn; dividing by it keeps the strip's width through a
        // corner. A right angle gives 0.71, so the offset grows from 0.5 to 0.71 widths. The floor
        // of 0.35 stops sharp corners at about 1.43 widths.
        const float stretch = std::max(glm::dot(middle, glm::length(after) > 0 ? after : before), 0.35f);
        const Vec3 offset(side * (width * 0.5f / stretch), 0);
        edge.push_back({path[i] + offset, {float(i), 1}, tint});
        edge.push_back({path[i] - offset, {float(i), 0}, tint});
    }
    const size_t pieces = closed ? count : count - 1;
    for (size_t i = 0; i < pieces; ++i) {
        const size_t next = (i + 1) % count;
        batch.Quad({edge[i * 2], edge[next * 2], edge[next * 2 + 1], edge[i * 2 + 1]}, {}, material.Get(), &overrides);
    }
}

} // namespace engine
