#pragma once

#include "engine/ui/widgets.h"

#include <functional>

// Drag its knob, or press anywhere on its bar. It fills its object's rectangle.
class DeskSlider final : public engine::Component, public ui::PointerTarget {
public:
    DeskSlider(std::function<void(float)> changed, const engine::Color& color)
        : changed(std::move(changed)), color(color)
    {
    }
    void Awake() override;
    void Show(float share); // 0 to 1; tells nobody
    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override { Follow(event); }
    void Drag(const ui::PointerEvent& event) override { Follow(event); }

private:
    void Follow(const ui::PointerEvent& event);
    std::function<void(float)> changed;
    engine::Color color;
    engine::Ref<engine::Object> fill, knob;
};
