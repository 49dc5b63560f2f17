#pragma once

#include "engine/data/record.h"

// Where the camera of a level's match stands and half the height that it sees, in world units. Authors may package a
// file for each level; what a file leaves out stays as it is everywhere.
struct VRXMobileCameraLivePoseV354 {
    struct SavedPose {
        int level = 0;
        float x = 0.26f, y = 1.086369f, size = 3.016331f;
        RECORD(SavedPose, level, x, y, size)
    };
    static SavedPose LoadSavedPoseForLevel(int level);
    static bool IsValid(float x, float y, float size);
};
