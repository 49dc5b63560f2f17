#pragma once

#include "engine/ui/widgets.h"

namespace kit {

// Beams around the middle that fade towards their ends: what a winner stands before.
void AddRays(ui::Shape& shape, float radius, const engine::Color& color, int count = 14);

} // namespace kit
