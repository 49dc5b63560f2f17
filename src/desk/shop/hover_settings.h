#pragma once

#include <cstdint>
#include <span>

// How cues answer the mouse: the window beside the card, what stands in it, and the cue itself. Authors may tune it;
// players have the usual values.
enum class HoverSetting : uint8_t {
    X,
    Y,
    Width,
    Height,
    Alpha,
    PointerSize,
    PointerY,
    Seconds,
    Slide,
    DescriptionX,
    DescriptionY,
    DescriptionWidth,
    DescriptionHeight,
    DescriptionFont,
    StatsX,
    AimingY,
    PowerY,
    SpinY,
    BarScale,
    TextScale,
    BottomX,
    RechargeY,
    EnergyY,
    CueSize,
    CueLift,
    CueTurn,
    Pulse,
    PulseSpeed,
    Wobble,
    GlowAlpha,
    GlowSize,
    Brightness,
    Count
};

struct HoverSettings {
    struct Row {
        const char *key, *english, *arabic; // the first: of the stored value
        float usual, low, high, step;
        const char *group = nullptr, *groupInArabic = nullptr; // that begins with it
    };
    static std::span<const Row> All();
    static float Get(HoverSetting setting);
    static float Moved(HoverSetting setting); // away from the usual value
    static float Times(HoverSetting setting); // the usual value
    static void Set(HoverSetting setting, float value);
    static void Reset();
};
