#pragma once

#include "engine/graphics/batch.h"

namespace engine {

// Tells whether an eye would follow something in the picture: anything that moves in the world, what travels across
// the interface, or changes a good part of it. Swaying icons, the hand of a clock and hints that pulse around a ball
// don't count.
class ChangeMeter {
public:
    static inline bool isOn = false;    // somebody asks each frame
    static inline bool inWorld = false; // a camera draws
    // What one call draws, in the places of its view.
    static void Count(std::span<const BatchVertex> vertices, const void* look, const Mat4& view);
    static void CountMesh(const Mat4& place);
    static bool TakeIsBusy(float frames); // since the last call, which is so many frames of a sixtieth ago
};

} // namespace engine
