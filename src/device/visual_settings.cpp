#include "device/visual_settings.h"

#include "device/doors.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/display.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"
#include "engine/platform/services.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

using engine::Preferences;
using engine::Screen;
using Settings = PoolRuntimeVisualSettingsV1044;

namespace {

int FreshFps() { return IsPhone() ? 60 : Settings::AsDisplay; }

int NormalizeFps(int value)
{
    if (IsPhone()) return value <= 45 ? 30 : value <= 90 ? 60 : 120;
    if (value == Settings::AsDisplay) return value;
    return *std::ranges::min_element(Settings::DeskFpsChoices, {}, [value](int choice) {
        return choice == Settings::AsDisplay ? INT_MAX : std::abs(choice - value); // of two the lower one
    });
}

constexpr struct Look {
    int lines, samples;
    float share;
    bool halvesTextures, samplesFinely;
} Looks[] = {
    {720, 1, 1, true, false}, {900, 1, 0.96f, false, false}, {1080, 2, 0.9f, false, true}, {1080, 4, 1, false, true}};

void Apply()
{
    const Look& look = Looks[Settings::GetQualityPreset()];
    Screen::SetLines(look.lines, look.share);
    Screen::SetSmoothing(look.samples);
    engine::Texture::SetQuality(look.halvesTextures, look.samplesFinely);
    Screen::SetFrameRate(Settings::FramesPerSecond());
    engine::platform::AskDisplayFor(Settings::FramesPerSecond());
    Settings::Applied.Raise();
}

// So that whoever reads a player's log knows how he saw the scene.
void LogLook()
{
    const int preset = Settings::GetQualityPreset();
    engine::LogInfo({"VRX_MOBILE_HD_V1=APPLIED QUALITY=", preset, " MSAA=", Looks[preset].samples,
                     " RENDER_SCALE=", engine::UpToDecimals(double(Looks[preset].share), 2)});
}

void Store(const char* key, int value)
{
    VRXPrefsV1::SetInt(key, value);
    VRXPrefsV1::Save();
    Apply();
}

} // namespace

int Settings::GetQualityPreset() { return std::clamp(Preferences::GetInt(prefs::RenderQuality, Balanced), 0, 3); }
void Settings::SetQualityPreset(int preset) { Store(prefs::RenderQuality, std::clamp(preset, 0, 3)); }
int Settings::GetTargetFps() { return NormalizeFps(Preferences::GetInt(prefs::TargetFps, FreshFps())); }
int Settings::FramesPerSecond()
{
    const int fps = GetTargetFps();
    return fps == AsDisplay ? engine::DisplayRate() : fps;
}
void Settings::SetTargetFps(int fps) { Store(prefs::TargetFps, NormalizeFps(fps)); }
void Settings::ApplyBeforeSceneLoad()
{
    // Both choices stand in the store from the first start on. A higher rate was written for another kind of display.
    if (!Preferences::Has(prefs::RenderQuality)) VRXPrefsV1::SetInt(prefs::RenderQuality, Balanced);
    if (const int fps = Preferences::GetInt(prefs::TargetFps, INT_MAX); fps == INT_MAX || fps != NormalizeFps(fps))
        VRXPrefsV1::SetInt(prefs::TargetFps, FreshFps());
    Apply();
    engine::Scenes::Loaded.Always([](const engine::Scene&) { LogLook(); });
    // Another program may have had the display in the meantime.
    engine::FrameEvents::FocusChanged.Always([wasAway = false](bool focused) mutable {
        if (std::exchange(wasAway, !focused) && focused) Apply();
    });
}

void VRXAndroidKeepScreenAwakeV1::Boot()
{
    Screen::KeepAwake(true);
    engine::FrameEvents::FocusChanged.Always([](bool focused) { Screen::KeepAwake(focused); });
    engine::FrameEvents::PauseChanged.Always([](bool paused) { Screen::KeepAwake(!paused); });
}
