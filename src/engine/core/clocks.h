#pragma once

#include <cstdint>

namespace engine {

// What the frame loop knows of time; everybody else reads it through `Time`.
struct Clocks {
    double unscaled = 0, scaled = 0, delta = 0, sceneLoaded = 0;
    double lastNow = -1, drift = 0; // what snapped frames owe the real clock
    double fixedStep = 1.0 / 60, fixedOwed = 0;
    float scale = 1;
    int64_t frame = 0;
    bool simulated = false; // frames of a fixed length: the real clock follows them, so that runs repeat
};
extern Clocks clocks;

// Balls roll as fast on a phone that shows only five frames a second; a longer stall drops the rest.
inline constexpr double MostCatchUpSeconds = 0.25;

} // namespace engine
