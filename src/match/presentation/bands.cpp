#include "match/presentation/bands.h"

#include <algorithm>
#include <cmath>

namespace bands {

Vec2 Outwards(float degrees) { return {std::sin(degrees * engine::DegToRad), std::cos(degrees * engine::DegToRad)}; }

void AddQuad(ui::Shape& shape, Vec2 a, Vec2 b, Vec2 c, Vec2 d, const Color& ab, const Color& cd)
{
    shape.triangles.insert(shape.triangles.end(), {{a, ab}, {b, ab}, {c, cd}, {a, ab}, {c, cd}, {d, cd}});
}

void AddBand(ui::Shape& shape, float from, float to, float degrees, const Color& inner, const Color& outer)
{
    constexpr float Corner = 3; // the same for all, so that there are no gaps between bands that lie side by side
    const int steps = std::max(int(std::ceil(std::abs(degrees) / Corner)), 1);
    for (int i = 0; i < steps; ++i) {
        const Vec2 a = Outwards(degrees * float(i) / float(steps)), b = Outwards(degrees * float(i + 1) / float(steps));
        AddQuad(shape, from * a, from * b, to * b, to * a, inner, outer);
    }
}

void AddArc(ui::Shape& shape, float from, float to, float degrees, const Color& inner, const Color& outer, float soft)
{
    AddBand(shape, from - soft, from, degrees, inner.WithAlpha(0), inner);
    AddBand(shape, from, to, degrees, inner, outer);
    AddBand(shape, to, to + soft, degrees, outer, outer.WithAlpha(0));
}

void AddSpoke(ui::Shape& shape, float from, float to, float degrees, float halfWidth, const Color& color, float soft)
{
    const Vec2 out = Outwards(degrees), across(out.y, -out.x);
    const auto strip = [&](float left, float right, const Color& a, const Color& b) {
        AddQuad(shape, from * out + left * across, to * out + left * across, to * out + right * across,
                from * out + right * across, a, b);
    };
    strip(-halfWidth - soft, -halfWidth, color.WithAlpha(0), color);
    strip(-halfWidth, halfWidth, color, color);
    strip(halfWidth, halfWidth + soft, color, color.WithAlpha(0));
}

} // namespace bands
