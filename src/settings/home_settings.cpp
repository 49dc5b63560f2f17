#include "settings/home_settings.h"

#include "device/visual_settings.h"
#include "engine/data/log_parts.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "settings/frame_rate.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Visuals = PoolRuntimeVisualSettingsV1044;

void VRXMobileTopSettingsV355089::AddLastRows()
{
    kit::AddKey(window, "MOBILE GRAPHICS", "GRAPHICS", {-48, 314, 192, 42}, 20, [this] { OpenGraphicsSettingsV1(); });
    ui::Build(rows, {"FRAME RATE TITLE",
                     ui::Label{"Frame rate (FPS) - saves when selected", 17, ui::Bold, {0.78f, 0.8f, 0.85f}},
                     ui::Centre{0, -232, 390, 27}});
    AddFrameRates(rows, -267, 130, {0, 0, 112, 39}, "");
    kit::AddKey(rows, "LOG OUT", "Log out", {0, -314, 390, 42}, 26, [this] { ConfirmLogout(); });
}

void VRXMobileTopSettingsV355089::AddFrameRates(Ref<Object> parent, float y, float apart, const ui::Centre& size,
                                                const std::string& suffix)
{
    for (size_t i = 0; i < Visuals::FpsChoices.size(); ++i) {
        const int fps = Visuals::FpsChoices[i];
        const std::string number = std::to_string(fps);
        Add(parent, {"FPS " + number,
                     {(float(i) - 1) * apart, y, size.w, size.h},
                     suffix.empty() ? 21.0f : 18.0f,
                     [caption = number + suffix] { return caption; },
                     [fps] { return Visuals::GetTargetFps() == fps; },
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
    const auto board = OpenSubPopup("MOBILE GRAPHICS 1080 V1 SHIELD", "GRAPHICS & FPS", place);
    const auto made =
        ui::Build(board, {{"QUALITY TITLE", ui::Label{"GRAPHICS QUALITY", 18, ui::Bold}, ui::Centre{0, 224, 395, 35}},
                          {"FRAME TITLE", ui::Label{"FRAME RATE TARGET", 18, ui::Bold}, ui::Centre{0, 26, 395, 35}},
                          {"GRAPHICS NOTE",
                           ui::Label{"FPS is a target, not a guarantee. Graphics change immediately.", 16, ui::Bold,
                                     Color(0.78f, 0.82f, 0.9f)},
                           ui::Centre{0, -216, 405, 52}},
                          {"GRAPHICS STATUS", ui::Label{"", 18, ui::Bold}, ui::Centre{0, -140, 401, 83}}});
    graphicsStatus = made.back()->Get<ui::Text>();
    for (int preset = 0; preset < int(Visuals::PresetNames.size()); ++preset)
        Add(board, {"QUALITY " + std::to_string(preset),
                    {preset % 2 ? 101.0f : -101.0f, preset < 2 ? 156.0f : 84.0f, 185, 61},
                    20,
                    [preset] { return engine::ToUpper(Visuals::PresetNames[size_t(preset)]); },
                    [preset] { return Visuals::GetQualityPreset() == preset; },
                    [preset] { Visuals::SetQualityPreset(preset); }});
    AddFrameRates(board, -39, 131, {0, 0, 118, 55}, " FPS");
    kit::AddKey(board, "GRAPHICS BACK", "BACK TO SETTINGS", {0, -291, 360, 52}, 22, [this] { CloseSubPopup(); });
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
