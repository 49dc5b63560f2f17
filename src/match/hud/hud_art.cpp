#include "match/hud/hud_art.h"

#include "engine/graphics/painting.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"

#include <array>
#include <iterator>

using namespace engine;

// As the inside of a plate's golden rim, with soft edges. Both plates are one picture, stretched: so is this.
static Ref<Sprite> PaintInside(const char* name, Color (*colorAt)(float along))
{
    constexpr Vec2 Half{316, 51};
    const auto texture = engine::Paint(int(2 * Half.x), int(2 * Half.y), [=](Vec2 pixel) {
        return colorAt((pixel.x / Half.x + 1) / 2).WithAlpha(RoundedCoverage(pixel, Half, Half.y));
    });
    return Sprite::Create(texture, {}, name);
}

static Color ColorOfPower(float power)
{
    constexpr struct {
        float at;
        Color color;
    } Stops[] = {{0, {0.03f, 0.30f, 0.84f}},
                 {0.18f, {0.02f, 0.73f, 0.88f}},
                 {0.55f, {0.15f, 0.82f, 0.19f}},
                 {0.78f, {1, 0.91f, 0.08f}},
                 {1, {0.98f, 0.24f, 0.04f}}};
    size_t next = 1;
    while (next + 1 < std::size(Stops) && power > Stops[next].at) ++next;
    const auto &from = Stops[next - 1], &to = Stops[next];
    return Lerp(from.color, to.color, InverseLerp(from.at, to.at, power));
}

Ref<Sprite> HudArt::PlateInside()
{
    static const Ref<Sprite> sprite = PaintInside("Plate Inside", [](float) { return White; });
    return sprite;
}

Ref<Sprite> HudArt::PowerGradient()
{
    static const Ref<Sprite> sprite = PaintInside("VRX V35.14 power fill", ColorOfPower);
    return sprite;
}

Ref<Sprite> HudArt::ClockRing()
{
    static const Ref<Sprite> sprite = [] {
        const auto texture = engine::Paint(256, 256, [](Vec2 pixel) {
            return White.WithAlpha(Clamp01((7 - std::abs(glm::length(pixel) - 118)) / 3));
        });
        return Sprite::Create(texture, {}, "Clock Ring");
    }();
    return sprite;
}

static Ref<Sprite> Classic(const std::string& name) { return Assets::Sprite("VRXMobileClassicStatusV357/" + name); }

// A glossy ball seen from above, with a light spot for its figure where it has one.
static Ref<Sprite> PaintBall(const Color& body, float spotRadius, const char* name)
{
    constexpr int Size = 192;
    constexpr float Radius = 90.5f;
    const auto texture = engine::Paint(Size, Size, [body, spotRadius](Vec2 p) {
        const float r = glm::length(p), below = Clamp01(-p.y / Radius);
        const float shade = 1 - (0.3f + 0.35f * below) * Clamp01((r - 50) / 40);
        const float gloss = 0.5f * Clamp01(1 - glm::length(p - Vec2(-20, 52)) / 34);
        Color color = Lerp(Color(body.r * shade, body.g * shade, body.b * shade), White, gloss);
        color = Lerp(color, Color(0.95f, 0.94f, 0.9f), Clamp01(spotRadius - r));
        return color.WithAlpha(Clamp01(Radius - r));
    });
    return Sprite::Create(texture, {}, name);
}

Ref<Sprite> HudArt::StartBall()
{
    static const Ref<Sprite> sprite = PaintBall({0.5f, 0.53f, 0.58f}, 37, "VRX Classic Start Ball V1");
    return sprite;
}

Ref<Sprite> HudArt::BareDisc(MatchTurn side)
{
    static const PerSide<Ref<Sprite>> discs{PaintBall({0.78f, 0.1f, 0.1f}, 0, "Red Disc"),
                                            PaintBall({0.85f, 0.6f, 0.08f}, 0, "Gold Disc")};
    return discs[side];
}

Ref<Sprite> HudArt::PlainBall(bool isRed) { return Classic(isRed ? "redScoreCircle" : "goldScoreCircle"); }
Ref<Sprite> HudArt::NumberedBall(int number)
{
    return Classic((number < 10 ? "Ball_0" : "Ball_") + std::to_string(number));
}
Ref<Sprite> HudArt::SnookerBall(int value) { return Classic("Snooker_" + std::to_string(value)); }

Ref<Sprite> HudArt::SignalBars(int lit)
{
    constexpr int Bars = 4, Step = 16, Wide = 12, Height = 56;
    static std::array<Ref<Sprite>, Bars + 1> made;
    auto& sprite = made[size_t(lit)];
    if (sprite) return sprite;
    const auto texture = Texture::Create(Bars * Step, Height);
    const auto pixels = texture->Edit();
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Bars * Step; ++x) {
            const int bar = x / Step;
            const Vec2 half(Wide / 2, float((bar + 1) * Height / Bars) / 2);
            const Vec2 p(float(x % Step) + 0.5f - half.x - 2, float(y) + 0.5f - half.y);
            const float alpha = RoundedCoverage(p, half, 3) * (bar < lit ? 1 : 0.25f);
            pixels[size_t(y * Bars * Step + x)] = {255, 255, 255, uint8_t(alpha * 255)};
        }
    return sprite = Sprite::Create(texture, {}, "Signal Bars");
}
