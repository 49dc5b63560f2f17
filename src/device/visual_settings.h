#pragma once

#include "engine/core/event.h"

#include <array>

// The player's two choices for the picture: how sharp it is, and how many frames a second. Both are stored, and take
// effect at once.
class PoolRuntimeVisualSettingsV1044 {
public:
    enum Preset { Smooth, Balanced, Hd, Ultra };
    static constexpr std::array<const char*, 4> PresetNames{"Smooth", "Balanced", "HD", "Ultra"};
    static constexpr std::array<int, 3> FpsChoices{30, 60, 120};
    // A desk has faster displays, and more than one kind: its pictures may keep pace with whatever stands there.
    static constexpr int AsDisplay = 0;
    static constexpr std::array<int, 10> DeskFpsChoices{AsDisplay, 30, 60, 90, 120, 144, 165, 180, 240, 360};

    static int GetQualityPreset();
    static void SetQualityPreset(int preset);
    static int GetTargetFps();    // one of the choices
    static int FramesPerSecond(); // what it means on this display
    static void SetTargetFps(int fps);

    static void ApplyBeforeSceneLoad();
    static inline engine::Event<> Applied; // also when the game is in front again
};

// The phone's screen neither dims nor sleeps while the game is in front.
struct VRXAndroidKeepScreenAwakeV1 {
    static void Boot();
};
