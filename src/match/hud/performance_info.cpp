#include "match/hud/performance_info.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/visual_settings.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/engine.h"
#include "engine/gui/gui.h"
#include "engine/platform/services.h"
#include "engine/storage/preferences.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/panels/skins_hud.h"
#include "match/presentation/match_page.h"
#include "match/results/match_result.h"

#include <algorithm>

using engine::Time;

namespace {

constexpr float MetricsRefreshSeconds = 0.5f;

// On the match's page: the strip, and where its lines stand side by side.
constexpr Rect Strip{355, 1013, 1566, 62};
constexpr float Inset = 145, Columns[] = {16, 265, 455, 845, 1260};

std::string ShareOfFrame(const char* name, double ms)
{
    const double budget = 1000.0 / PoolRuntimeVisualSettingsV1044::GetTargetFps();
    const int64_t share = std::clamp<int64_t>(engine::RoundToEven(ms / budget * 100), 0, 999);
    return name + engine::Decimals(ms, 1) + " ms  (" + std::to_string(share) + "% budget)";
}

} // namespace

void RuntimePerformanceSettings::Awake()
{
    showPerformance = engine::Preferences::GetInt(prefs::ShowPerformance) != 0;
    if (showPerformance) card.emplace();
}

void RuntimePerformanceSettings::SetPerformanceVisible(bool visible)
{
    if (visible == showPerformance) return;
    showPerformance = visible;
    visible ? void(card.emplace()) : card.reset();
    VRXPrefsV1::SetInt(prefs::ShowPerformance, visible);
    VRXPrefsV1::Save();
    seconds = nextMetricsRefreshTime = 0;
    frames = 0;
}

void RuntimePerformanceSettings::Update()
{
    if (!showPerformance) return;
    seconds += Time::UnscaledDelta();
    ++frames;
    if (Time::Unscaled() < nextMetricsRefreshTime) return;
    nextMetricsRefreshTime = Time::Unscaled() + MetricsRefreshSeconds;
    RefreshMetrics();
}

void RuntimePerformanceSettings::RefreshMetrics()
{
    const int64_t fps = seconds > 0 ? engine::RoundToEven(frames / double(seconds)) : 0;
    const double cardMs = engine::CardClock::Milliseconds();
    const auto celsius = engine::platform::BatteryCelsius();
    lines = {"FPS: " + std::to_string(fps) +
                 "   LIMIT: " + std::to_string(PoolRuntimeVisualSettingsV1044::GetTargetFps()),
             "RAM: " + engine::Decimals(engine::platform::MemoryMegabytes(), 0) + " MB",
             ShareOfFrame("CPU FRAME: ", engine::Engine::LastCost().whole),
             cardMs > 0 ? ShareOfFrame("GPU FRAME: ", cardMs) : "GPU FRAME: N/A",
             "TEMP: " + (celsius ? engine::Decimals(*celsius, 1) + " C (battery)" : "N/A")};
    seconds = 0;
    frames = 0;
}

void RuntimePerformanceSettings::OnGui()
{
    if (!showPerformance || gui::Current() != gui::Event::Repaint) return;
    // It would lie over the foot of any window.
    const bool isCovered = match.framePass.IsCovered() || match.skinsHud->BlocksGameInputV22();
    if (isCovered || match.result.IsMatchFinished()) return;
    const MatchPage page;
    const Rect strip = page.Place(Strip, Inset);
    const float unit = page.scale;
    gui::Rounded(strip, {0, 0, 0, 0.6f}, int(12 * unit));
    engine::TextStyle style;
    style.column = -1;
    style.wrap = false;
    style.color = engine::White;
    const auto write = [&](float x, float y, float size, std::string_view text) {
        style.size = size * unit;
        gui::Label({strip.x + x * unit, strip.y + y * unit, strip.w, 30 * unit}, text, style);
    };
    for (size_t i = 0; i < lines.size(); ++i) write(Columns[i], 29, 23, lines[i]);
    style.bold = true;
    write(Columns[0], 2, 20, "VANTREL GLOBAL - PERFORMANCE");
}
