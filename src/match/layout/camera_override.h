#pragma once

#include "match/layout/camera_pose.h"

#include <string>
#include <vector>

// A package may move the cameras of all levels at once, and each by itself, on top of their own poses. The game comes
// without one.
struct VRXAndroidTableCameraLiveV7 {
    struct LevelAdjustment {
        int level = 0;
        float zoom = 1, x = 0, y = 0;
        RECORD(LevelAdjustment, level, zoom, x, y)
    };
    struct Settings {
        int version = 7;
        bool enabled = true;
        int referenceWidth = 1364, referenceHeight = 768;
        float globalZoom = 1, globalX = 0, globalY = 0;
        std::vector<LevelAdjustment> levels;
        RECORD(Settings, version, enabled, referenceWidth, referenceHeight, globalZoom, globalX, globalY, levels)
    };
    static bool ValidSettings(const Settings& settings);
    // The pose stays as it is where the change would lead too far.
    static VRXMobileCameraLivePoseV354::SavedPose Apply(const Settings& settings, int level,
                                                        const VRXMobileCameraLivePoseV354::SavedPose& pose);
    static VRXMobileCameraLivePoseV354::SavedPose ApplyPackaged(int level,
                                                                const VRXMobileCameraLivePoseV354::SavedPose& pose);
};
