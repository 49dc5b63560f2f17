#pragma once

#include "engine/graphics/batch.h"

#include <span>
#include <vector>

namespace engine {

// Where something was drawn over the picture that `StillWorld` keeps: only there it has to be shown again.
// `Add` takes views without perspective.
class Touched {
public:
    static inline bool isShown = true; // what is drawn now goes there, not to a picture of its own
    static void Everywhere();
    static void Nowhere();
    static void Add(std::span<const BatchVertex> vertices, std::span<const uint16_t> triangles, const Mat4& view);
    static void Add(const Bounds& body, const Mat4& place, const Mat4& view);
    static std::vector<Rect> Take(); // in shares of the picture; nowhere is touched then

private:
    static void Add(Vec2 low, Vec2 high);
};

} // namespace engine
