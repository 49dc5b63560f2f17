/*
 * Keeps the measured size of the screen apart from the target that is drawn to. FitTo derives the
 * size from the window and the wanted lines; Surface scales it by the share and replaces the
 * target only when size or samples no longer match. Changed settings thus reach the target at the
 * next call of Surface.
 */
#include "engine/graphics/screen.h"

#include "engine/core/per_run.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/gpu.h"

#include <SDL.h>

#include <utility>

namespace engine {

namespace {

int windowWidth = 1280, windowHeight = 720, lines = 0, frameRate = 60;
int width = 1280, height = 720, samples = 1;
float share = 1;
bool keepsLines = false;
Ref<RenderTarget> surface, next;
const PerRun run(lines, frameRate, samples, share, keepsLines);

// As large as the screen is now: the one that is there, or a new one.
void Fit(Ref<RenderTarget>& target)
{
    const int w = int(std::lround(float(width) * share)), h = int(std::lround(float(height) * share));
    if (target && target->Width() == w && target->Height() == h && target->Samples() == samples) return;
    if (target) RenderTarget::Destroy(target);
    target = RenderTarget::Create(w, h, samples);
}

} // namespace

Ref<RenderTarget> Surface()
{
    if (!Gpu::IsOpen()) return {};
    Fit(surface);
    return surface;
}

// Called before KeepSurface, this has the replacement ready; otherwise the next Surface call
// creates it.
void PrepareToKeepSurface()
{
    if (Gpu::IsOpen()) Fit(next);
}

// The caller takes over the returned target: it is no longer held here, so Fit won't destroy it.
Ref<RenderTarget> KeepSurface()
{
    const auto kept = Surface();
    if (kept) kept->Resolve();
    surface = std::exchange(next, {});
    return kept;
}

int Screen::Width() { return width; }
int Screen::Height() { return height; }
Rect Screen::SafeArea() { return {0, 0, float(width), float(height)}; }

void Screen::FitTo(int w, int h)
{
    windowWidth = w;
    windowHeight = h;
    height = lines > 0 ? lines : h;
    // Keeps the window's proportions: 720 lines in a window of 1920 x 1080 give a width of 1280.
    width = int(std::lround(double(w) * height / h));
}

void Screen::SetLines(int value, float shareDrawn)
{
    // After DrawAsAsked, lines and share stay as they stand.
    if (keepsLines) return;
    share = shareDrawn;
    if (lines == value) return;
    lines = value;
    FitTo(windowWidth, windowHeight);
}

void Screen::DrawAsAsked() { keepsLines = true; }
void Screen::SetSmoothing(int value) { samples = value; }
void Screen::SetFrameRate(int perSecond) { frameRate = perSecond; }
int Screen::FrameRate() { return frameRate; }

void Screen::ToggleFull()
{
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    // SDL's desktop flag includes the plain fullscreen bit, so either kind counts as full.
    const bool isFull = window && (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (window) SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Screen::KeepAwake(bool on)
{
    if (on == (SDL_IsScreenSaverEnabled() == SDL_FALSE)) return;
    on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

} // namespace engine
