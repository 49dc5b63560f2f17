/*
 * Asks SDL about the current window's display, or display 0 without a window; rates of 24 to 29
 * are raised to 30.
 */
#include "engine/graphics/display.h"

#include <SDL.h>

#include <algorithm>

int engine::DisplayRate()
{
    SDL_DisplayMode mode{};
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const int display = window ? std::max(SDL_GetWindowDisplayIndex(window), 0) : 0;
    const bool tells = SDL_GetCurrentDisplayMode(display, &mode) == 0 && mode.refresh_rate >= 24;
    return tells ? std::clamp(mode.refresh_rate, 30, 500) : 60;
}
