#pragma once

#include "engine/data/record.h"

#include <optional>

// How authors have adjusted the aim guide. The fields are named as they are stored. Those that place something count 50
// to a cue ball's diameter; lengths, widths and scales are factors.
struct AimGuideSettings {
    static constexpr float LineWidth = 0.11f; // of a ball's diameter, as usual

    int version = 0;
    float START_JOIN = 6, END_JOIN = 2, MAIN_WIDTH = 1;            // the line to the first contact
    float GHOST_SCALE = 1, GHOST_POS = 0, POWER_START_CIRCLE = 25; // what only the editor shows
    float DASH_START = 0, DASH_LENGTH = 1, DASH_WIDTH = 1;         // the length is also how far a cue foretells
    float CUE_POST = 0, CUE_POST_LENGTH = 1, CUE_POST_WIDTH = 1;   // the streak begins where its arrow does
    float TARGET_POST = 0, TARGET_POST_LENGTH = 1, TARGET_POST_WIDTH = 1;
    float CUE_ARROW_START = 0, CUE_ARROW_LENGTH = 1, CUE_ARROW_WIDTH = 1;
    float TARGET_ARROW_START = 0, TARGET_ARROW_LENGTH = 1, TARGET_ARROW_WIDTH = 1;
    RECORD(AimGuideSettings, version, START_JOIN, END_JOIN, MAIN_WIDTH, GHOST_SCALE, GHOST_POS, POWER_START_CIRCLE,
           DASH_START, DASH_LENGTH, DASH_WIDTH, CUE_POST, CUE_POST_LENGTH, CUE_POST_WIDTH, TARGET_POST,
           TARGET_POST_LENGTH, TARGET_POST_WIDTH, CUE_ARROW_START, CUE_ARROW_LENGTH, CUE_ARROW_WIDTH,
           TARGET_ARROW_START, TARGET_ARROW_LENGTH, TARGET_ARROW_WIDTH)
    bool operator==(const AimGuideSettings&) const = default;

    static void ConvertStoredValues();               // of an older game, once; whoever writes some does it before
    static AimGuideSettings LoadManualAimSettings(); // a preset that came with the game wins over this device's values
    void SaveManualAimSettings();
    static std::optional<AimGuideSettings> ReadPreset(const std::string& json); // none: not to be trusted

    // How much larger the arrows of the best cues are on the snooker tables, levels 15 and 16.
    static float V3423GetSnookerMaxCueArrowScale(int level);
    static void V3423SetSnookerMaxCueArrowScale(int level, float scale, bool persist);
};
