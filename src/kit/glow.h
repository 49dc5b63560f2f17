#pragma once

#include "engine/ui/widgets.h"

namespace kit {

// A soft white light around a picture's outline, as long as a finger or the mouse rests on the picture or on the object
// that holds it. It stands behind the picture and follows it.
void GlowWhileTouched(const engine::Ref<ui::Image>& picture);

// The light alone: white, wider than the picture by `GlowMargin` of its pixels on each side.
inline constexpr int GlowMargin = 10;
engine::Ref<engine::Sprite> GlowOf(const engine::Ref<engine::Sprite>& picture);

} // namespace kit
