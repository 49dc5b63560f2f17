#include "match/input/shift_spin.h"

#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#include <utility>

using engine::Input;

bool SourceSpinControllerV237::ProcessInput(engine::Vec2& spin)
{
    constexpr float MouseTravel = 125.0f / 1080; // from the ball's middle to its rim, of the screen's height
    rests = rests && Input::ShiftIsHeld();
    const bool wasActive = std::exchange(active, Input::ShiftIsHeld() && !rests);
    const engine::Vec2 moved = Input::MousePosition() - std::exchange(lastMousePosition, Input::MousePosition());
    if (active && wasActive) spin += moved / (MouseTravel * float(engine::Screen::Height()));
    return active;
}

void SourceSpinControllerV237::ForcePointerRelease()
{
    active = false;
    rests = Input::ShiftIsHeld();
}
