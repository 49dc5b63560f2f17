#include "match/panels/settings_panel.h"

#include "device/doors.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "kit/button.h"
#include "kit/home_audio.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/performance_info.h"
#include "match/panels/exit_popup.h"
#include "match/presentation/match_page.h"
#include "match/results/match_result.h"
#include "settings/settings_window.h"

namespace {

constexpr int Depth = -32740;

// In the table's upper row, wherever a squarer screen has it.
Rect Hamburger() { return MatchPage().Place({-156, 25, 130, 98}, 15); }

void DrawHamburger()
{
    const Rect key = Hamburger();
    const float unit = MatchPage().scale;
    const auto part = [&](float x, float y, float w, float h) {
        return Rect{key.x + x * unit, key.y + y * unit, w * unit, h * unit};
    };
    gui::Rounded(part(3, 7, 130, 98), {0, 0, 0, 0.72f});
    gui::Rounded(key, {0.36f, 0.31f, 0.28f});
    gui::Rounded(part(4, 4, 122, 90), {0.18f, 0.15f, 0.13f});
    for (int bar = 0; bar < 3; ++bar) gui::Fill(part(32, 27 + 22 * float(bar), 65, 7), {0.92f, 0.92f, 0.92f});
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
    if (!IsPhone()) return;
    screen = kit::NewScreen("MATCH SETTINGS", kit::layer::MatchSettings);
    screen->Add<MatchSettings>(match);
}

void OriginalSourceGameUtilityPanel::Close()
{
    settingsOpen = false;
    ui::Vanish(screen);
}

// A desk's bar has a button of its own.
bool OriginalSourceGameUtilityPanel::HasHamburger() const { return IsPhone() && !match.result.IsMatchFinished(); }

bool OriginalSourceGameUtilityPanel::HandlePointerPress(Vec2 onScreen)
{
    if (!HasHamburger() || !Hamburger().Contains({onScreen.x, float(engine::Screen::Height()) - onScreen.y}))
        return false;
    HomeAudio::PlayHomeUiClickV1043();
    Open();
    return true;
}

void OriginalSourceGameUtilityPanel::OnGui()
{
    gui::SetDepth(Depth); // it lies over every canvas
    if (gui::Current() != gui::Event::Repaint || !HasHamburger()) return;
    if (!match.framePass.IsExclusiveGameplayUiOpen()) DrawHamburger();
}
