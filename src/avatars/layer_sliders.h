#pragma once

#include "avatars/avatar_layers.h"
#include "engine/core/math.h"

// How the avatar's editor changes a layer: what its sliders mean, and how far a layer may go.
namespace layer_edit {

enum Slider { Size, Width, Height, Angle, FlipX, Depth, SliderCount };
constexpr float BarLength = 295;

float KnobOf(Slider slider, const AvatarLayers& layers, size_t selected); // along its bar
// Moves the selected layer through the stack as well: gives its new place there.
size_t Slide(Slider slider, float x, AvatarLayers& layers, size_t selected);

void MoveTo(VRXAvatarPlusLayer& layer, engine::Vec2 place, engine::Vec2 size); // a layer that large, kept on the canvas

} // namespace layer_edit
