#pragma once

#include "engine/core/math.h"

// How authors have adjusted the balls' shadows and their rolling, for all levels. With the values below both look as
// they were made.
struct HQ2DBallTuningSettings {
    bool ShadowVisible = true;
    float ShadowOpacity = 0.47f, ShadowDarkness = 1.1f; // the second counts for the core alone
    float ShadowSize = 0.92f;                           // up to 5000
    float ShadowOffsetX = 0, ShadowOffsetY = -0.025f;   // ball diameters
    float RollSpeed = 1, RollDegreesPerTurn = 360;      // a ball that turns less seems to slide
    float RollDirection = 1;                            // or -1
    bool operator==(const HQ2DBallTuningSettings&) const = default;

    // What they make of a ball that was drawn for the values above: factors, and a way in ball diameters.
    float Roll() const { return RollSpeed * (RollDegreesPerTurn / 360) * RollDirection; }
    float ShadowGrowth() const;
    float ShadowWeight() const;
    float CoreWeight() const;
    engine::Vec2 ShadowShift() const;

    static HQ2DBallTuningSettings& Now(); // as stored, from the first call on
    static HQ2DBallTuningSettings Load();
    void ClampAll();
    void Save();
    void ResetRealisticRoll();
};
