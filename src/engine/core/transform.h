#pragma once

#include "engine/core/math.h"

#include <array>

namespace engine {

class Object;

// Where an object is: position, rotation and scale relative to its parent. An object of the interface has a
// rectangle besides, and its position then follows from anchors, pivot and its parent's rectangle.
// Setting a value that stands already costs nothing.
class Transform {
public:
    explicit Transform(Object& owner) : owner(owner) {}

    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    Quat LocalRotation() const { return rotation; }
    void SetLocalRotation(Quat rotation);
    void SetLocalAngles(Vec3 degrees) { SetLocalRotation(Euler(degrees.x, degrees.y, degrees.z)); }
    Vec3 LocalAngles() const { return EulerAngles(rotation); }
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float even) { SetLocalScale(Vec3(even, even, even)); }

    Vec3 Position() const;
    void SetPosition(Vec3 world);
    Quat Rotation() const;
    void SetRotation(Quat world);
    void SetAngles(Vec3 degrees) { SetRotation(Euler(degrees.x, degrees.y, degrees.z)); }
    Vec3 LossyScale() const;

    const Mat4& LocalToWorld() const;
    Mat4 WorldToLocal() const;
    Vec3 PointToWorld(Vec3 local) const;
    Vec3 PointToLocal(Vec3 world) const;
    Vec3 DirectionToWorld(Vec3 local) const; // turned only

    // The rectangle. Anchors are fractions of the parent's rectangle and may lie outside it; y runs up.
    bool IsRect() const { return isRect; }
    void MakeRect();
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetAnchors(Vec2 both) { SetAnchors(both, both); }
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 pivot);
    Vec2 AnchoredPosition() const { return anchored; }
    void SetAnchoredPosition(Vec2 position);
    Vec2 SizeDelta() const { return sizeDelta; } // what the size adds to the anchors' distance
    void SetSizeDelta(Vec2 size);
    void SetSize(Vec2 size); // whatever the anchors are
    void SetOffsets(Vec2 min, Vec2 max);
    Rect LocalRect() const;                   // around the pivot
    std::array<Vec3, 4> WorldCorners() const; // lower left, upper left, upper right, lower right

    // Grows with every change of this pose or of one above: whoever caches something placed compares it.
    uint32_t Version() const;

private:
    friend class Object;
    friend class Scenes;
    void Changed();
    void Refresh() const;

    Object& owner;
    Vec3 position{0, 0, 0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1, 1, 1};
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, anchored{0, 0}, sizeDelta{100, 100};
    bool isRect = false;
    mutable bool stale = true;
    mutable uint32_t version = 1;
    mutable Mat4 toWorld{1};
    mutable Vec2 rectSize{0, 0};
};

} // namespace engine
