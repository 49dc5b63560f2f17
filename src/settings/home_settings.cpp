#include "settings/home_settings.h"

#include "GameRebuild/hud/frame_rate.h"
#include "GameRebuild/input/control_mode.h"
#include "GameRebuild/match/shot_pacing.h"
#include "Localization/language_names.h"
#include "Localization/language_selector.h"
#include "app/sound_switches.h"
#include "settings/visual_settings.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Languages = VantrelGlobalLanguageSelectorV172;
using Mode = VRXMobileControlProV122565;
using Pacing = PoolShotPacingSettingsV202;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace {

std::string OnOrOff(const char* name, bool isOn) { return std::string(name) + (isOn ? "On" : "Off"); }

} // namespace

void VRXMobileTopSettingsV355089::Awake()
{
    const Ref<Object> popup(&Owner());
    dark::Board(popup, "PANEL SHADOW", {401, -8, 458, 692}, {0, 0, 0, 0.64f});
    panel = dark::Board(popup, "ORIGINAL IN GAME PANEL", {395, 0, 458, 692}, {0.18f, 0.18f, 0.18f}, true);
    dark::Board(panel, "PANEL INSET", {0, 0, 448, 682}, {0.125f, 0.125f, 0.125f});
    dark::AddCloseKey(panel, "CLOSE", {174.5f, 294, 73, 66}, 47, close);
    dark::AddKey(panel, "MOBILE GRAPHICS", "GRAPHICS", {-48, 294, 192, 45}, 20, [this] { OpenGraphicsSettingsV1(); });

    Add(panel, {"SOUND",
                {0, 204, 390, 64},
                32,
                [] { return OnOrOff("Sound: ", SoundSwitches::SoundIsOn()); },
                {},
                [] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); }});
    Add(panel, {"MUSIC",
                {0, 129, 390, 64},
                32,
                [] { return OnOrOff("Music: ", SoundSwitches::MusicIsOn()); },
                {},
                [] { SoundSwitches::SetMusic(!SoundSwitches::MusicIsOn()); }});
    Add(panel, {"FAST STOP", {0, 71, 390, 40}, 21, Pacing::Label, {}, Pacing::CycleMultiplier});
    AddControlModes();
    Add(panel, {"TAP AIM", {-100, -90, 190, 48}, 21, Mode::TapAimLabel, Mode::TapAimEnabled, Mode::ToggleTapAim});
    Add(panel, {"DRAG AIM", {100, -90, 190, 48}, 21, Mode::DragAimLabel, Mode::DragAimEnabled, Mode::ToggleDragAim});
    AddLanguageKey();

    const auto line = dark::Board(panel, "METRICS", {0, -203, 390, 38}, {0.18f, 0.18f, 0.18f});
    metrics = ui::Build(line, {"FPS AND PING", ui::Label{"", 20, ui::Bold}, ui::Fill{}})->Get<ui::Text>();
    ui::Build(panel, {"FRAME RATE TITLE",
                      ui::Label{"Frame rate (FPS) - saves when selected", 17, ui::Bold, {0.78f, 0.8f, 0.85f}},
                      ui::Centre{0, -232, 390, 27}});
    AddFrameRates(panel, -267, 130, {0, 0, 112, 39}, "");
    dark::AddKey(panel, "LOG OUT", "Log out", {0, -314, 390, 42}, 26, [this] { ConfirmLogout(); });
    Refresh();
}

dark::Key& VRXMobileTopSettingsV355089::Add(Ref<Object> parent, Row row)
{
    const auto key = dark::AddKey(parent, row.name, "", row.place, row.letters, [this, press = std::move(row.press)] {
        press();
        Refresh();
    });
    choices.push_back({key, std::move(row.text), std::move(row.isChosen)});
    return choices.back().key;
}

void VRXMobileTopSettingsV355089::AddControlModes()
{
    ui::Build(panel, {"SET CONTROLS", ui::Label{"Set controls", 22, ui::Bold, {0.67f, 0.67f, 0.67f}},
                      ui::Centre{0, 34, 390, 30}});
    const auto add = [&](const char* name, const char* caption, int mode, float x, float letters) {
        dark::AddCheck(Add(panel, {name,
                                   {x, -19, 130, 66},
                                   letters,
                                   [caption] { return caption; },
                                   [mode] { return Mode::Mode() == mode; },
                                   [mode] { Mode::SetMode(mode); }}));
    };
    add("PRO", "Pro", Mode::Pro, -130, 26);
    add("PLUS PRO", "+Pro", Mode::PlusPro, 0, 26);
    add("PRECISE", "Precise", Mode::Precise, 130, 23);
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
                     [fps] { Visuals::SetTargetFps(fps); }});
    }
}

void VRXMobileTopSettingsV355089::AddLanguageKey()
{
    const auto key = Add(panel, {"LANGUAGE",
                                 {0, -157.5f, 390, 45},
                                 20,
                                 [] {
                                     return std::string("Language: ") +
                                            LanguageNames[size_t(Languages::MobileCurrentIndexV355015())] + "  v";
                                 },
                                 {},
                                 [this] { OpenMatchLanguagePickerV90(); }});
    const auto object = ui::Build(&key.body->Owner(), {"MATCH SETTINGS FLAG", ui::Empty{}, ui::Centre{159, 0, 32, 32}});
    flag = object->Add<ui::RawImage>();
    flag->isTarget = false;
}

void VRXMobileTopSettingsV355089::Refresh()
{
    std::erase_if(choices, [](const Choice& choice) { return !choice.key.body; }); // of a closed popup
    for (const Choice& choice : choices) choice.key.Show(choice.text(), choice.isChosen && choice.isChosen());
    flag->texture = Languages::MobileLanguageFlagV355015(Languages::MobileCurrentIndexV355015());
    flag->SetEnabled(bool(flag->texture));
}

void VRXMobileTopSettingsV355089::Update()
{
    const std::string now = VRXV34MiniFpsPingHud::CurrentMetricsForSettingsV355015();
    metrics->SetValue(now);
    if (graphicsStatus)
        graphicsStatus->SetValue("Quality: " + std::string(Visuals::PresetNames[size_t(Visuals::GetQualityPreset())]) +
                                 "\nSelected FPS: " + std::to_string(Visuals::GetTargetFps()) + "\nMeasured " +
                                 now.substr(0, now.find("  |")));
}

void VRXMobileTopSettingsV355089::CloseSubPopup()
{
    if (subPopup) engine::Destroy(subPopup);
}
