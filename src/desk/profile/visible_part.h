#pragma once

#include "engine/graphics/texture.h"

// What is seen of a picture without its clear margins: shares of it, from the lower left. The whole, where nobody can
// tell.
engine::Rect VisiblePart(const engine::Ref<engine::Sprite>& picture);
