#include "kit/surface.h"

#include "engine/core/object.h"
#include "engine/graphics/picture_memory.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <vector>

using engine::Color;
using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Vec2;

namespace kit {

namespace {

constexpr int CornerSteps = 4, Rows = 8, Columns = 5; // light is told at so many places, and runs evenly between them
constexpr float UnderTheRim = 1;                      // the edge itself has steps

struct Level { // of the surface's height
    float y, inset;
};

std::vector<Level> LevelsOf(Vec2 size, float radius, int rows)
{
    std::vector<Level> levels;
    for (int i = 0; i <= CornerSteps; ++i) {
        const float turn = float(i) / CornerSteps * engine::DegToRad * 90;
        levels.push_back({radius * (1 - std::cos(turn)), radius * (1 - std::sin(turn))});
    }
    for (int i = 1; i < rows; ++i) levels.push_back({engine::Lerp(radius, size.y - radius, float(i) / float(rows)), 0});
    for (int i = CornerSteps; i >= 0; --i) levels.push_back({size.y - levels[size_t(i)].y, levels[size_t(i)].inset});
    return levels;
}

// The part of the picture that covers the place.
Rect Crop(Vec2 picture, Vec2 place)
{
    const Vec2 scaled = place / std::max(place.x / picture.x, place.y / picture.y) / picture;
    return {(1 - scaled.x) / 2, (1 - scaled.y) / 2, scaled.x, scaled.y};
}

constexpr float RimDensity = 2;

struct RimLook {
    float radius, width, side; // `side`: as wide as a corner
    Stops metal;
};

// Between its corners every row is covered alike.
void PaintRim(const RimLook& look, size_t w, int h, std::span<engine::Color32> pixels, int from)
{
    constexpr float Line = 0.5f; // a dark one at both sides
    const Vec2 half = Vec2(float(w), float(h)) / 2.0f;
    struct Cover {
        float alpha, metal;
    };
    const auto coverAt = [&](size_t x, float up) {
        const auto within = [&](float inset) {
            const float in = inset * RimDensity;
            return engine::RoundedCoverage(Vec2(float(x) + 0.5f - half.x, up), half - Vec2(in, in),
                                           std::max(look.radius * RimDensity - in, 0.0f));
        };
        const float all = within(0) - within(look.width + 2 * Line), bright = within(Line) - within(look.width + Line);
        const float share = all > 0 ? engine::Clamp01(bright / all) : 0;
        return Cover{engine::Lerp(all * 0.55f, all, share), share};
    };
    std::vector<Cover> usual;
    for (size_t x = 0; x < w; ++x) usual.push_back(coverAt(x, 0));
    float up = float(from) + 0.5f - half.y;
    for (size_t row = 0; row < pixels.size(); row += w, ++up) {
        const bool isUsual = std::abs(up) < half.y - look.side * RimDensity;
        const Color color = ColorAt(look.metal, 0.5f - up / float(h));
        for (size_t x = 0; x < w; ++x) {
            const Cover cover = isUsual ? usual[x] : coverAt(x, up);
            const Color metal = engine::Lerp(engine::Black, color, cover.metal).WithAlpha(cover.alpha * color.a);
            pixels[row + x] = cover.alpha > 0 ? engine::ToBytes(metal) : engine::Color32{0, 0, 0, 0};
        }
    }
}

Ref<engine::Sprite> Rim(float height, float radius, float width, const Stops& metal)
{
    const float side = std::ceil(radius + width) + 1;
    const int w = int(2 * side * RimDensity), h = int(std::lround(height * RimDensity));
    const auto texture = engine::PictureMemory::PaintedAhead(
        w, h, [=, look = RimLook{radius, width, side, metal}](auto pixels, int from) {
            PaintRim(look, size_t(w), h, pixels, from);
        });
    texture->SetDensity(RimDensity);
    return engine::Sprite::Create(texture, {.border = {side - 0.5f, side, side - 0.5f, side}}, "Rim");
}

} // namespace

Ref<Object> AddSurface(Ref<Object> parent, std::string name, const ui::Place& place, const Surface& surface)
{
    const auto object = ui::Build(parent, {std::move(name), ui::Empty{}, place});
    const float pixel = SheetPixel(*object), edge = UnderTheRim * pixel;
    const Rect all = object->transform.LocalRect();
    const Vec2 size = all.Size() - Vec2(edge, edge) * 2.0f;
    const auto shape = object->Add<ui::Shape>();
    shape->isTarget = false;
    shape->texture = surface.picture;
    const Rect crop =
        surface.picture ? Crop(Vec2(surface.picture->Width(), surface.picture->Height()), size) : Rect{0, 0, 1, 1};
    const auto corner = [&](const Level& level, int column, int columns) {
        const float x = engine::Lerp(level.inset, size.x - level.inset, float(column) / float(columns));
        const Vec2 at = Vec2(x, level.y) / size;
        return ui::Shape::Vertex{{all.x + edge + x, all.Top() - edge - level.y},
                                 surface.light ? surface.light(at) : engine::White,
                                 {crop.x + crop.w * at.x, crop.y + crop.h * (1 - at.y)}};
    };
    const int rows = surface.light ? Rows : 1, columns = surface.light ? Columns : 1;
    auto levels = LevelsOf(size, surface.radius * pixel, rows);
    for (int i = 0; surface.isSquareAbove && i <= CornerSteps; ++i) levels[size_t(i)].inset = 0;
    for (size_t row = 1; row < levels.size(); ++row)
        for (int column = 0; column < columns; ++column) {
            const auto a = corner(levels[row - 1], column, columns), b = corner(levels[row - 1], column + 1, columns),
                       c = corner(levels[row], column, columns), d = corner(levels[row], column + 1, columns);
            shape->triangles.insert(shape->triangles.end(), {a, b, c, b, d, c});
        }
    return object;
}

Ref<Object> AddRim(Ref<Object> parent, const ui::Place& place, float radius, float width, const Stops& metal)
{
    const auto object = ui::Build(parent, {"RIM", ui::Box{}, place});
    const float pixel = SheetPixel(*object), height = object->transform.LocalRect().h;
    static std::map<std::array<float, 4>, Ref<engine::Sprite>> rims;
    Ref<engine::Sprite>& rim = rims[{height, radius * pixel, width * pixel, metal.front().second.g}];
    if (!rim) rim = Rim(height, radius * pixel, width * pixel, metal);
    const auto image = object->Get<ui::Image>();
    image->sprite = rim;
    image->type = ui::Image::Type::Sliced;
    image->fillsCenter = false;
    return object;
}

Ref<Object> AddHotLight(Ref<Object> parent, const ui::Place& place)
{
    static const auto light = [] {
        const auto texture = engine::Assets::Texture("VantrelGlobalV392/Texture2D/VRXBlue Glow");
        constexpr float Border = 44, Margin = 24; // of the soft picture
        return texture ? engine::Sprite::Create(texture, {.border = {Border, Border, Border, Border},
                                                          .margin = {Margin, Margin, Margin, Margin}})
                       : Ref<engine::Sprite>{};
    }();
    const auto glow = ui::Build(parent, {"CHOSEN LIGHT", ui::Box{}, place})->Get<ui::Image>();
    glow->sprite = light;
    glow->type = ui::Image::Type::Sliced;
    glow->fillsCenter = false;
    glow->Owner().SetSiblingIndex(0);
    return &glow->Owner();
}

} // namespace kit
