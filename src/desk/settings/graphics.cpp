/*
 * Builds a card with two groups of choices, picture quality and frame rate, and a status text that
 * is written anew on every update. Presses go straight to the visual settings, then to the
 * `changed` callback, so the panel that opened this one can redraw its own choices. Awake makes
 * the counter key and the status text before its first call of Update, which uses both.
 */
#include "desk/settings/graphics.h"

#include "desk/frame_rate.h"
#include "desk/home/places.h"
#include "device/visual_settings.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/display.h"
#include "kit/button.h"

using engine::Color;
using ui::TopLeft;
using Counter = VRXWindowsPerformanceV181;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr desk::Place Panel{426, 332, 730, 500};
constexpr Color Quiet = Color::Hex(0xa6bdd6);

} // namespace

void VRXDesktopGraphicsFpsPanelV1::Awake()
{
    // The page is the object this component sits on, so the cross removes the card and the
    // component together.
    const engine::Ref<engine::Object> page(&Owner());
    const auto panel = desk_settings::AddPanel(page, "DESKTOP GRAPHICS CARD", "GRAPHICS & FRAME RATE", 30, Panel,
                                               [page] { engine::Destroy(page); });
    const auto caption = [&](const char* words, float y) {
        ui::Build(panel, {words, ui::Label{words, 18, ui::Bold, Quiet, engine::Anchor::MiddleLeft},
                          TopLeft{19, y, Panel.w - 38, 28}});
    };
    // Wraps a setter so that `changed` runs after it and its listener already reads the new value.
    // The setter is captured by value because the key keeps it long after Awake has returned.
    const auto choose = [this](auto&& set) {
        return [this, set] {
            set();
            changed();
        };
    };
    caption("GRAPHICS QUALITY", 83);
    // Keys are 163 wide with gaps of 13. A fourth one starts at 19 + 528 = 547 and ends at 710,
    // within the panel's 730.
    for (int i = 0; i < int(Visuals::PresetNames.size()); ++i)
        choices.Add(panel,
                    {engine::ToUpper(Visuals::PresetNames[size_t(i)]), [i] { return Visuals::GetQualityPreset() == i; },
                     choose([i] { Visuals::SetQualityPreset(i); })},
                    {19 + 176 * float(i), 114, 163, 60}, 22);
    caption("FRAME RATE TARGET", 194);
    for (int i = 0; i < int(Visuals::DeskFpsChoices.size()); ++i) {
        const int fps = Visuals::DeskFpsChoices[size_t(i)];
        choices.Add(panel,
                    {fps == Visuals::AsDisplay ? "AUTO" : std::to_string(fps) + " FPS",
                     [fps] { return Visuals::GetTargetFps() == fps; }, choose([fps] { Visuals::SetTargetFps(fps); })},
                    {27 + 137 * float(i % 5), 234 + 58 * float(i / 5), 127, 48}, 20);
    }
    counter = kit::AddKey(panel, "SHOW FPS", "", {0, -127, 240, 42}, 20, [] { Counter::Show(!Counter::IsShown()); });
    status = ui::Build(panel, {"REAL SETTINGS STATUS", ui::Label{"", 18, ui::Bold, Quiet}.ShrinksTo(12),
                               TopLeft{20, 418, 690, 62}})
                 ->Get<ui::Text>();
    choices.Refresh();
    Update();
    engine::LogInfo("VRX_PC_GRAPHICS_MODAL_OPEN=YES");
}

void VRXDesktopGraphicsFpsPanelV1::Update()
{
    // Read back every time instead of being set by the key, so a change made elsewhere shows too.
    kit::SetCaption(*counter, Counter::IsShown() ? "SHOW FPS: ON" : "SHOW FPS: OFF");
    const int fps = Visuals::GetTargetFps();
    status->SetValue("QUALITY: " + engine::ToUpper(Visuals::PresetNames[size_t(Visuals::GetQualityPreset())]) +
                     "  |  DISPLAY: " + std::to_string(engine::DisplayRate()) +
                     " Hz\nLIMIT: " + (fps == Visuals::AsDisplay ? "AUTO" : std::to_string(fps)) +
                     "  |  MEASURED: " + Counter::Measured() + " FPS");
}
