#include "engine/core/time.h"

#include "engine/core/clocks.h"

#include <time.h>

namespace engine {

Clocks clocks;

float Time::Now() { return float(clocks.scaled); }
float Time::Delta() { return float(clocks.delta * clocks.scale); }
float Time::Unscaled() { return float(clocks.unscaled); }
float Time::UnscaledDelta() { return float(clocks.delta); }
int64_t Time::Frame() { return clocks.frame; }
float Time::FixedStep() { return float(clocks.fixedStep); }
float Time::StepShown()
{
    const double shown = (clocks.fixedOwed + clocks.delta * clocks.scale) / clocks.fixedStep;
    return shown < 1 ? float(shown) : 1.0f;
}
float Time::Scale() { return clocks.scale; }
void Time::SetScale(float scale) { clocks.scale = scale < 0 ? 0 : scale; }

double Time::Real() { return clocks.simulated ? clocks.unscaled : Outside(); }

double Time::Outside()
{
    // Counts on while the phone sleeps: turn clocks rely on it.
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    const double seconds = double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
    static const double start = seconds;
    return seconds - start;
}

} // namespace engine
