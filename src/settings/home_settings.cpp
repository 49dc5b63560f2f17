#include "settings/home_settings.h"

#include "device/visual_settings.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "settings/frame_rate.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Visuals = PoolRuntimeVisualSettingsV1044;

void VRXMobileTopSettingsV355089::AddLastRows()
{
    constexpr float BesideTheCross = 100;
    const float pixel = kit::SheetPixel(*window);
    ui::Build(rows, {"MOBILE GRAPHICS",
                     kit::Button(
                         "GRAPHICS", [this] { OpenGraphicsSettingsV1(); }, kit::Style::Plain, 40 * pixel),
                     Cell(lines.cross, 0, 1, BesideTheCross)});
    ui::Build(
        rows,
        {{"FRAME RATE TITLE",
          ui::Label{"Frame rate (FPS) - saves when selected", 30 * pixel, ui::Bold, Color::Hex(0xc7ccd9)}.ShrinksTo(18),
          Cell({728, 40})},
         {"LOG OUT",
          kit::Button(
              "Log out", [this] { ConfirmLogout(); }, kit::Style::Dark, 42 * pixel),
          Cell({867, 74})}});
    AddFrameRates(rows, {779, 72}, "");
}

void VRXMobileTopSettingsV355089::AddFrameRates(Ref<Object> parent, const Line& line, const std::string& suffix)
{
    for (size_t i = 0; i < Visuals::FpsChoices.size(); ++i) {
        const int fps = Visuals::FpsChoices[i];
        const std::string number = std::to_string(fps);
        Add(parent, {"FPS " + number, Cell(line, int(i), int(Visuals::FpsChoices.size())), 38,
                     [caption = number + suffix] { return caption; }, [fps] { return Visuals::GetTargetFps() == fps; },
                     [fps] {
                         Visuals::SetTargetFps(fps);
                         engine::LogInfo({"VRX V35.50.89: FPS_CAP_SELECTED=", fps});
                     }});
    }
}

void VRXMobileTopSettingsV355089::Update()
{
    SettingsWindow::Update();
    const std::string now = VRXV34MiniFpsPingHud::CurrentMetricsForSettingsV355015();
    if (graphicsStatus)
        graphicsStatus->SetValue("Quality: " + std::string(Visuals::PresetNames[size_t(Visuals::GetQualityPreset())]) +
                                 "\nSelected FPS: " + std::to_string(Visuals::GetTargetFps()) + "\nMeasured " +
                                 now.substr(0, now.find("  |")));
}

void VRXMobileTopSettingsV355089::OpenGraphicsSettingsV1()
{
    if (subPopup) return;
    const auto board = OpenSubPopup("MOBILE GRAPHICS 1080 V1 SHIELD", "GRAPHICS & FPS", Place);
    StandAtTheRight(*board);
    const float pixel = kit::SheetPixel(*board);
    const auto words = [pixel](const char* text, float size, const Color& color = engine::White) {
        return ui::Label{text, size * pixel, ui::Bold, color}.ShrinksTo(18);
    };
    kit::Wear(*ui::Build(board, {"STATUS GROUND", ui::Box{}, Cell({584, 148})}), kit::looks::Board);
    const auto made = ui::Build(
        board, {{"QUALITY TITLE", words("GRAPHICS QUALITY", 34), Cell({120, 44})},
                {"FRAME TITLE", words("FRAME RATE TARGET", 34), Cell({396, 44})},
                {"GRAPHICS NOTE",
                 words("FPS is a target, not a guarantee. Graphics change immediately.", 30, Color::Hex(0xc7ccd9)),
                 Cell({750, 90})},
                {"GRAPHICS STATUS", words("", 34), Cell({590, 136})}});
    graphicsStatus = made.back()->Get<ui::Text>();
    for (int preset = 0; preset < int(Visuals::PresetNames.size()); ++preset)
        Add(board, {"QUALITY " + std::to_string(preset), Cell({preset < 2 ? 172.0f : 276.0f, 88}, preset % 2, 2), 36,
                    [preset] { return engine::ToUpper(Visuals::PresetNames[size_t(preset)]); },
                    [preset] { return Visuals::GetQualityPreset() == preset; },
                    [preset] { Visuals::SetQualityPreset(preset); }});
    AddFrameRates(board, {448, 88}, " FPS");
    ui::Build(board, {"GRAPHICS BACK",
                      kit::Button(
                          "BACK TO SETTINGS", [this] { CloseSubPopup(); }, kit::Style::Plain, 38 * pixel),
                      Cell({858, 82})});
    Refresh();
}

void VRXMobileTopSettingsV355089::ConfirmLogout()
{
    if (subPopup) return;
    const auto board = OpenSubPopup("LOGOUT CONFIRM SHIELD", "LOG OUT OF YOUR ACCOUNT?", {0, 0, 680, 290});
    ui::Build(
        board,
        {{"CONFIRM NOTE", ui::Label{"You will return to the login screen.", 22, ui::Bold}, ui::Centre{0, 16, 590, 60}},
         {"CANCEL", kit::Button("CANCEL", [this] { CloseSubPopup(); }), ui::Centre{-150, -81, 240, 62}},
         {"CONFIRM LOGOUT", kit::Button("LOG OUT", signOut, kit::Style::Danger), ui::Centre{150, -81, 240, 62}}});
}
