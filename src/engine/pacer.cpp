#include "engine/pacer.h"

#include "engine/graphics/change_meter.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <string_view>
#include <thread>

namespace engine {

namespace {

constexpr int CalmAfter = 45;      // frames
constexpr double WakesLate = 0.08; // milliseconds, the system

double NowMs()
{
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void SleepUntil(double ms)
{
    const double spare = ms - NowMs() - WakesLate;
    if (spare > 0) std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(spare));
    while (NowMs() < ms) std::this_thread::yield();
}

} // namespace

Pacer::Pacer()
{
    const char* driver = SDL_GetCurrentVideoDriver();
    systemWakes = driver && (std::string_view(driver) == "x11" || std::string_view(driver) == "wayland");
    SDL_AddEventWatch(Tell, this);
    ChangeMeter::isOn = true;
}

Pacer::~Pacer()
{
    ChangeMeter::isOn = false;
    SDL_DelEventWatch(Tell, this);
}

int Pacer::Tell(void* self, SDL_Event* event)
{
    if (event->type == SDL_POLLSENTINEL) return 1; // only ends each look at the queue
    auto& pacer = *static_cast<Pacer*>(self);
    {
        const std::lock_guard lock(pacer.guard);
        pacer.hasEvent = true;
    }
    pacer.touched.notify_one();
    return 1;
}

void Pacer::ForgetEvents()
{
    const std::lock_guard lock(guard);
    hasEvent = false;
}

// A single busy frame, such as a new digit of a clock, leaves the calm; but the next one comes soon, to see whether
// something has begun to move.
int Pacer::BeginFrame(bool hadInput)
{
    const int full = Screen::FrameRate(), standing = ChangeMeter::TakeStanding(rate > 0 ? 60.0f / float(rate) : 1);
    busyFrames = standing == 1 ? busyFrames + 1 : 0;
    calmFrames = hadInput || busyFrames > 1 || !Input::Touches().empty() ? 0 : calmFrames + 1;
    return rate = calmFrames > CalmAfter && full > 0 ? (full + standing - 1) / standing : full;
}

void Pacer::WaitForNext()
{
    const int full = Screen::FrameRate();
    if (full <= 0) return;
    const double shortest = 1000.0 / full, length = rate > 0 ? 1000.0 / rate : shortest;
    nextFrameMs = std::max(nextFrameMs, NowMs() - length);
    const double earliest = nextFrameMs + shortest;
    nextFrameMs += length;
    if (length > shortest) {
        RestUntil(nextFrameMs);
        if (NowMs() >= nextFrameMs - 1) return;
        nextFrameMs = std::max(earliest, NowMs()); // somebody touched the screen
    }
    SleepUntil(nextFrameMs);
}

void Pacer::RestUntil(double ms)
{
    const double left = ms - NowMs();
    if (left <= 0) return;
    if (systemWakes) {
        SDL_WaitEventTimeout(nullptr, int(left));
        return;
    }
    std::unique_lock lock(guard);
    touched.wait_for(lock, std::chrono::duration<double, std::milli>(left), [this] { return hasEvent; });
}

} // namespace engine
