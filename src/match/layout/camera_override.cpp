/*
 * Zooms and shifts a level's camera pose by packaged settings, which hold one adjustment for all
 * levels and a list for single ones. ApplyPackaged has ReadSettings fetch and parse the text on
 * its first call, and ValidSettings accepts or refuses it as a whole. Apply then does the
 * arithmetic on the pose it is given. Without accepted settings that pose comes back unchanged.
 */
#include "match/layout/camera_override.h"

#include "engine/data/log.h"
#include "engine/storage/assets.h"
#include "table/rules/levels.h"

#include <algorithm>

using Override = VRXAndroidTableCameraLiveV7;
using Pose = VRXMobileCameraLivePoseV354::SavedPose;

namespace {

constexpr const char* ResourceKey = "VRXAndroidTableCameraLiveV7";

bool FiniteRange(float value, float least, float most) { return value >= least && value <= most; } // never with NaN
bool IsZoom(float value) { return FiniteRange(value, 0.65f, 1.5f); }
bool IsMove(float value) { return FiniteRange(value, -2, 2); }

std::optional<Override::Settings> ReadSettings()
{
    const auto text = engine::Assets::Text(ResourceKey);
    if (!text) return {};
    const auto settings = engine::FromJson<Override::Settings>(*text);
    if (!settings) {
        engine::LogWarning("VRX_CAMERA_V7 SAFE STOP: calibration JSON could not be read: " + settings.error.type);
        return {};
    }
    if (!Override::ValidSettings(*settings)) {
        engine::LogWarning("VRX_CAMERA_V7 SAFE STOP: invalid calibration resource. V5/V6 camera remains active.");
        return {};
    }
    engine::LogInfo("VRX_CAMERA_V7_LOADED: editor 1364x768 framing; camera-only override enabled.");
    return *settings;
}

} // namespace

bool Override::ValidSettings(const Settings& s)
{
    return s.enabled && s.version == 7 && s.referenceWidth == 1364 && s.referenceHeight == 768 &&
           IsZoom(s.globalZoom) && IsMove(s.globalX) && IsMove(s.globalY) &&
           std::ranges::all_of(s.levels, [](const LevelAdjustment& of) {
               return rules::IsVenue(of.level) && IsZoom(of.zoom) && IsMove(of.x) && IsMove(of.y);
           });
}

Pose Override::Apply(const Settings& settings, int level, const Pose& pose)
{
    // The first entry for the level counts, a second one is ignored; a level without an entry gets
    // zoom 1 and no move.
    const auto found = std::ranges::find(settings.levels, level, &LevelAdjustment::level);
    const LevelAdjustment own = found == settings.levels.end() ? LevelAdjustment() : *found;
    // Zooming in means seeing less, hence the division: zooms 1.2 and 1.1 make 1.32, and a size of
    // 3.3 becomes 2.5.
    const float zoom = settings.globalZoom * own.zoom, size = pose.size / zoom;
    // Two zooms that are valid alone can leave the range together: 0.65 * 0.65 is 0.4225, below
    // 0.45.
    if (!FiniteRange(zoom, 0.45f, 2.25f) || !FiniteRange(size, 0.2f, 60)) {
        engine::LogWarning("VRX_CAMERA_V7: the zoom of level " + std::to_string(level) + " is out of its safe range.");
        return pose;
    }
    return {pose.level, pose.x + settings.globalX + own.x, pose.y + settings.globalY + own.y, size};
}

Pose Override::ApplyPackaged(int level, const Pose& pose)
{
    // A failed read is kept as well, so its warning is logged once and not at every call.
    static const auto settings = ReadSettings();
    return settings ? Apply(*settings, level, pose) : pose;
}
