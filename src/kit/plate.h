#pragma once

#include "engine/ui/widgets.h"

#include <utility>
#include <vector>

namespace kit {

// A rounded plate: its colours from top to bottom, each from where it begins (0 to 1), and its rim.
struct Look {
    float radius = 0;
    std::vector<std::pair<float, engine::Color>> colors;
    engine::Color rim = engine::Clear;
    float rimWidth = 0;
};

// Painted once for each height, and stretched to any width.
engine::Ref<engine::Sprite> Plate(engine::Vec2 size, const Look& look);
// Gives the object a plate of its own size.
engine::Ref<ui::Image> Dress(engine::Object& object, const Look& look);

} // namespace kit
