#pragma once

#include "engine/ui/widgets.h"

#include <functional>

namespace kit {

// Tells where on its object a finger is, from the press to the end of its drag: what sliders and bars are made of.
class Following final : public engine::Component, public ui::PointerTarget {
public:
    explicit Following(std::function<void(engine::Vec2 local)> moved) : moved(std::move(moved)) {}
    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override { Drag(event); }
    void Drag(const ui::PointerEvent& event) override { moved(ui::ScreenToLocal(Owner(), event.position)); }

private:
    std::function<void(engine::Vec2)> moved;
};

} // namespace kit
