#pragma once

#include "engine/ui/widgets.h"

// Round pieces of a shape around its middle. Angles run clockwise from upright, in degrees; with negative ones a piece
// lies on the other side. Edges fade within about a pixel, which is all that smooths them.
namespace bands {

using engine::Color;
using engine::Vec2;

constexpr float Soft = 1.4f;

Vec2 Outwards(float degrees); // one unit
// From the line `ab` to the line `cd`.
void AddQuad(ui::Shape& shape, Vec2 a, Vec2 b, Vec2 c, Vec2 d, const Color& ab, const Color& cd);
// From one radius to the other, with hard edges.
void AddBand(ui::Shape& shape, float from, float to, float degrees, const Color& inner, const Color& outer);
void AddArc(ui::Shape& shape, float from, float to, float degrees, const Color& inner, const Color& outer,
            float soft = Soft);
void AddSpoke(ui::Shape& shape, float from, float to, float degrees, float halfWidth, const Color& color,
              float soft = Soft);

} // namespace bands
