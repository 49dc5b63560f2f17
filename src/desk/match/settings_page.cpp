/*
 * Shows the settings over a match for as long as the match's utility panel counts them as open.
 * Awake opens that panel and builds a shade, a panel that grows and its rows; the shade, the back
 * key and the panel's own key all close through the utility panel. Update notices that and
 * destroys the component, and OnDestroy takes the screen along. Thus closing from elsewhere works
 * the same way.
 */
#include "desk/match/settings_page.h"

#include "desk/home/places.h"
#include "desk/settings/graphics.h"
#include "device/control_mode.h"
#include "device/shot_pacing.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/panels/exit_popup.h"
#include "match/panels/settings_panel.h"

using Control = VRXMobileControlProV122565;
using Pacing = PoolShotPacingSettingsV202;

namespace {

constexpr float OpenSeconds = 0.18f, FirstScale = 0.96f;
constexpr desk::Place Panel{1040, 294, 720, 632}; // it grows out of the gear below it
constexpr float GearAt = 0.88f, GraphicsAside = -130;

} // namespace

void DeskSettingsPage::Awake()
{
    // Must come before the first Update, which destroys this page as soon as the panel says that
    // the settings are not open.
    match.originalSourceGameUtilityPanel->Open(); // the table takes no touches
    openedAt = engine::Time::Unscaled();
    const auto canvas = ui::CreateCanvas("ORIGINAL SETTINGS SCREEN V11E", ui::Canvas::Scaling::Expand, {1920, 1080},
                                         kit::layer::DeskMatchSettings);
    screen = Ref<Object>(&canvas->Owner());
    const auto close = [this] { match.originalSourceGameUtilityPanel->Close(); };
    // Back goes one level at a time: first the graphics page, if it is there, then the settings.
    kit::OnBack(*screen, [this, close] { graphics ? engine::Destroy(graphics) : close(); });
    const auto shade = ui::Build(screen, {"SHADE", ui::Press{"", "", close}, ui::Fill{}});
    shade->Get<ui::Image>()->color = {0, 0, 0, 0.5f};
    shade->Get<ui::Button>()->transition = ui::Button::Transition::None;

    page = ui::Build(screen, {"PAGE", ui::Empty{}, ui::Centre{0, 0, desk::Width, desk::Height}});
    // The pivot lies on the lower edge at 0.88 of the width, 1040 + 633.6 = 1673.6 across and 926
    // down, and stays put while Update scales the frame.
    frame = ui::Build(
        page, {"GROWS", ui::Empty{},
               ui::Exactly{
                   {0, 1}, {0, 1}, {GearAt, 0}, {Panel.x + GearAt * Panel.w, -Panel.y - Panel.h}, {Panel.w, Panel.h}}});
    const auto panel =
        desk_settings::AddPanel(frame, "ORIGINAL SETTINGS PANEL V11E", "Settings", 34, {0, 0, Panel.w, Panel.h}, close);
    desk_settings::AddTail(panel);
    BuildRows(panel);
    // The settings are closed before the popup opens; their screen itself goes with the next
    // Update.
    const auto leave = kit::AddKey(panel, "LEAVE", "Leave match", {0, -240, 320, 68}, 31, [this, close] {
        close();
        match.exitMatchPopupController->OpenPopup();
    });
    kit::Dress(*leave, desk_settings::Red);
}

void DeskSettingsPage::BuildRows(const Ref<Object>& panel)
{
    // Rows count from 0. The first two places are left to the volumes, quality has 2, and the rows
    // added below have 3 and 4.
    constexpr float First = 92, Step = desk_settings::RowStep;
    volumes.AddTo(panel, First);
    // A press on the row beside its choices opens what else there is to choose.
    const auto quality = desk_settings::AddQuality(panel, First + 2 * Step, choices);
    quality->Add<ui::Button>()->transition = ui::Button::Transition::None;
    quality->Get<ui::Button>()->OnClick([this] { ToggleGraphics(); });
    kit::AddClickSound(*quality);

    const auto add = [&](int row, const char* caption, std::vector<desk_settings::Choices::Choice> all) {
        const auto made = desk_settings::AddRow(panel, caption, First + Step * float(row));
        // Counted from the right, so that the last choice stands at 548 however many there are.
        // Three stand at 336, 442 and 548, each 100 wide with a gap of 6.
        for (size_t i = 0; i < all.size(); ++i)
            choices.Add(made, all[i], {548 - 106 * float(all.size() - 1 - i), 13, 100, 42}, 20);
    };
    const auto control = [](int mode) {
        return [mode] {
            Control::SetMode(mode);
            // Asks Enabled again after setting the mode, so the log tells what holds now and not
            // what was pressed.
            engine::LogInfo(std::string("V122.56.20 Control Pro = ") + (Control::Enabled() ? "ON" : "OFF"));
        };
    };
    add(3, "Control Pro",
        {{"OFF", [] { return !Control::Enabled(); }, control(Control::Precise)},
         {"ON", Control::Enabled, control(Control::Pro)}});
    std::vector<desk_settings::Choices::Choice> stops;
    for (const int times : {1, 2, 5})
        stops.push_back({"x" + std::to_string(times), [times] { return Pacing::Multiplier() == times; },
                         [times] { Pacing::SaveMultiplier(times); }});
    add(4, "Fast ball stop", std::move(stops));
    // Comes after all rows are added, so that each choice shows from the start whether it is the
    // one in force.
    choices.Refresh();
}

void DeskSettingsPage::ToggleGraphics()
{
    // The same reference tells whether the page is open, here and for the back key.
    if (graphics) return engine::Destroy(graphics);
    // Built on `page` and not on `frame`, so it does not grow with the panel. Its callback
    // refreshes the choices, since the quality row may have to show something else after a change
    // there.
    graphics =
        ui::Build(page, {"DESK GRAPHICS PAGE", ui::Empty{}, ui::Centre{GraphicsAside, 0, desk::Width, desk::Height}});
    graphics->Add<VRXDesktopGraphicsFpsPanelV1>([this] { choices.Refresh(); });
}

void DeskSettingsPage::Update()
{
    // Unscaled time, so the opening takes 0.18 s whatever the game's time scale is.
    const float t = engine::Clamp01((engine::Time::Unscaled() - openedAt) / OpenSeconds);
    frame->transform.SetLocalScale(engine::Lerp(FirstScale, 1, engine::EaseOutCubic(t)));
    if (!match.originalSourceGameUtilityPanel->IsSettingsOpen()) engine::Destroy(Ref<engine::Component>(this));
}

void DeskSettingsPage::OnDestroy()
{
    // The graphics page hangs below the screen and goes with it. The keys' functions hold `this`,
    // so the screen must not outlive the component.
    if (screen) engine::Destroy(screen);
}
