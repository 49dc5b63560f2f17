#include "kit/plate.h"

#include "engine/core/object.h"
#include "engine/graphics/picture_memory.h"

#include <algorithm>
#include <cmath>
#include <map>

using engine::Color;
using engine::Ref;
using engine::Vec2;

namespace kit {

namespace {

constexpr float Density = 2; // pixels for each unit
constexpr float GlossShare = 0.46f;
const Stops LightLine{
    {0, engine::White.WithAlpha(0.6f)}, {0.25f, engine::White.WithAlpha(0.22f)}, {1, engine::White.WithAlpha(0.12f)}};

Color Over(const Color& below, const Color& above, float share)
{
    const float over = above.a * share, under = below.a * (1 - over), alpha = over + under;
    if (alpha <= 0) return below;
    return ((above * over + below * under) * (1 / alpha)).WithAlpha(alpha);
}

// Two colours that share a pixel.
Color Mixed(const Color& from, const Color& to, float share)
{
    const float alpha = engine::Lerp(from.a, to.a, share);
    if (alpha <= 0) return to;
    return engine::Lerp(from, to, to.a * share / alpha).WithAlpha(alpha);
}

// How far the shadow reaches beyond the plate.
engine::SpriteCut::Border MarginOf(const Look& look)
{
    const auto& [down, soft, strength] = look.shadow;
    if (strength <= 0) return {};
    return {std::ceil(soft), std::ceil(soft + down), std::ceil(soft), std::ceil(std::max(soft - down, 0.0f))};
}

// Paints pixel by pixel: layers from the shadow up to the line of light, each as far as its rounded box covers.
class Painting {
public:
    Painting(const Look& look, Vec2 size)
        : look(look), half(size * Density / 2.0f), radius(std::min({look.radius * Density, half.x, half.y})),
          line(look.line * Density), rim(look.rimWidth * Density), light(look.light * Density)
    {
    }

    struct Cover { // of one pixel
        float shadow, outer, rim, inner, fill, lit;
    };
    Cover At(Vec2 p) const // from the plate's middle
    {
        const float edge = AwayFrom(p);
        const auto within = [&](float inset) { return engine::Clamp01(0.5f - edge - inset); };
        const float plate = 2 * line + rim;
        return {ShadowAt(p),   within(0),
                within(line),  rim > 0 ? within(line + rim) : 1,
                within(plate), light > 0 ? within(plate) - within(plate + light) : 0};
    }
    // All of a row that only depends on how high it is.
    struct Row {
        Color rim, fill, light;
        engine::Color32 inside;
    };
    Row RowAt(float at) const
    {
        const float gloss = look.gloss * engine::Lerp(1, 0.14f, at / GlossShare);
        const Color plain = ColorAt(look.colors, at),
                    fill = at < GlossShare ? Over(plain, engine::White, gloss) : plain;
        return {ColorAt(look.rim, at), fill, ColorAt(LightLine, at), engine::ToBytes(fill)};
    }
    engine::Color32 Pixel(const Cover& cover, const Row& row) const
    {
        if (cover.fill >= 1 && cover.lit <= 0 && row.fill.a >= 1) return row.inside;
        if (cover.outer <= 0) return {0, 0, 0, uint8_t(std::lround(cover.shadow * 255))};
        const Color ground = engine::Black.WithAlpha(cover.shadow);
        Color color = ground;
        if (line > 0) color = Over(color, engine::Black.WithAlpha(0.55f), cover.outer);
        if (rim > 0) color = Over(color, row.rim, cover.rim);
        if (rim > 0 && line > 0) color = Over(color, engine::Black.WithAlpha(0.55f), cover.inner);
        color = Mixed(color, Over(ground, row.fill, 1), cover.fill); // no rim shines through a thin fill
        return engine::ToBytes(light > 0 ? Over(color, row.light, cover.lit) : color);
    }

private:
    float AwayFrom(Vec2 p) const // the plate's edge; less than 0 inside
    {
        const Vec2 beyond = glm::abs(p) - half + Vec2(radius, radius);
        const float inside = std::max(beyond.x, beyond.y);
        return (inside <= 0 ? inside : glm::length(glm::max(beyond, Vec2(0, 0)))) - radius;
    }
    float ShadowAt(Vec2 p) const
    {
        if (look.shadow.strength <= 0) return 0;
        const float soft = look.shadow.soft * Density, away = AwayFrom(p + Vec2(0, look.shadow.down * Density));
        return look.shadow.strength * (1 - engine::SmoothStep(0, 1, (away + soft) / (2 * soft)));
    }

    const Look& look;
    Vec2 half;
    float radius, line, rim, light;
};

// A window opens within a frame, so what is alike is found once: both halves, and the rows between the corners.
// `middle`: of the plate, in rows.
void PaintRows(const Look& look, Vec2 size, size_t w, float middle, std::span<engine::Color32> pixels, int from)
{
    const Painting painting(look, size);
    const float straight = size.y * Density / 2 - (look.radius + look.shadow.soft + look.shadow.down) * Density - 1;
    const size_t half = (w + 1) / 2;
    const auto coverAt = [&](size_t x, float up) { return painting.At({float(x) + 0.5f - float(w) / 2, up}); };
    std::vector<Painting::Cover> usual;
    for (size_t x = 0; x < half; ++x) usual.push_back(coverAt(x, 0));
    float up = float(from) + 0.5f - middle;
    for (size_t row = 0; row < pixels.size(); row += w, ++up) {
        const Painting::Row colors = painting.RowAt(engine::Clamp01(0.5f - up / (size.y * Density)));
        const bool isUsual = std::abs(up) < straight;
        for (size_t x = 0; x < half; ++x)
            pixels[row + x] = pixels[row + w - 1 - x] = painting.Pixel(isUsual ? usual[x] : coverAt(x, up), colors);
    }
}

// Only as wide as its corners: the middle is stretched when it is drawn, that of an even plate both ways.
Ref<engine::Sprite> Paint(Vec2 size, const Look& look, bool isEven)
{
    const engine::SpriteCut::Border margin = MarginOf(look);
    const int w = int(std::lround((size.x + margin.left + margin.right) * Density)),
              h = int(std::lround((size.y + margin.bottom + margin.top) * Density));
    const float middle = (margin.bottom + size.y / 2) * Density;
    const auto texture = engine::PictureMemory::PaintedAhead(
        w, h, [=](auto pixels, int from) { PaintRows(look, size, size_t(w), middle, pixels, from); });
    texture->SetDensity(Density);
    const float edge = std::floor(size.x / 2), end = isEven ? std::floor(size.y / 2) : 0;
    return engine::Sprite::Create(
        texture,
        {.border = {edge + margin.left, end + margin.bottom, edge + margin.right, end + margin.top}, .margin = margin},
        "Plate");
}

} // namespace

Color ColorAt(const Stops& colors, float at)
{
    for (size_t i = 1; i < colors.size(); ++i)
        if (at <= colors[i].first)
            return engine::Lerp(colors[i - 1].second, colors[i].second,
                                engine::InverseLerp(colors[i - 1].first, colors[i].first, at));
    return colors.back().second;
}

Ref<engine::Sprite> Plate(Vec2 size, const Look& look)
{
    static std::map<std::vector<float>, Ref<engine::Sprite>> plates;
    const float radius = std::min({look.radius, size.x / 2, size.y / 2});
    const auto& [down, soft, strength] = look.shadow;
    const float corners = 2 * std::ceil(radius + look.rimWidth + 2 * look.line + look.light) + 2;
    const bool isEven = look.colors.size() == 1 && look.gloss <= 0 && look.light <= 0;
    const float width = std::min(size.x, corners),
                height = isEven ? std::min(size.y, corners + 2 * std::ceil(soft + down)) : size.y;
    std::vector<float> key{width,      height,     radius, look.rimWidth, look.line,
                           look.light, look.gloss, down,   soft,          strength};
    for (const Stops* stops : {&look.rim, &look.colors})
        for (const auto& [at, c] : *stops) key.insert(key.end(), {at, c.r, c.g, c.b, c.a});
    Ref<engine::Sprite>& plate = plates[key];
    if (!plate) plate = Paint({width, height}, look, isEven);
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

float SheetPixel(const engine::Object& object)
{
    constexpr Vec2 Sheet{2400, 1080};
    for (const engine::Object* at = &object; at; at = at->Parent().Get())
        if (const auto canvas = at->Get<ui::Canvas>()) return 1 / canvas->ScaleOn(Sheet);
    return 1;
}

Look Scaled(Look look, float factor)
{
    for (float* length : {&look.radius, &look.rimWidth, &look.line, &look.light, &look.shadow.down, &look.shadow.soft})
        *length *= factor;
    return look;
}

} // namespace kit
