#include "desk/frame_rate.h"

#include "desk/home/home.h"
#include "desk/home/level_rewards.h"
#include "device/prefs.h"
#include "device/visual_settings.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/storage/preferences.h"
#include "tournaments/cups/live_match.h"

using engine::Time;
using Settings = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr const char *ShowFpsKey = "VRX_PC_SHOW_FPS_V181", *MigrationKey = "VRX_FORCED_4K_V1";
constexpr float RefreshSeconds = 0.5f;

} // namespace

void VRXUltra4KQualityV1::Boot()
{
    if (engine::Preferences::Has(MigrationKey)) return;
    Settings::SetQualityPreset(Settings::Ultra);
    VRXPrefsV1::SetInt(MigrationKey, 1);
    VRXPrefsV1::Save();
}

bool VRXWindowsPerformanceV181::IsShown() { return engine::Preferences::GetInt(ShowFpsKey, 1) != 0; }
void VRXWindowsPerformanceV181::Show(bool on)
{
    VRXPrefsV1::SetInt(ShowFpsKey, on);
    VRXPrefsV1::Save();
}

void VRXWindowsPerformanceV181::Boot()
{
    const auto object = engine::Object::Create("VRX WINDOWS FRAME RATE AND FPS V181");
    object->KeepAcrossLoads();
    object->Add<VRXWindowsPerformanceV181>();
}

void VRXWindowsPerformanceV181::Update()
{
    if (Time::UnscaledDelta() > 0) {
        ++frames;
        elapsed += Time::UnscaledDelta();
    }
    if (elapsed >= RefreshSeconds) {
        measured = std::to_string(engine::RoundToEven(double(frames) / double(elapsed)));
        elapsed = 0;
        frames = 0;
    }
    if (Time::Unscaled() < nextCheck) return;
    nextCheck = Time::Unscaled() + 1;
    if (engine::Screen::FrameRate() != Settings::FramesPerSecond())
        engine::Screen::SetFrameRate(Settings::FramesPerSecond());
}

void VRXWindowsPerformanceV181::OnGui()
{
    if (gui::Current() != gui::Event::Repaint || !IsShown()) return;
    const auto drawer = engine::FindFirst<VRXLevelRewardsV1>();
    if (drawer && drawer->HowFarOpen() > 0) return; // it needs the whole edge
    const auto width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const float a = std::clamp(height / 1080, 0.7f, 1.6f);
    // At home the league's facts and the arrow to the next room stand below; over a watched match, what was potted
    // above.
    const bool isAtHome = engine::FindFirst<DeskHome>() && !engine::FindFirst<LiveMatchView>();
    const float top = isAtHome ? 0.105f : 0.18f;
    const gui::Rect plate{width - 112 * a, top * std::min(height, width * 9 / 16), 104 * a, 30 * a};
    gui::Rounded(plate, {0.02f, 0.04f, 0.07f, 0.72f}, int(6 * a));
    engine::TextStyle style;
    style.size = 16 * a;
    style.bold = true;
    gui::Label(plate, "FPS: " + measured, style);
}
