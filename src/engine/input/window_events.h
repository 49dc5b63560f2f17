#pragma once

#include "engine/core/math.h"

union SDL_Event;

namespace engine {

// What fingers, mouse and keys do to the window, told to Input. Any other event is left alone.
void FeedInput(const SDL_Event& event, Vec2 windowSize);

} // namespace engine
