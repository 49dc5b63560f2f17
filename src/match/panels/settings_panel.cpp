#include "match/panels/settings_panel.h"

#include "device/doors.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/input/input.h"
#include "kit/button.h"
#include "kit/home_audio.h"
#include "kit/window.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/performance_info.h"
#include "match/panels/exit_popup.h"
#include "match/results/match_result.h"
#include "settings/settings_window.h"

#include <algorithm>

namespace {

constexpr int Depth = -32740, OverTheTable = 32765;

Vec2 ScreenSize() { return {float(engine::Screen::Width()), float(engine::Screen::Height())}; }

// Pixels a unit: everything keeps its proportions on every phone.
float Unit()
{
    const Vec2 screen = ScreenSize();
    return std::max(0.1f, std::min({screen.x / 1364, screen.y / 768, (screen.x - 24) / 460, (screen.y - 24) / 718}));
}

// A rectangle in units from a corner in pixels.
Rect At(Vec2 corner, float x, float y, float w, float h)
{
    const float s = Unit();
    return {corner.x + x * s, corner.y + y * s, w * s, h * s};
}
Rect Moved(const Rect& r, float x, float y) { return {r.x + x * Unit(), r.y + y * Unit(), r.w, r.h}; }
Rect Inner(const Rect& r, float x, float y, float less, float lessHeight)
{
    const float s = Unit();
    return {r.x + x * s, r.y + y * s, r.w - less * s, r.h - lessHeight * s};
}

Rect Hamburger() { return At({ScreenSize().x, 0}, -111, 18, 92, 70); }

void DrawHamburger()
{
    const Rect b = Hamburger();
    gui::Rounded(Moved(b, 2, 5), {0, 0, 0, 0.72f});
    gui::Rounded(b, {0.36f, 0.31f, 0.28f});
    gui::Rounded(Inner(b, 3, 3, 6, 6), {0.18f, 0.15f, 0.13f});
    for (int bar = 0; bar < 3; ++bar) gui::Fill(At({b.x, b.y}, 23, 19 + 16 * float(bar), 46, 5), {0.92f, 0.92f, 0.92f});
}

// Over the table they also tell how the match runs, and lead out of it.
class MatchSettings final : public SettingsWindow {
public:
    explicit MatchSettings(GameRebuildBootstrap& match)
        : SettingsWindow([&match] { match.originalSourceGameUtilityPanel->Close(); }, {.cross = {32, 88},
                                                                                       .switches = {32, 88},
                                                                                       .fastStop = {139, 88},
                                                                                       .setControls = {243, 40},
                                                                                       .modes = {298, 120},
                                                                                       .aims = {438, 90},
                                                                                       .language = {547, 90},
                                                                                       .metrics = {656, 64}}),
          match(match)
    {
    }

private:
    void AddLastRows() override
    {
        RuntimePerformanceSettings& info = *match.performanceInfo;
        Add(rows, {"PERFORMANCE INFO", Cell({740, 88}), 34,
                   [&info] { return info.IsShown() ? "PERFORMANCE INFO: ON" : "PERFORMANCE INFO: OFF"; },
                   [&info] { return info.IsShown(); }, [&info] { info.SetPerformanceVisible(!info.IsShown()); }});
        ui::Build(rows, {"GIVE UP",
                         kit::Button(
                             "Give up",
                             [this] {
                                 GameRebuildBootstrap& here = match; // this window goes
                                 close();
                                 here.exitMatchPopupController->OpenPopup();
                             },
                             kit::Style::Danger, 42 * kit::SheetPixel(*rows)),
                         Cell({847, 94})});
    }
    GameRebuildBootstrap& match;
};

} // namespace

void OriginalSourceGameUtilityPanel::Open()
{
    settingsOpen = true;
    engine::Input::OpenScreen(this);
    if (!IsPhone()) return;
    screen = kit::NewScreen("MATCH SETTINGS", OverTheTable);
    screen->Add<MatchSettings>(match);
}

void OriginalSourceGameUtilityPanel::Close()
{
    settingsOpen = false;
    engine::Input::CloseScreen(this);
    ui::Vanish(screen);
}

void OriginalSourceGameUtilityPanel::OnDestroy() { engine::Input::CloseScreen(this); }

bool OriginalSourceGameUtilityPanel::HandlePointerPress(Vec2 onScreen)
{
    if (!IsPhone() || match.result.IsMatchFinished()) return false;
    if (!Hamburger().Contains({onScreen.x, ScreenSize().y - onScreen.y})) return false;
    HomeAudio::PlayHomeUiClickV1043();
    Open();
    return true;
}

void OriginalSourceGameUtilityPanel::OnGui()
{
    if (!IsPhone()) return;
    gui::SetDepth(Depth);
    if (gui::Current() != gui::Event::Repaint) return;
    // It lies over every canvas.
    if (!match.framePass.IsExclusiveGameplayUiOpen() && !match.result.IsMatchFinished()) DrawHamburger();
}
