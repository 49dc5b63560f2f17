#pragma once

#include "engine/ui/widgets.h"

namespace fan {

inline constexpr float WheelRadius = 458;

// The part of a wheel from upright on, clockwise for positive degrees, with gold along its rim and its cut sides.
void DrawWheel(ui::Shape& shape, float degrees);
void DrawRivet(ui::Shape& shape);
// Light around a cue of that length whose butt is up: gold around the one in use.
void DrawGlow(ui::Shape& shape, float length, bool isUnderMouse);

} // namespace fan
