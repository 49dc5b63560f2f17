#pragma once

#include "engine/core/component.h"

namespace engine {

// Beside a sprite: a share of its picture, from the lower left, that isn't drawn. It is clear there, or lies under
// another picture, and a cheap card is spared it.
class LeftOut final : public Component {
public:
    Rect part{0, 0, 0, 0};
};

} // namespace engine
