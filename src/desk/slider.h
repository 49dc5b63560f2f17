#pragma once

#include "engine/ui/widgets.h"

#include <functional>

// Drag its knob, or press anywhere on its bar. It fills its object's rectangle.
class DeskSlider final : public engine::Component {
public:
    DeskSlider(std::function<void(float)> changed, const engine::Color& color)
        : changed(std::move(changed)), color(color)
    {
    }
    void Awake() override;
    void Show(float share); // 0 to 1; tells nobody

private:
    void Follow(engine::Vec2 finger);
    std::function<void(float)> changed;
    engine::Color color;
    engine::Ref<engine::Object> fill, knob;
};
