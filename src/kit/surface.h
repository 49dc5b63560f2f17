#pragma once

#include "engine/ui/build.h"
#include "kit/looks.h"

#include <functional>

// Pictures with round corners, and the metal around them. Lengths are pixels of the sheet on which pages are drawn.
namespace kit {

// One drawing where a ground, the light on it and its corners would be three. The picture covers its place and keeps
// its proportions: what is too much is cut off evenly.
struct Surface {
    engine::Ref<engine::Texture> picture;
    float radius = 0;
    bool isSquareAbove = false;                         // below a header
    std::function<engine::Color(engine::Vec2)> light{}; // from (0, 0) at the upper left to (1, 1)
};
engine::Ref<engine::Object> AddSurface(engine::Ref<engine::Object> parent, std::string name, const ui::Place& place,
                                       const Surface& surface);

// The quieter metal of what may be chosen.
inline const Stops Brass{
    {0, engine::Color::Hex(0xe9c877)}, {0.5f, engine::Color::Hex(0x8a6224)}, {1, engine::Color::Hex(0xb98c3c)}};

// Only the rim: nothing is drawn over what it frames.
engine::Ref<engine::Object> AddRim(engine::Ref<engine::Object> parent, const ui::Place& place, float radius,
                                   float width, const Stops& metal = looks::Gold);
// A golden light around what has been chosen, behind all that its parent holds.
engine::Ref<engine::Object> AddHotLight(engine::Ref<engine::Object> parent, const ui::Place& place);

} // namespace kit
