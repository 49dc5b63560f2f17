#pragma once

#include <cstdint>
#include <span>

// How cues answer the mouse. Authors may tune it; players have the usual values.
enum class HoverSetting : uint8_t {
    Seconds,
    Slide,
    CueSize,
    CueLift,
    CueTurn,
    Pulse,
    PulseSpeed,
    Wobble,
    GlowAlpha,
    Count
};

struct HoverSettings {
    struct Row {
        const char* key; // of the stored value
        const char* text;
        float usual, low, high;
    };
    static std::span<const Row> All();
    static float Get(HoverSetting setting);
    static void Set(HoverSetting setting, float value);
    static void Reset();
};
