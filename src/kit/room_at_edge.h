#pragma once

#include "engine/core/math.h"
#include "engine/core/object.h"

namespace kit {

// Where something hides neither a key nor words at the screen's upper or lower edge, in pixels: in the middle below,
// else where it is now, else as near to the middle as there is room. `own` is the screen that it belongs to.
engine::Rect RoomAtEdge(const engine::Object& own, const engine::Rect& now, float fromEdge);

} // namespace kit
