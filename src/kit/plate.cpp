#include "kit/plate.h"

#include "engine/core/object.h"
#include "engine/graphics/shapes.h"

#include <algorithm>
#include <cmath>
#include <map>

using engine::Color;
using engine::Ref;
using engine::Vec2;

namespace kit {

namespace {

constexpr float Density = 2; // pixels for each unit

Color ColorAt(const Look& look, float at)
{
    const auto& colors = look.colors;
    for (size_t i = 1; i < colors.size(); ++i)
        if (at <= colors[i].first)
            return engine::Lerp(colors[i - 1].second, colors[i].second,
                                engine::InverseLerp(colors[i - 1].first, colors[i].first, at));
    return colors.back().second;
}

// Only as wide as its corners: the middle is stretched when it is drawn.
Ref<engine::Sprite> Paint(float width, float height, const Look& look)
{
    const int w = int(std::lround(width * Density)), h = int(std::lround(height * Density));
    const auto texture = engine::Texture::Create(w, h);
    const auto pixels = texture->Edit();
    const Vec2 half = Vec2(float(w), float(h)) / 2.0f;
    const float radius = std::min({look.radius * Density, half.x, half.y}), rim = look.rimWidth * Density;
    for (int y = 0; y < h; ++y) {
        const Color fill = ColorAt(look, 1 - (float(y) + 0.5f) / float(h));
        for (int x = 0; x < w; ++x) {
            const Vec2 p = Vec2(float(x) + 0.5f, float(y) + 0.5f) - half;
            const float inside =
                rim > 0 ? engine::RoundedCoverage(p, half - Vec2(rim, rim), std::max(radius - rim, 0.0f)) : 1;
            const Color color = engine::Lerp(look.rim, fill, inside);
            pixels[size_t(y * w + x)] =
                engine::ToBytes(color.WithAlpha(color.a * engine::RoundedCoverage(p, half, radius)));
        }
    }
    texture->SetDensity(Density);
    const float edge = std::floor(width / 2);
    return engine::Sprite::Create(texture, {.border = {edge, 0, edge, 0}}, "Plate");
}

} // namespace

Ref<engine::Sprite> Plate(Vec2 size, const Look& look)
{
    static std::map<std::vector<float>, Ref<engine::Sprite>> plates;
    const float width = std::min(size.x, 2 * std::ceil(look.radius + look.rimWidth) + 2);
    std::vector<float> key{width, size.y, look.radius, look.rimWidth};
    const auto add = [&](const Color& c) { key.insert(key.end(), {c.r, c.g, c.b, c.a}); };
    add(look.rim);
    for (const auto& [at, color] : look.colors) {
        key.push_back(at);
        add(color);
    }
    Ref<engine::Sprite>& plate = plates[key];
    if (!plate) plate = Paint(width, size.y, look);
    return plate;
}

Ref<ui::Image> Dress(engine::Object& object, const Look& look)
{
    const auto image = object.GetOrAdd<ui::Image>();
    image->sprite = Plate(object.transform.LocalRect().Size(), look);
    image->type = ui::Image::Type::Sliced;
    image->color = engine::White;
    return image;
}

} // namespace kit
