#pragma once

#include "engine/graphics/picture_memory.h"

namespace engine {

// A picture as a function: `colorAt` gives the colour of each pixel, whose place counts from the picture's middle, y
// up. It is called on another thread, so it holds all that it needs.
template <class ColorAt>
Ref<Texture> Paint(int width, int height, ColorAt colorAt)
{
    return PictureMemory::PaintedAhead(width, height, [width, height, colorAt](std::span<Color32> rows, int from) {
        const Vec2 corner = Vec2(0.5f, float(from) + 0.5f) - Vec2(float(width), float(height)) / 2.0f;
        for (size_t i = 0; i < rows.size(); ++i)
            rows[i] = ToBytes(colorAt(corner + Vec2(float(i % size_t(width)), float(i / size_t(width)))));
    });
}

} // namespace engine
