#pragma once

#include "engine/core/component.h"
#include "engine/ui/events.h"

// Tells in the log where the first touches landed and what lay there: enough to see from a player's log why a button
// doesn't answer.
class VRXNativeUiTraceV188 final : public engine::Component {
public:
    static constexpr int Order = -20000;
    static void Boot();
    void Update() override;

private:
    int reports = 0;
};

// Goes to every button that such a touch begins on, and tells what the button hears.
class VRXNativeButtonTraceV188 final : public engine::Component, public ui::PointerTarget {
public:
    void PointerDown(const ui::PointerEvent&) override { Tell("DOWN"); }
    void PointerUp(const ui::PointerEvent&) override { Tell("UP"); }
    void PointerClick(const ui::PointerEvent&) override { Tell("CLICK"); }

private:
    void Tell(const char* what);
};
