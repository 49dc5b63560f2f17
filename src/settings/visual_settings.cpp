#include "settings/visual_settings.h"

#include "app/prefs.h"
#include "engine/core/frame.h"
#include "engine/graphics/screen.h"
#include "engine/storage/preferences.h"

#include <algorithm>

using engine::Preferences;
using engine::Screen;
using Settings = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr const char *QualityPresetPrefKey = "VRX_V1044_RENDER_QUALITY", *TargetFpsPrefKey = "POOL_V368_TARGET_FPS";
constexpr int FreshFps = 60;

int NormalizeFps(int value) { return value <= 45 ? 30 : value <= 90 ? 60 : 120; }

void Apply()
{
    constexpr struct {
        int lines, samples;
    } Looks[] = {{720, 1}, {900, 1}, {1080, 2}, {1080, 4}};
    const auto& look = Looks[Settings::GetQualityPreset()];
    Screen::SetLines(look.lines);
    Screen::SetSmoothing(look.samples);
    Screen::SetFrameRate(Settings::GetTargetFps());
}

void Store(const char* key, int value)
{
    VRXPrefsV1::SetInt(key, value);
    VRXPrefsV1::Save();
    Apply();
}

} // namespace

int Settings::GetQualityPreset() { return std::clamp(Preferences::GetInt(QualityPresetPrefKey, Balanced), 0, 3); }
void Settings::SetQualityPreset(int preset) { Store(QualityPresetPrefKey, std::clamp(preset, 0, 3)); }
int Settings::GetTargetFps()
{
    const int stored = Preferences::GetInt(TargetFpsPrefKey, FreshFps);
    return stored > FpsChoices.back() ? FreshFps : NormalizeFps(stored); // written for another kind of display
}
void Settings::SetTargetFps(int fps) { Store(TargetFpsPrefKey, NormalizeFps(fps)); }
void Settings::ApplyBeforeSceneLoad() { Apply(); }

void VRXAndroidKeepScreenAwakeV1::Boot()
{
    Screen::KeepAwake(true);
    engine::FrameEvents::FocusChanged.Always([](bool focused) { Screen::KeepAwake(focused); });
    engine::FrameEvents::PauseChanged.Always([](bool paused) { Screen::KeepAwake(!paused); });
}
