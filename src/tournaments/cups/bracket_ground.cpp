#include "tournaments/cups/bracket_ground.h"

#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"

#include <array>
#include <cmath>
#include <vector>

using engine::Vec2;

namespace cups {

namespace {

constexpr int Width = 940, Height = 710, MeshWidth = 106, MeshHeight = 100;
constexpr float HalfLine = 1.5f, LineStrength = 0.07f;
constexpr Color LineColor = Color::Hex(0x9cc6ff);
constexpr std::pair<float, Color> Shades[] = {
    {0, Color::Hex(0x2f69b8)}, {0.4f, Color::Hex(0x214f94)}, {0.78f, Color::Hex(0x122c5e)}, {1, Color::Hex(0x081733)}};

// One mesh of the net, which fits to itself on all sides.
const std::vector<std::vector<Vec2>> Lines = {
    {{0, 0}, {23, 9}, {46, 0}},
    {{23, 9}, {19, 33}, {0, 43}},
    {{19, 33}, {43, 38}, {54, 17}, {46, 0}},
    {{43, 38}, {67, 48}, {82, 28}, {54, 17}},
    {{82, 28}, {106, 38}},
    {{106, 0}, {95, 13}, {82, 28}},
    {{0, 43}, {13, 62}, {40, 61}, {43, 38}},
    {{13, 62}, {0, 82}},
    {{40, 61}, {52, 82}, {76, 76}, {67, 48}},
    {{76, 76}, {98, 63}, {106, 38}},
    {{98, 63}, {106, 88}},
    {{52, 82}, {45, 100}},
    {{0, 100}, {24, 90}, {13, 62}},
    {{24, 90}, {45, 100}},
    {{76, 76}, {82, 100}},
    {{106, 100}, {106, 88}, {82, 100}},
};

bool IsOnLine(Vec2 p)
{
    for (const auto& line : Lines)
        for (size_t i = 1; i < line.size(); ++i) {
            const Vec2 way = line[i] - line[i - 1];
            const float along = engine::Clamp01(glm::dot(p - line[i - 1], way) / glm::dot(way, way));
            if (glm::distance(p, line[i - 1] + way * along) <= HalfLine) return true;
        }
    return false;
}

Color ShadeAt(float at)
{
    for (size_t i = 1; i < std::size(Shades); ++i)
        if (at <= Shades[i].first)
            return engine::Lerp(Shades[i - 1].second, Shades[i].second,
                                engine::InverseLerp(Shades[i - 1].first, Shades[i].first, at));
    return Shades[std::size(Shades) - 1].second;
}

Ref<engine::Texture> Net()
{
    static const auto net = [] {
        std::array<bool, size_t(MeshWidth * MeshHeight)> mesh{};
        for (int y = 0; y < MeshHeight; ++y)
            for (int x = 0; x < MeshWidth; ++x)
                mesh[size_t(y * MeshWidth + x)] = IsOnLine({float(x) + 0.5f, float(y) + 0.5f});
        const auto texture = engine::Texture::Create(Width, Height);
        const auto pixels = texture->Edit();
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) {
                const Vec2 fromMiddle(float(2 * x) / Width - 1, float(2 * y) / Height - 1);
                const Color shade = ShadeAt(glm::length(fromMiddle) / std::sqrt(2.0f));
                const bool isLine = mesh[size_t(y % MeshHeight * MeshWidth + x % MeshWidth)];
                pixels[size_t((Height - 1 - y) * Width + x)] =
                    engine::ToBytes(engine::Lerp(shade, LineColor, isLine ? LineStrength : 0));
            }
        return texture;
    }();
    return net;
}

// The cup of a cover, cut to the screen's proportions, without the name at its foot where that is possible.
engine::Rect Cut(const engine::Texture& picture, float aspect)
{
    constexpr float NameHeight = 0.22f, AboveCup = 0.2f;
    const float own = float(picture.Width()) / float(picture.Height());
    const float w = std::min(aspect / own, 1.0f), h = std::min(own / aspect, 1.0f);
    return {(1 - w) / 2, std::max(1 - h - AboveCup, std::min(NameHeight, 1 - h)), w, h};
}

} // namespace

void AddBracketGround(Ref<Object> screen, std::string_view definition)
{
    ui::Build(screen, {"Bracket background", ui::Empty{}, ui::Fill{}})->Add<ui::RawImage>()->texture = Net();
    const auto cover = engine::Assets::Texture(Art + KindOf(definition).cover);
    if (!cover) return;
    const auto venue = ui::Build(screen, {"Bracket venue picture", ui::Empty{}, ui::Fill{}})->Add<ui::RawImage>();
    const Vec2 size = screen->transform.LocalRect().Size();
    venue->texture = cover;
    venue->uv = Cut(*cover, size.x / size.y);
    venue->color = engine::White.WithAlpha(0.08f);
}

} // namespace cups
