#pragma once

#include "engine/graphics/texture.h"

#include <array>
#include <string>

// Two animations of a pocket that gives way when a ball falls into it, as cuts of packaged pictures.
struct PocketAnimationFrames {
    struct FrameSpec {
        float time; // seconds, from the animation's start
        std::string textureResource, spriteName;
        engine::Rect rect; // pixels, from the lower left
        engine::Vec2 pivot;
        float pixelsPerUnit = 100;
    };
    using Animation = std::array<FrameSpec, 30>;

    static const Animation Corner, Middle;
    static constexpr float CornerDuration = 61 / 60.0f, MiddleDuration = 61 / 60.0f;
    static const FrameSpec& At(const Animation& animation, float seconds); // over and over
};
