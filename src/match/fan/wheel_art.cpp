#include "match/fan/wheel_art.h"

#include <cmath>

using engine::Color;
using engine::Vec2;

namespace {

constexpr Color Gold = Color::Hex(0xc99a3c), PaleGold = Color::Hex(0xf2cf78), Wood = Color::Hex(0x4a2f1e),
                DarkWood = Color::Hex(0x24160e);

void AddQuad(ui::Shape& shape, Vec2 a, Vec2 b, Vec2 c, Vec2 d, const Color& ab, const Color& cd)
{
    shape.triangles.insert(shape.triangles.end(), {{a, ab}, {b, ab}, {c, cd}, {a, ab}, {c, cd}, {d, cd}});
}

void AddBand(ui::Shape& shape, float from, float to, float degrees, const Color& inner, const Color& outer)
{
    const int steps = std::max(int(std::abs(degrees) / 2), 1);
    const auto at = [&](int step, float radius) {
        const float angle = degrees * engine::DegToRad * float(step) / float(steps);
        return radius * Vec2(std::sin(angle), std::cos(angle));
    };
    for (int i = 0; i < steps; ++i)
        AddQuad(shape, at(i, from), at(i + 1, from), at(i + 1, to), at(i, to), inner, outer);
}

} // namespace

void fan::DrawWheel(ui::Shape& shape, float degrees)
{
    shape.triangles.clear();
    AddBand(shape, 0, WheelRadius, degrees, DarkWood, Wood);
    AddBand(shape, WheelRadius - 54, WheelRadius - 51, degrees, Gold, Gold);
    AddBand(shape, WheelRadius - 10, WheelRadius, degrees, Gold, PaleGold);
    for (const float side : {0.0f, degrees * engine::DegToRad}) {
        const Vec2 out(std::sin(side), std::cos(side)), across = 1.5f * Vec2(out.y, -out.x);
        AddQuad(shape, -across, across, WheelRadius * out + across, WheelRadius * out - across, Gold, Gold);
    }
}

void fan::DrawRivet(ui::Shape& shape)
{
    AddBand(shape, 0, 34, 360, Gold, PaleGold);
    AddBand(shape, 0, 29, 360, DarkWood, Wood);
    AddBand(shape, 0, 13, 360, PaleGold, Gold);
}

void fan::DrawGlow(ui::Shape& shape, float length, bool isUnderMouse)
{
    shape.triangles.clear();
    struct Ring {
        float out;
        Color color;
    };
    constexpr size_t Rings = 4;
    constexpr Ring InUse[Rings] = {{0, Color::Hex(0xfff0b8, 0.95f)},
                                   {2, Color::Hex(0xffe9a0, 0.9f)},
                                   {6, Color::Hex(0xf5bd3a, 0.5f)},
                                   {16, Color::Hex(0xe08a1a, 0)}};
    constexpr Ring UnderMouse[Rings] = {{0, Color::Hex(0xf0faff, 0.95f)},
                                        {2, Color::Hex(0xc8ecff, 0.9f)},
                                        {6, Color::Hex(0x5ab4f0, 0.5f)},
                                        {16, Color::Hex(0x2a7ad0, 0)}};
    const Ring* rings = isUnderMouse ? UnderMouse : InUse;
    constexpr float Tip = 5, Butt = 12; // half a cue's width
    const auto corner = [&](int number, float out) {
        const float side = number == 0 || number == 3 ? -1.0f : 1.0f;
        return number < 2 ? Vec2(side * (Tip + out), -length / 2 - out) : Vec2(side * (Butt + out), length / 2 + out);
    };
    for (size_t i = 1; i < Rings; ++i) {
        const Ring &in = rings[i - 1], &out = rings[i];
        for (int from = 0; from < 4; ++from) {
            const int to = (from + 1) % 4;
            AddQuad(shape, corner(from, in.out), corner(to, in.out), corner(to, out.out), corner(from, out.out),
                    in.color, out.color);
        }
    }
}
