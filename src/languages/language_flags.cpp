#include "languages/language_flags.h"

#include "engine/data/text.h"
#include "languages/phrase_table.h"

#include <algorithm>
#include <array>

using engine::Color32;

namespace {

constexpr int Size = 128;
constexpr float Rim = 3;
constexpr Color32 White{255, 255, 255, 255}, Black{0, 0, 0, 255}, RimColor{12, 12, 16, 255};

constexpr Color32 Paint(uint8_t r, uint8_t g, uint8_t b) { return {r, g, b, 255}; }
bool InCircle(float u, float v, float x, float y, float r) { return (u - x) * (u - x) + (v - y) * (v - y) <= r * r; }
bool InDiamond(float u, float v, float x, float y, float halfWidth, float halfHeight)
{
    return std::abs(u - x) / halfWidth + std::abs(v - y) / halfHeight <= 1;
}
// Three bands, the one with the highest coordinate first.
Color32 Bands(float at, Color32 high, Color32 middle, Color32 low)
{
    return at > 0.666f ? high : at > 0.333f ? middle : low;
}

// The eagle, as three bars.
bool InEmblem(float u, float v)
{
    struct Bar {
        int x, y, w, h;
    };
    constexpr Bar Bars[] = {{60, 58, 7, 12}, {51, 61, 25, 3}, {55, 55, 17, 3}};
    const int x = int(std::lround(u * (Size - 1))), y = int(std::lround(v * (Size - 1)));
    return std::any_of(std::begin(Bars), std::end(Bars),
                       [&](const Bar& b) { return x >= b.x && x < b.x + b.w && y >= b.y && y < b.y + b.h; });
}

// The colour at a point of the unit square, v upwards.
struct Flag {
    const char* code;
    const char* name;
    Color32 (*at)(float u, float v);
};
constexpr Flag Flags[] = {
    {"ar", "V173 Egypt Flag",
     [](float u, float v) {
         return InEmblem(u, v) ? Paint(192, 147, 48) : Bands(v, Paint(206, 17, 38), White, Black);
     }},
    {"en", "V172 USA Flag",
     [](float u, float v) {
         if (v > 0.54f && u < 0.46f) return Paint(60, 59, 110);
         return int(v * 13) % 2 == 1 ? White : Paint(190, 34, 52);
     }},
    {"es-AR", "V172 Argentina Flag",
     [](float u, float v) {
         if (InCircle(u, v, 0.5f, 0.5f, 0.075f)) return Paint(246, 180, 17);
         return Bands(v, Paint(116, 172, 223), White, Paint(116, 172, 223));
     }},
    {"ku", "V172 Kurdistan Flag",
     [](float u, float v) {
         if (InCircle(u, v, 0.5f, 0.5f, 0.09f)) return Paint(248, 197, 28);
         return Bands(v, Paint(221, 30, 38), White, Paint(39, 154, 78));
     }},
    {"ru", "V172 Russia Flag", [](float, float v) { return Bands(v, White, Paint(0, 57, 166), Paint(213, 43, 30)); }},
    {"it", "V172 Italy Flag", [](float u, float) { return Bands(u, Paint(206, 43, 55), White, Paint(0, 146, 70)); }},
    {"fr", "V172 France Flag", [](float u, float) { return Bands(u, Paint(239, 65, 53), White, Paint(0, 85, 164)); }},
    {"de", "V172 Germany Flag",
     [](float, float v) { return Bands(v, Paint(10, 10, 10), Paint(221, 0, 0), Paint(255, 206, 0)); }},
    {"tr", "V172 Turkey Flag",
     [](float u, float v) {
         const bool crescent = InCircle(u, v, 0.44f, 0.52f, 0.2f) && !InCircle(u, v, 0.5f, 0.55f, 0.16f);
         return crescent || InCircle(u, v, 0.66f, 0.52f, 0.045f) ? White : Paint(227, 10, 23);
     }},
    {"pt-BR", "V172 Brazil Flag",
     [](float u, float v) {
         if (InCircle(u, v, 0.5f, 0.5f, 0.155f)) return Paint(0, 39, 118);
         return InDiamond(u, v, 0.5f, 0.5f, 0.36f, 0.27f) ? Paint(255, 223, 0) : Paint(0, 156, 59);
     }},
    {"zh-CN", "V172 China Flag",
     [](float u, float v) { return InCircle(u, v, 0.34f, 0.66f, 0.075f) ? Paint(255, 222, 0) : Paint(222, 41, 16); }},
    {"ja", "V172 Japan Flag",
     [](float u, float v) { return InCircle(u, v, 0.5f, 0.5f, 0.22f) ? Paint(188, 0, 45) : White; }},
    {"ko", "V172 Korea Flag",
     [](float u, float v) {
         if (!InCircle(u, v, 0.5f, 0.5f, 0.19f)) return White;
         return v >= 0.5f ? Paint(205, 46, 58) : Paint(0, 71, 160);
     }},
};
static_assert(std::size(Flags) == LanguageCodes.size());

// The mean of some points in it, so that no edge has steps.
Color32 PixelOf(const Flag& flag, int x, int y)
{
    constexpr int Points = 4; // each way
    constexpr float Middle = (Size - 1) / 2.0f, Radius = 0.48f * Size, Last = Size - 1;
    int red = 0, green = 0, blue = 0, covered = 0;
    for (int i = 0; i < Points * Points; ++i) {
        const float u = float(x) + (float(i % Points) + 0.5f) / Points - 0.5f,
                    v = float(y) + (float(i / Points) + 0.5f) / Points - 0.5f;
        const float distance = std::hypot(u - Middle, v - Middle);
        if (distance > Radius) continue;
        const Color32 color = distance > Radius - Rim ? RimColor : flag.at(u / Last, v / Last);
        red += color.r;
        green += color.g;
        blue += color.b;
        ++covered;
    }
    if (covered == 0) return {RimColor.r, RimColor.g, RimColor.b, 0};
    return {uint8_t(red / covered), uint8_t(green / covered), uint8_t(blue / covered),
            uint8_t(255 * covered / (Points * Points))};
}

engine::Ref<engine::Texture> CreateFlag(const Flag& flag)
{
    std::vector<Color32> pixels;
    pixels.reserve(size_t(Size) * Size);
    for (int i = 0; i < Size * Size; ++i) pixels.push_back(PixelOf(flag, i % Size, i / Size));
    const auto texture = engine::Texture::Create(Size, Size, std::move(pixels));
    texture->name = flag.name;
    return texture;
}

} // namespace

engine::Ref<engine::Texture> LanguageFlag(std::string_view code)
{
    static std::array<engine::Ref<engine::Texture>, std::size(Flags)> painted;
    for (size_t i = 0; i < std::size(Flags); ++i) {
        if (!engine::EqualIgnoringCase(Flags[i].code, code)) continue;
        if (!painted[i]) painted[i] = CreateFlag(Flags[i]);
        return painted[i];
    }
    return {};
}
