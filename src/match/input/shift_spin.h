#pragma once

#include "engine/core/math.h"

// Spin for players at a desk: while Shift is held, the spin point on the cue ball goes with the mouse. After a stroke
// it rests until Shift is let go once.
class SourceSpinControllerV237 {
public:
    bool ProcessInput(engine::Vec2& spin); // true: the mouse belongs to it now
    void ForcePointerRelease();
    bool RequestActive() const { return active; }

private:
    bool active = false, rests = false;
    engine::Vec2 lastMousePosition{0, 0};
};
