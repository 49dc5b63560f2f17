/*
 * Draws the fan's wheel, its rivet and the glow of a cue as coloured triangles, painted from back
 * to front: what is added later covers what came before. Soft edges and shadows are bands whose
 * outer colour has no alpha. DrawWheel and DrawGlow empty the shape first and so can be called
 * again on the same one, while DrawRivet adds to what is there.
 */
#include "match/fan/wheel_art.h"

#include "match/presentation/bands.h"

#include <cmath>
#include <tuple>

using namespace bands;

namespace {

constexpr Color Gold = Color::Hex(0xc99a3c), PaleGold = Color::Hex(0xf2cf78), DarkGold = Color::Hex(0x7a5318),
                Wood = Color::Hex(0x4a2f1e), DarkWood = Color::Hex(0x24160e);

// Metal that is lit from above.
void AddRing(ui::Shape& shape, float from, float to, const Color& lit, const Color& shaded)
{
    // 72 steps of 5 degrees.
    constexpr int Steps = 72;
    const auto corner = [&](int step, float radius, float alpha) {
        // The cosine is 1 at the top, 0 at the sides and -1 at the bottom, so the colour goes from
        // lit through an even mix to shaded.
        const float angle = 2 * engine::Pi * float(step) / Steps, up = std::cos(angle);
        return ui::Shape::Vertex{radius * Vec2(std::sin(angle), up),
                                 engine::Lerp(shaded, lit, 0.5f + 0.5f * up).WithAlpha(alpha)};
    };
    // Two quads a step: the metal itself, then a rim as wide as Soft that fades to nothing. The
    // inner edge has no such rim, as the rings here start at the centre.
    for (int i = 0; i < Steps; ++i)
        for (const auto& [inner, outer, alpha] : {std::tuple{from, to, 1.0f}, {to, to + Soft, 0.0f}}) {
            const ui::Shape::Vertex quad[] = {corner(i, inner, 1), corner(i + 1, inner, 1), corner(i + 1, outer, alpha),
                                              corner(i, outer, alpha)};
            for (const int k : {0, 1, 2, 0, 2, 3}) shape.triangles.push_back(quad[k]);
        }
}

} // namespace

void fan::DrawWheel(ui::Shape& shape, float degrees)
{
    shape.triangles.clear();
    // The shadow lies outside the wheel, from 458 to 474.
    AddBand(shape, WheelRadius, WheelRadius + 16, degrees, engine::Black.WithAlpha(0.45f), engine::Black.WithAlpha(0));
    AddBand(shape, 0, WheelRadius, degrees, DarkWood, Wood);
    AddArc(shape, WheelRadius - 54, WheelRadius - 51, degrees, Gold, Gold);
    AddBand(shape, WheelRadius - 20, WheelRadius - 10, degrees, engine::Black.WithAlpha(0),
            engine::Black.WithAlpha(0.5f));
    // Both arcs have the pale gold at radius 454, where they meet, so the rim looks rounded.
    AddArc(shape, WheelRadius - 10, WheelRadius - 4, degrees, Gold, PaleGold);
    AddArc(shape, WheelRadius - 4, WheelRadius, degrees, PaleGold, Gold);
    for (const float side : {0.0f, degrees}) AddSpoke(shape, 0, WheelRadius, side, 1.5f, Gold);
}

void fan::DrawRivet(ui::Shape& shape)
{
    AddBand(shape, 30, 48, 360, engine::Black.WithAlpha(0.5f), engine::Black.WithAlpha(0));
    AddRing(shape, 0, 34, PaleGold, DarkGold);
    // Here the darker colour is on top, which makes this disc look hollow between the raised gold
    // ones. Of each disc just the edge stays in sight beyond the next: 34 to 28, 28 to 14, 14 to
    // 12.5.
    AddRing(shape, 0, 28, DarkWood, Wood);
    AddRing(shape, 0, 14, DarkGold, DarkWood);
    AddRing(shape, 0, 12.5f, PaleGold, Gold);
}

// Light around the stick, which is thinner at its tip, with round corners.
void fan::DrawGlow(ui::Shape& shape, float length, bool isUnderMouse)
{
    shape.triangles.clear();
    struct Ring {
        float out;
        Color color;
    };
    constexpr size_t Rings = 6, CornerSteps = 5, Points = 4 * (CornerSteps + 1);
    // Distances are from the cue's outline. The first ring lies 2 units inside it, and the last
    // has no alpha, so the light ends without an edge.
    constexpr Ring InUse[Rings] = {{-2, Color::Hex(0xfff0b8, 0.95f)}, {1.5f, Color::Hex(0xffe9a0, 0.9f)},
                                   {4, Color::Hex(0xf9cc5a, 0.6f)},   {9, Color::Hex(0xf5bd3a, 0.28f)},
                                   {16, Color::Hex(0xeda52c, 0.09f)}, {26, Color::Hex(0xe08a1a, 0)}};
    constexpr Ring UnderMouse[Rings] = {{-2, Color::Hex(0xf0faff, 0.95f)}, {1.5f, Color::Hex(0xc8ecff, 0.9f)},
                                        {4, Color::Hex(0x82c8f6, 0.6f)},   {9, Color::Hex(0x5ab4f0, 0.28f)},
                                        {16, Color::Hex(0x3c92e0, 0.09f)}, {26, Color::Hex(0x2a7ad0, 0)}};
    const Ring* rings = isUnderMouse ? UnderMouse : InUse;
    constexpr float Tip = 5, Butt = 12; // half a cue's width
    const Vec2 corners[] = {{Butt, length / 2}, {Tip, -length / 2}, {-Tip, -length / 2}, {-Butt, length / 2}};
    const auto point = [&](size_t number, float out) {
        // Six points turn around a corner, 18 degrees apart: number 7 is corner 1, step 1, at 108
        // degrees. Number 24 wraps to 0 and closes the outline. A corner's last point has the same
        // angle as the next one's first, so the quad between them is a straight side.
        const size_t corner = number % Points / (CornerSteps + 1), step = number % (CornerSteps + 1);
        const float angle = engine::Pi / 2 * (float(corner) + float(step) / CornerSteps); // clockwise from upright
        return corners[corner] + out * Vec2(std::sin(angle), std::cos(angle));
    };
    for (size_t i = 1; i < Rings; ++i) {
        const Ring &in = rings[i - 1], &out = rings[i];
        for (size_t from = 0; from < Points; ++from)
            AddQuad(shape, point(from, in.out), point(from + 1, in.out), point(from + 1, out.out), point(from, out.out),
                    in.color, out.color);
    }
}
