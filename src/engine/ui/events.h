#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace ui {

struct PointerEvent {
    int finger = 0;
    engine::Vec2 position{0, 0}, pressPosition{0, 0}, delta{0, 0}; // pixels from the lower left
    engine::Ref<engine::Object> pressed;                           // who took the press
    bool dragging = false;
};

// For components that take touches, beside Component: `class Knob : public engine::Component, public
// ui::PointerTarget`. The topmost thing under the finger that is a target is asked first, then its ancestors up to the
// nearest one that answers; all components of that object hear it. A click is a press and a release on the same object
// without a drag between. Destroying the object inside its own handler is safe.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;
    virtual bool TakesPress() const { return true; }
    virtual bool TakesDrag() const { return false; }
    virtual void PointerDown(const PointerEvent&) {}
    virtual void PointerUp(const PointerEvent&) {}
    virtual void PointerClick(const PointerEvent&) {}
    virtual void PointerEnter(const PointerEvent&) {}
    virtual void PointerExit(const PointerEvent&) {}
    virtual void BeginDrag(const PointerEvent&) {}
    virtual void Drag(const PointerEvent&) {}
    virtual void EndDrag(const PointerEvent&) {}
};

// The one event system. It reads the touches of the frame in the update pass, early.
class EventSystem final : public engine::Component {
public:
    static constexpr int Order = -1000;
    static engine::Ref<EventSystem> Current(); // made on first need, kept across loads
    void Update() override;
    // The immediate-mode GUI used this press: whatever the canvas made of it is taken back before it can click.
    static void CancelPress(int finger);
    // Presses `object` from code, as a tap would.
    static bool Click(engine::Object& object);
};

} // namespace ui
