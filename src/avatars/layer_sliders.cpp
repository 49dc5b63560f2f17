/*
 * Translates between a layer's values and the place of a knob on its bar: KnobOf reads them, Slide
 * writes them back. MoveTo keeps a layer's turned outline within the canvas. Nothing is stored
 * here, and `selected` must be a valid index.
 */
#include "avatars/layer_sliders.h"

#include "engine/data/text.h"

#include <algorithm>
#include <cmath>

namespace layer_edit {

namespace {

// A full bar means a scale of 2.5. The smallest knob, 20, gives about 0.17, so sliding can't
// shrink a layer to nothing.
constexpr float Half = BarLength / 2, ScalePerUnit = 2.5f / BarLength, SmallestKnob = 20;
constexpr float Plain = Half, Mirrored = Half + 40, FlipDeadZone = 10; // of the slider that mirrors
constexpr float CanvasRight = 423, CanvasTop = -70, CanvasBottom = 423, Margin = 3;

} // namespace

float KnobOf(Slider slider, const AvatarLayers& layers, size_t selected)
{
    const VRXAvatarPlusLayer& layer = layers[selected];
    const auto ofScale = [](float scale) { return std::clamp(scale / ScalePerUnit, 0.0f, BarLength); };
    switch (slider) {
    case Size:
        return ofScale(std::max(layer.sX, layer.sY));
    case Width:
        return ofScale(layer.sX);
    case Height:
        return ofScale(layer.sY);
    case Angle:
        // Negative angles take the right half of the bar: -90 becomes 270 and stands at 221.25.
        // Slide reverses this, 221.25 giving 270 - 360 = -90.
        return (layer.a >= 0 ? layer.a : layer.a + 360) * Half / 180;
    case FlipX:
        return layer.fX ? Mirrored : Plain;
    default:
        return layers.size() < 2 ? 0 : float(selected) * BarLength / float(layers.size() - 1);
    }
}

size_t Slide(Slider slider, float x, AvatarLayers& layers, size_t selected)
{
    VRXAvatarPlusLayer& layer = layers[selected];
    const float along = std::clamp(x, 0.0f, BarLength), scale = std::max(SmallestKnob, along) * ScalePerUnit;
    switch (slider) {
    case Size:
        layer.sX = layer.sY = scale;
        break;
    case Width:
        layer.sX = scale;
        break;
    case Height:
        layer.sY = scale;
        break;
    case Angle:
        layer.a = along * 180 / Half - (along > Half ? 360.0f : 0.0f);
        break;
    case FlipX:
        // Uses the unclamped x. Between 137.5 and 157.5 the layer stays as it is, so a trembling
        // finger doesn't flip it back and forth.
        if (std::abs(x - Plain) >= FlipDeadZone) layer.fX = x > Plain;
        break;
    default: {
        // The bar's far end would give one place too many: with 4 layers, 295 yields 4 and is held
        // at 3.
        const size_t to = std::min(size_t(along * float(layers.size()) / BarLength), layers.size() - 1);
        const auto at = [&](size_t i) { return layers.begin() + ptrdiff_t(i); };
        // Layers in between move by one and keep their order. `layer` then refers to whatever lies
        // at the old place, which is why this case returns before `s` is set.
        if (to > selected) std::rotate(at(selected), at(selected + 1), at(to + 1));
        if (to < selected) std::rotate(at(to), at(selected), at(selected + 1));
        return to;
    }
    }
    layer.s = (layer.sX + layer.sY) / 2;
    return selected;
}

void MoveTo(VRXAvatarPlusLayer& layer, engine::Vec2 place, engine::Vec2 size)
{
    // Half the outline before turning, margin included. At 100 by 40 unturned this is 53 and 23,
    // so x stays within 53 to 370 and y within -47 to 400.
    const float halfX = std::abs(size.x * layer.sX) / 2 + Margin, halfY = std::abs(size.y * layer.sY) / 2 + Margin;
    const float turn = layer.a * engine::DegToRad, cos = std::abs(std::cos(turn)), sin = std::abs(std::sin(turn));
    const float w = halfX * cos + halfY * sin, h = halfX * sin + halfY * cos;
    // The lower bound is applied last and wins where a layer is too large for both.
    layer.pos = {std::max(w, std::min(CanvasRight - w, float(engine::RoundToEven(place.x)))),
                 std::max(h + CanvasTop, std::min(CanvasBottom - h, float(engine::RoundToEven(place.y))))};
}

} // namespace layer_edit
