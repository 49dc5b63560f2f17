#include "engine/graphics/display.h"

#include <SDL.h>

#include <algorithm>

int engine::DisplayRate()
{
    SDL_DisplayMode mode{};
    const bool tells = SDL_GetCurrentDisplayMode(0, &mode) == 0 && mode.refresh_rate >= 24;
    return tells ? std::clamp(mode.refresh_rate, 30, 500) : 60;
}
