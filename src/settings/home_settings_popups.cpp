#include "settings/home_settings.h"

#include "Localization/language_names.h"
#include "Localization/language_selector.h"
#include "engine/data/text.h"
#include "settings/visual_settings.h"

using engine::Color;
using Languages = VantrelGlobalLanguageSelectorV172;
using Visuals = PoolRuntimeVisualSettingsV1044;

void VRXMobileTopSettingsV355089::OpenGraphicsSettingsV1()
{
    if (subPopup) return;
    subPopup = dark::Shield(&Owner(), "MOBILE GRAPHICS 1080 V1 SHIELD", {0, 0, 0, 0.91f});
    dark::Board(subPopup, "GRAPHICS SHADOW", {401, -8, 458, 692}, {0, 0, 0, 0.72f});
    const auto board = dark::Board(subPopup, "GRAPHICS PANEL", {395, 0, 458, 692}, {0.14f, 0.18f, 0.24f}, true);
    dark::AddCloseKey(board, "GRAPHICS CLOSE", {176, 295, 62, 60}, 35, [this] { CloseSubPopup(); });
    const auto made = ui::Build(
        board, {{"GRAPHICS HEADING", ui::Label{"GRAPHICS & FPS", 29, ui::Bold}, ui::Centre{-25, 288, 320, 50}},
                {"QUALITY TITLE", ui::Label{"GRAPHICS QUALITY", 18, ui::Bold}, ui::Centre{0, 224, 395, 35}},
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
    dark::AddKey(board, "GRAPHICS BACK", "BACK TO SETTINGS", {0, -291, 360, 52}, 22, [this] { CloseSubPopup(); });
    Refresh();
}

void VRXMobileTopSettingsV355089::OpenMatchLanguagePickerV90()
{
    if (subPopup) return;
    subPopup = dark::Shield(&Owner(), "MATCH SETTINGS LANGUAGE PICKER", {0.015f, 0.015f, 0.015f, 0.83f});
    dark::Board(subPopup, "LANGUAGE PICKER SHADOW", {6, -7, 760, 523}, {0, 0, 0, 0.83f});
    const auto board = dark::Board(subPopup, "LANGUAGE PICKER PANEL", {0, 0, 760, 523}, {0.13f, 0.13f, 0.13f}, true);
    ui::Build(board, {"LANGUAGE PICKER TITLE",
                      ui::Label{"SELECT LANGUAGE", 27, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
                      ui::Centre{-65, 220, 540, 50}});
    dark::AddCloseKey(board, "LANGUAGE PICKER CLOSE", {327, 217, 45, 43}, 28, [this] { CloseSubPopup(); });

    constexpr float Apart = 244.67f, Width = 234.67f, Height = 80.8f, Top = 151.1f, Down = 88.8f;
    constexpr Color Current{0.21f, 0.40f, 0.28f}, Other{0.24f, 0.24f, 0.24f};
    for (int i = 0; i < Languages::MobileLanguageCountV355015(); ++i) {
        const auto cell = dark::Board(board, "LANGUAGE " + std::to_string(i),
                                      {float(i % 3 - 1) * Apart, Top - Down * float(i / 3), Width, Height},
                                      i == Languages::MobileCurrentIndexV355015() ? Current : Other, true);
        if (const auto picture = Languages::MobileLanguageFlagV355015(i)) {
            const auto flagObject = ui::Build(cell, {"LANGUAGE FLAG", ui::Empty{}, ui::Centre{-89.33f, 0, 38, 38}});
            flagObject->Add<ui::RawImage>()->texture = picture;
        }
        ui::Build(cell, {"LANGUAGE NAME",
                         ui::Label{LanguageNames[size_t(i)], 17, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
                         ui::Centre{27, 0, 169.67f, Height}});
        cell->Add<ui::Button>()->OnClick([this, i] {
            Languages::SetMobileLanguageByIndexV355015(i);
            CloseSubPopup();
            Refresh();
        });
    }
}

void VRXMobileTopSettingsV355089::ConfirmLogout()
{
    if (subPopup) return;
    subPopup = dark::Shield(&Owner(), "LOGOUT CONFIRM SHIELD", {0, 0, 0, 0.89f});
    const auto board = dark::Board(subPopup, "CONFIRM PANEL", {0, 0, 680, 290}, Color::Hex(0x17263d), true);
    ui::Build(board,
              {{"CONFIRM TITLE", ui::Label{"LOG OUT OF YOUR ACCOUNT?", 29, ui::Bold}, ui::Centre{0, 68, 590, 72}},
               {"CONFIRM NOTE", ui::Label{"You will return to the login screen.", 19, ui::Bold, Color::Hex(0xc1cce0)},
                ui::Centre{0, 12, 550, 45}}});
    const auto add = [&](const char* name, const char* caption, float x, Color color, std::function<void()> press) {
        const auto button = dark::Board(board, name, {x, -81, 220, 53}, color, true);
        ui::Build(button, {"LABEL", ui::Label{caption, 19, ui::Bold}, ui::Fill{}});
        button->Add<ui::Button>()->OnClick(std::move(press));
    };
    add("CANCEL", "CANCEL", -150, Color::Hex(0x294a74), [this] { CloseSubPopup(); });
    add("CONFIRM LOGOUT", "LOG OUT", 150, Color::Hex(0x9d3138), signOut);
}
