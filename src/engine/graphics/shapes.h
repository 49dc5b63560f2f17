#pragma once

#include "engine/graphics/texture.h"

namespace engine {

// A white box with round corners, to be drawn sliced in any colour and size. One for each radius, kept.
Ref<Sprite> RoundedBox(int radius);
// A box of that many pixels whose colour runs from top to bottom.
Ref<Sprite> RoundedGradient(int width, int height, float radius, const Color& top, const Color& bottom);
// How much of the pixel at `p`, counted from a box's middle, lies inside it; soft by one pixel.
float RoundedCoverage(Vec2 p, Vec2 halfSize, float radius);

} // namespace engine
