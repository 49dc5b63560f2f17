#pragma once

#include "engine/ui/widgets.h"

#include <vector>

// What celebrations are drawn of, for shapes of light: bright streaks with thin tails, and soft glows, which need the
// stage's soft disc as their shape's texture.
namespace sparks {

using Triangles = std::vector<ui::Shape::Vertex>;

// Widest near its head, pointed at both ends.
void AddStreak(Triangles& out, engine::Vec2 head, engine::Vec2 tail, float width, const engine::Color& bright,
               float tailAlpha);
void AddGlow(Triangles& out, engine::Vec2 middle, engine::Vec2 radii, const engine::Color& color);
inline void AddGlow(Triangles& out, engine::Vec2 middle, float radius, const engine::Color& color)
{
    AddGlow(out, middle, engine::Vec2(radius, radius), color);
}

} // namespace sparks
