#pragma once

#include "engine/core/object.h"

namespace ui {

// How all windows come and go. The panel grows into its place while the cover, a picture over all that lies behind,
// darkens. A window that only hides in between comes so each time it is told to.
void Appear(engine::Object& cover, engine::Object& panel);
void Appear(engine::Object& panel); // with nothing behind it
// Gone at once, as if it were destroyed; only its picture still fades, and the panel in it shrinks.
void Vanish(engine::Ref<engine::Object> screen);

} // namespace ui
