#pragma once

#include "engine/ui/widgets.h"

namespace kit {

// Beside a list: tells where in it one is, and can be dragged. It fills its object, and is away while all is seen.
class ScrollBar final : public ui::Component, public ui::PointerTarget {
public:
    explicit ScrollBar(engine::Ref<ui::ScrollView> scroll) : scroll(scroll) {}
    void Awake() override;
    void LateUpdate() override;

    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override { Follow(event); }
    void Drag(const ui::PointerEvent& event) override { Follow(event); }

private:
    void Follow(const ui::PointerEvent& event);
    float Length() const;

    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<engine::Object> thumb;
};

} // namespace kit
