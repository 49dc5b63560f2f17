#include "kit/looks.h"

#include "engine/core/object.h"
#include "engine/graphics/shapes.h"

using engine::Color;
using engine::Ref;

namespace kit {

namespace {

Ref<engine::Sprite> SoftLight()
{
    static Ref<engine::Sprite> light;
    if (light) return light;
    constexpr int Size = 128;
    const auto texture = engine::Texture::Create(Size, Size);
    const auto pixels = texture->Edit();
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const engine::Vec2 p = (engine::Vec2(float(x) + 0.5f, float(y) + 0.5f) / (Size / 2.0f)) - 1.0f;
            const float left = engine::Clamp01(1 - glm::dot(p, p));
            pixels[size_t(y * Size + x)] = engine::ToBytes(engine::White.WithAlpha(left * left));
        }
    light = engine::Sprite::Create(texture, {}, "Soft Light");
    return light;
}

} // namespace

namespace looks {

Color Row(int index) { return Color::Hex(index % 2 == 0 ? 0x2a55a4 : 0x132b5e).WithAlpha(0.55f); }

Look Window(float height, float header)
{
    Stops colors{{0, Color::Hex(0x234e93)}, {0.45f, Color::Hex(0x173a74)}, {1, Color::Hex(0x0c1f45)}};
    if (header > 0) { // enamel of its own, and a dark line below
        constexpr float Line = 3;
        const float half = header / 2 / height, end = header / height, below = (header + Line) / height;
        const auto ground = engine::Lerp(colors[0].second, colors[1].second, below / 0.45f);
        colors = {{0, Color::Hex(0x4a86da)},
                  {half, Color::Hex(0x2f66b8)},
                  {half, Color::Hex(0x2759a8)},
                  {end, Color::Hex(0x1d4488)},
                  {end, Color::Hex(0x081228)},
                  {below, Color::Hex(0x081228)},
                  {below, ground},
                  {std::max(0.45f, below), colors[1].second},
                  {1, colors[2].second}};
    }
    return {
        .radius = 26, .colors = std::move(colors), .rim = Gold, .rimWidth = 4, .line = 1, .shadow = {14, 44, 0.75f}};
}

} // namespace looks

Ref<ui::Image> Wear(engine::Object& object, const Look& look)
{
    return Dress(object, Scaled(look, SheetPixel(object)));
}

void CutRound(engine::Object& object, int radius)
{
    const auto shape = object.GetOrAdd<ui::Image>();
    shape->sprite = engine::RoundedBox(radius);
    shape->type = ui::Image::Type::Sliced;
    object.Add<ui::ShapeMask>()->showsImage = false;
}

void ShadeLetters(engine::Object& text)
{
    const auto shadow = text.GetOrAdd<ui::Shadow>();
    shadow->color = engine::Black.WithAlpha(0.45f);
    shadow->offset = {0, -2 * SheetPixel(text)};
}

Ref<engine::Object> AddLight(Ref<engine::Object> parent, std::string name, const ui::Place& place, const Color& color)
{
    const auto object = ui::Build(parent, {std::move(name), ui::Box{color}, place});
    object->Get<ui::Image>()->sprite = SoftLight();
    return object;
}

} // namespace kit
