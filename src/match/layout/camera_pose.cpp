/*
 * Reads the packaged camera pose of one level and checks it; a missing, mismatched or out-of-range
 * one gives way to the default pose.
 */
#include "match/layout/camera_pose.h"

#include "match/layout/packaged_record.h"

#include <cmath>
#include <cstdio>

using CameraPose = VRXMobileCameraLivePoseV354;

bool CameraPose::IsValid(float x, float y, float size)
{
    // NaN fails each of these comparisons, so it is refused too.
    return std::abs(x) <= 1000 && std::abs(y) <= 1000 && size >= 0.1f && size <= 50;
}

CameraPose::SavedPose CameraPose::LoadSavedPoseForLevel(int level)
{
    char name[48];
    std::snprintf(name, sizeof name, "VRXMobileCameraPoseV354_Level%02d", level);
    const std::string number = std::to_string(level);
    const auto saved = ReadPackaged<SavedPose>(name, {}, "V35.6 level " + number + " camera pose load failed: ");
    if (!saved) return {};
    // A file that leaves out its level reads as level 0 and is refused for any other level.
    if (saved->level == level && IsValid(saved->x, saved->y, saved->size)) return *saved;
    engine::LogWarning("V35.6 SAFE STOP: invalid mobile camera pose for level " + number);
    return {};
}
