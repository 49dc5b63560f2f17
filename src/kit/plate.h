#pragma once

#include "engine/ui/widgets.h"

#include <initializer_list>
#include <utility>
#include <vector>

namespace kit {

// Colours from top to bottom, each from where it begins (0 to 1). A single one counts everywhere.
struct Stops : std::vector<std::pair<float, engine::Color>> {
    Stops(const engine::Color& color = engine::Clear) { emplace_back(0.0f, color); }
    Stops(float r, float g, float b, float a = 1) : Stops(engine::Color(r, g, b, a)) {}
    Stops(std::initializer_list<value_type> stops) : vector(stops) {}
};
engine::Color ColorAt(const Stops& colors, float at);

// A rounded plate: its colours and its rim, and what makes it enamel or metal.
struct Look {
    float radius = 0;
    Stops colors;
    Stops rim;
    float rimWidth = 0;
    float line = 0;  // dark lines at both sides of the rim
    float light = 0; // a light line just inside, brightest above
    float gloss = 0; // how white the upper half begins
    struct Shadow {
        float down = 0, soft = 0, strength = 0;
    } shadow{}; // outside the object's rectangle
};

// Painted once for each height, and stretched to any width.
engine::Ref<engine::Sprite> Plate(engine::Vec2 size, const Look& look);
// Gives the object a plate of its own size.
engine::Ref<ui::Image> Dress(engine::Object& object, const Look& look);

// Pages are drawn on a sheet of 2400 x 1080 pixels. This is one of its pixels in the units of the object's canvas.
float SheetPixel(const engine::Object& object);
// The same look, larger or smaller: `Dress(panel, Scaled(looks::Card, SheetPixel(panel)))`.
Look Scaled(Look look, float factor);

} // namespace kit
