#pragma once

#include "engine/graphics/texture.h"

// Painted once, when first asked for; white, to be drawn in any colour.
engine::Ref<engine::Sprite> SoftGlow();
engine::Ref<engine::Sprite> SmokePuff();
