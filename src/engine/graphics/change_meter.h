#pragma once

#include "engine/graphics/batch.h"

namespace engine {

// Tells how often an eye needs a new picture. It follows what moves in the world, what travels across the interface, or
// changes a good part of it; not swaying icons, the hand of a clock and hints that pulse around a ball.
class ChangeMeter {
public:
    static inline bool isOn = false;    // somebody asks each frame
    static inline bool inWorld = false; // a camera draws
    // What one call draws, in the places of its view.
    static void Count(std::span<const BatchVertex> vertices, const void* look, const Mat4& view);
    static void CountMesh(const Mat4& place);
    // For how many sixtieths of a second a picture may stand, as far as the last ones tell. 1: somebody's eye follows
    // something. The last call was `sixtieths` ago.
    static int TakeStanding(float sixtieths);
};

} // namespace engine
