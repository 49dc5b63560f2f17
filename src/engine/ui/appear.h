#pragma once

#include "engine/core/object.h"

namespace ui {

// How all windows come and go. The panel grows into its place while the cover, a picture over all that lies behind,
// darkens. A window that only hides in between comes so each time it is told to.
// `takesAll`: touches reach nothing behind it, however it is read.
void Appear(engine::Object& cover, engine::Object& panel, bool takesAll = true);
void Appear(engine::Object& panel); // with nothing behind it
// Gone at once, as if it were destroyed; only its picture still fades, and the panel in it shrinks.
void Vanish(engine::Ref<engine::Object> screen);

// Whoever reads touches by himself, as a pool table does, first asks whether a window's cover lies over all. It does so
// for a moment longer: the tap that closes a window must not strike a ball.
bool IsScreenCovered();
void Cover(engine::Object& cover); // for what covers all without appearing as above

} // namespace ui
