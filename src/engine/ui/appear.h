#pragma once

#include "engine/core/object.h"

namespace ui {

// How all windows come and go. `screen` holds a whole one: first the picture that covers what lies behind, then the
// panel, which grows into its place while the cover darkens.
void Appear(engine::Object& screen);
// Gone at once, as if it were destroyed; only its picture still fades.
void Vanish(engine::Ref<engine::Object> screen);

} // namespace ui
