#pragma once

#include "engine/graphics/texture.h"

namespace engine {

// A picture as a function: `colorAt` gives the colour of each pixel, whose place counts from the picture's middle, y
// up.
template <class ColorAt>
Ref<Texture> Paint(int width, int height, ColorAt colorAt)
{
    const auto texture = Texture::Create(width, height);
    const auto pixels = texture->Edit();
    const Vec2 middle = Vec2(float(width), float(height)) / 2.0f;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixels[size_t(y * width + x)] = ToBytes(colorAt(Vec2(float(x) + 0.5f, float(y) + 0.5f) - middle));
    return texture;
}

} // namespace engine
