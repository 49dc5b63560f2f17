/*
 * Paints boxes with round corners pixel by pixel into new textures and keeps the sprites in maps,
 * so that asking again with the same numbers paints nothing.
 */
#include "engine/graphics/shapes.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

Ref<Texture> PaintBox(int width, int height, float radius, const Color& top, const Color& bottom)
{
    const auto texture = Texture::Create(width, height);
    const auto pixels = texture->Edit();
    const Vec2 half = Vec2(float(width), float(height)) / 2.0f;
    for (int y = 0; y < height; ++y) {
        // Row 0 is the bottom, so it takes `bottom`; a box one pixel high has 0 / 1 here instead
        // of 0 / 0.
        const Color row = Lerp(bottom, top, float(y) / float(std::max(height - 1, 1)));
        for (int x = 0; x < width; ++x) {
            const float inside = RoundedCoverage(Vec2(float(x) + 0.5f, float(y) + 0.5f) - half, half, radius);
            pixels[size_t(y * width + x)] = ToBytes(row.WithAlpha(row.a * inside));
        }
    }
    return texture;
}

} // namespace

float RoundedCoverage(Vec2 p, Vec2 halfSize, float radius)
{
    // Measured from the middle of the corner's circle, the distance less the radius is how far `p`
    // lies outside. With half size 10 and radius 4, `p` at (10, 0) gives (4, -6), a distance of 4
    // and so half coverage; at (9.5, 0) the coverage is 1.
    const Vec2 beyond = glm::abs(p) - halfSize + Vec2(radius, radius);
    const float inside = std::min(std::max(beyond.x, beyond.y), 0.0f);
    return Clamp01(0.5f - (inside + glm::length(glm::max(beyond, Vec2(0, 0))) - radius));
}

Ref<Sprite> RoundedBox(int radius)
{
    static std::map<int, Ref<Sprite>> boxes;
    Ref<Sprite>& box = boxes[radius];
    if (!box) {
        const float r = float(radius);
        // The borders hold the whole corners and leave 28 pixels between them to be stretched.
        box = Sprite::Create(PaintBox(2 * radius + 28, 2 * radius + 28, r, White, White), {.border = {r, r, r, r}},
                             "Rounded Box");
    }
    return box;
}

Ref<Sprite> RoundedGradient(int width, int height, float radius, const Color& top, const Color& bottom)
{
    static std::map<std::vector<float>, Ref<Sprite>> made;
    const std::vector<float> key{float(width), float(height), radius,   top.r,    top.g,   top.b,
                                 top.a,        bottom.r,      bottom.g, bottom.b, bottom.a};
    Ref<Sprite>& sprite = made[key];
    if (!sprite) sprite = Sprite::Create(PaintBox(width, height, radius, top, bottom), {}, "Rounded Gradient");
    return sprite;
}

} // namespace engine
