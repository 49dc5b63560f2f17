/*
 * Keeps each pose in parent space and builds the world matrix only when somebody asks for it.
 * Setters store a value that differs and call Changed, which marks this pose and those below it
 * stale. Readers of the matrix or the rectangle go through Refresh, which brings the parents up to
 * date first, then this pose. Rectangles pass their size down the same way, so a child's position
 * can depend on its parent's rectangle.
 */
#include "engine/core/transform.h"

#include "engine/core/object.h"

#include <glm/gtc/matrix_transform.hpp>

namespace engine {

namespace {

bool Same(Vec2 a, Vec2 b) { return a.x == b.x && a.y == b.y; }
bool Same(Vec3 a, Vec3 b) { return a.x == b.x && a.y == b.y && a.z == b.z; }

// Multiplying the columns of the rotation scales a point before it is turned; the fourth column
// then moves it.
Mat4 Place(Vec3 position, const Quat& rotation, Vec3 scale)
{
    Mat4 m = glm::mat4_cast(rotation);
    m[0] *= scale.x;
    m[1] *= scale.y;
    m[2] *= scale.z;
    m[3] = Vec4(position, 1);
    return m;
}

} // namespace

// A stale pose has only stale poses below it, so the walk ends at the first one that is stale already.
void Transform::Changed()
{
    // Rises even for a stale pose. Refresh raises it again, so a child which a second change above
    // no longer reaches still shows a new number to the next caller of Version.
    ++version;
    if (stale) return;
    stale = true;
    for (Object* child : owner.children) child->transform.Changed();
}

uint32_t Transform::Version() const
{
    // Without this a stale pose could report a number that rises at the next read, though nothing
    // had changed between.
    LocalToWorld();
    return version;
}

void Transform::Refresh() const
{
    if (!stale) return;
    const Object* parent = owner.parent;
    const Transform* above = parent ? &parent->transform : nullptr;
    // The parent goes first, because both its rectangle and its matrix enter below.
    if (above) above->Refresh();
    Vec3 at = position;
    if (isRect) {
        const Rect around = above && above->isRect ? above->LocalRect() : Rect{};
        // A parent rectangle from (-100, -50), 200 by 100, with anchors (0, 0) to (1, 0) gives a
        // span of (200, 0). A sizeDelta of (-20, 30) makes the size (180, 30). With the pivot in
        // the middle the anchor point is (0, -50), and anchored (0, 15) puts the pivot at (0,
        // -35).
        const Vec2 span = (anchorMax - anchorMin) * around.Size();
        rectSize = span + sizeDelta;
        const Vec2 anchor = Vec2(around.x, around.y) + anchorMin * around.Size() + span * pivot;
        at = Vec3(anchor + anchored, position.z);
    }
    toWorld = Place(at, rotation, scale);
    if (above) toWorld = above->toWorld * toWorld;
    stale = false;
    ++version;
}

Vec3 Transform::LocalPosition() const
{
    if (!isRect) return position;
    Refresh();
    const Object* parent = owner.parent;
    const Rect around = parent && parent->transform.isRect ? parent->transform.LocalRect() : Rect{};
    const Vec2 span = (anchorMax - anchorMin) * around.Size();
    return Vec3(Vec2(around.x, around.y) + anchorMin * around.Size() + span * pivot + anchored, position.z);
}

void Transform::SetLocalPosition(Vec3 value)
{
    if (isRect) {
        // A rectangle's position is derived, so the wanted move is added to anchored instead.
        // Depth has no anchor and is stored directly.
        const Vec3 now = LocalPosition();
        SetAnchoredPosition(anchored + Vec2(value - now));
        if (position.z == value.z) return;
        position.z = value.z;
    } else {
        if (Same(position, value)) return;
        position = value;
    }
    Changed();
}

void Transform::SetLocalRotation(Quat value)
{
    if (rotation == value) return;
    rotation = value;
    Changed();
}

void Transform::SetLocalScale(Vec3 value)
{
    if (Same(scale, value)) return;
    scale = value;
    Changed();
}

Vec3 Transform::Position() const { return Vec3(LocalToWorld()[3]); }

void Transform::SetPosition(Vec3 world)
{
    // Stored positions are relative to the parent, so the world point goes through the inverse of
    // the parent's matrix first.
    SetLocalPosition(owner.parent ? owner.parent->transform.PointToLocal(world) : world);
}

// Multiplies the local rotations up to the root on each call; the cached matrix is not used, as
// scale is mixed into it.
Quat Transform::Rotation() const { return owner.parent ? owner.parent->transform.Rotation() * rotation : rotation; }

void Transform::SetRotation(Quat world)
{
    // World is parent times local, so local is the parent's inverse times world.
    SetLocalRotation(owner.parent ? glm::inverse(owner.parent->transform.Rotation()) * world : world);
}

Vec3 Transform::LossyScale() const
{
    // The world matrix without the world rotation; exact while no parent is both turned and unevenly scaled.
    const glm::mat3 unturned = glm::mat3_cast(glm::inverse(Rotation())) * glm::mat3(LocalToWorld());
    return {unturned[0][0], unturned[1][1], unturned[2][2]};
}

const Mat4& Transform::LocalToWorld() const
{
    Refresh();
    return toWorld;
}

Mat4 Transform::WorldToLocal() const { return glm::inverse(LocalToWorld()); }
Vec3 Transform::PointToWorld(Vec3 local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }
Vec3 Transform::PointToLocal(Vec3 world) const { return Vec3(WorldToLocal() * Vec4(world, 1)); }
Vec3 Transform::DirectionToWorld(Vec3 local) const { return Rotation() * local; }

void Transform::MakeRect()
{
    if (isRect) return;
    isRect = true;
    anchored = Vec2(position);
    Changed();
}

void Transform::SetAnchors(Vec2 min, Vec2 max)
{
    if (Same(anchorMin, min) && Same(anchorMax, max)) return;
    anchorMin = min;
    anchorMax = max;
    Changed();
}

void Transform::SetPivot(Vec2 value)
{
    if (Same(pivot, value)) return;
    pivot = value;
    Changed();
}

void Transform::SetAnchoredPosition(Vec2 value)
{
    if (Same(anchored, value)) return;
    anchored = value;
    Changed();
}

void Transform::SetSizeDelta(Vec2 value)
{
    if (Same(sizeDelta, value)) return;
    sizeDelta = value;
    Changed();
}

void Transform::SetSize(Vec2 size)
{
    Refresh();
    // What rectSize has beyond sizeDelta is the anchors' span: with a span of 200, a wanted size
    // of 180 gives a sizeDelta of -20.
    SetSizeDelta(size - (rectSize - sizeDelta));
}

void Transform::SetOffsets(Vec2 min, Vec2 max)
{
    SetSizeDelta(max - min);
    // Both are distances from the anchors to the corners. Min 10 and max -10 give a sizeDelta of
    // -20 and, with pivot 0.5, anchored 0: a margin of 10 on both sides.
    SetAnchoredPosition(min + (max - min) * pivot);
}

Rect Transform::LocalRect() const
{
    Refresh();
    return {-pivot.x * rectSize.x, -pivot.y * rectSize.y, rectSize.x, rectSize.y};
}

std::array<Vec3, 4> Transform::WorldCorners() const
{
    const Rect r = LocalRect();
    return {PointToWorld({r.x, r.y, 0}), PointToWorld({r.x, r.Top(), 0}), PointToWorld({r.Right(), r.Top(), 0}),
            PointToWorld({r.Right(), r.y, 0})};
}

} // namespace engine
