#include "kit/rays.h"

#include <cmath>

void kit::AddRays(ui::Shape& shape, float radius, const engine::Color& color, int count)
{
    const engine::Color inner = color.WithAlpha(color.a * 0.75f), outer = color.WithAlpha(0);
    for (int i = 0; i < count; ++i) {
        const auto edge = [&](float part) {
            const float angle = 2 * engine::Pi * (float(i) + part) / float(count);
            return radius * engine::Vec2(std::cos(angle), std::sin(angle));
        };
        shape.triangles.insert(shape.triangles.end(), {{{0, 0}, inner}, {edge(0), outer}, {edge(0.5f), outer}});
    }
}
