#pragma once

#include "engine/graphics/material.h"

// What authors have packaged for the look of the balls: the lamps that shine on them, their gleam, and wraps of their
// own for the pool balls of some levels. What the records leave out looks as ever.
struct BallLook {
    static void ApplyTo(engine::Material& material, int level, int ballNumber);
    static engine::Ref<engine::Texture> OwnWrap(int level, int ballNumber); // none: the level's usual one
    static engine::Texture::Sampling SamplingOf(int level, int ballNumber); // of its wrap
    static std::string SnookerColour(int ballNumber);
};
