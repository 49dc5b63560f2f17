#include "settings/settings_window.h"

#include "device/control_mode.h"
#include "device/shot_pacing.h"
#include "device/sound_switches.h"
#include "engine/data/log_parts.h"
#include "kit/button.h"
#include "kit/window.h"
#include "languages/language_names.h"
#include "languages/language_selector.h"
#include "settings/frame_rate.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using Languages = VantrelGlobalLanguageSelectorV172;
using Mode = VRXMobileControlProV122565;
using Pacing = PoolShotPacingSettingsV202;

namespace {

std::string OnOrOff(const char* name, bool isOn) { return std::string(name) + (isOn ? "On" : "Off"); }

} // namespace

void SettingsWindow::Awake()
{
    place = {Pose().LocalRect().w / 2 - 245, 0, 458, 692}; // at the right edge
    window = kit::BuildWindow(&Owner(),
                              {.name = "ORIGINAL IN GAME PANEL", .place = place, .close = close, .darkness = 0.5f});
    rows = ui::Build(window, {"ROWS", ui::Empty{}, ui::Centre{0, 18, 458, 692}});

    Add(rows, {"SOUND",
               {0, 204, 390, 64},
               32,
               [] { return OnOrOff("Sound: ", SoundSwitches::SoundIsOn()); },
               {},
               [] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); }});
    Add(rows, {"MUSIC",
               {0, 129, 390, 64},
               32,
               [] { return OnOrOff("Music: ", SoundSwitches::MusicIsOn()); },
               {},
               [] { SoundSwitches::SetMusic(!SoundSwitches::MusicIsOn()); }});
    Add(rows, {"FAST STOP", {0, 71, 390, 40}, 21, Pacing::Label, {}, Pacing::CycleMultiplier});
    AddControlModes();
    Add(rows, {"TAP AIM", {-100, -90, 190, 48}, 21, Mode::TapAimLabel, Mode::TapAimEnabled, Mode::ToggleTapAim});
    Add(rows, {"DRAG AIM", {100, -90, 190, 48}, 21, Mode::DragAimLabel, Mode::DragAimEnabled, Mode::ToggleDragAim});
    AddLanguageKey();

    const auto line = kit::Board(rows, "METRICS", {0, -203, 390, 38}, Color::Hex(0x0a1330));
    metrics = ui::Build(line, {"FPS AND PING", ui::Label{"", 20, ui::Bold}, ui::Fill{}})->Get<ui::Text>();
    AddLastRows();
    Refresh();
    Update();
}

Ref<Object> SettingsWindow::Add(Ref<Object> parent, Row row)
{
    const auto key = kit::AddKey(parent, row.name, "", row.place, row.letters, [this, press = std::move(row.press)] {
        press();
        Refresh();
    });
    choices.push_back({key, std::move(row.text), std::move(row.isChosen)});
    return key;
}

void SettingsWindow::AddControlModes()
{
    ui::Build(rows, {"SET CONTROLS", ui::Label{"Set controls", 22, ui::Bold, {0.67f, 0.67f, 0.67f}},
                     ui::Centre{0, 34, 390, 30}});
    kit::Board(rows, "CONTROL MODES", {0, -19, 400, 72}, {0.3f, 0.3f, 0.3f});
    const auto add = [&](const char* name, const char* told, const char* caption, int mode, float x, float letters) {
        Add(rows, {name,
                   {x, -19, 126, 62},
                   letters,
                   [caption] { return caption; },
                   [mode] { return Mode::Mode() == mode; },
                   [mode, told] {
                       Mode::SetMode(mode);
                       engine::LogInfo({"VRX V35.50.89: HOME_CONTROL_SELECTED=", told});
                   }});
    };
    add("PRO", "PRO", "Pro", Mode::Pro, -130, 26);
    add("PLUS PRO", "PLUS_PRO", "+Pro", Mode::PlusPro, 0, 26);
    add("PRECISE", "PRECISE", "Precise", Mode::Precise, 130, 23);
}

void SettingsWindow::AddLanguageKey()
{
    const auto key = Add(rows, {"LANGUAGE",
                                {0, -157.5f, 390, 45},
                                20,
                                [] {
                                    return std::string("Language: ") +
                                           LanguageNames[size_t(Languages::MobileCurrentIndexV355015())] + "  ▼";
                                },
                                {},
                                [this] { OpenMatchLanguagePickerV90(); }});
    const auto object = ui::Build(key, {"MATCH SETTINGS FLAG", ui::Empty{}, ui::Centre{159, 0, 32, 32}});
    flag = object->Add<ui::RawImage>();
    flag->isTarget = false;
}

void SettingsWindow::Refresh()
{
    std::erase_if(choices, [](const Choice& choice) { return !choice.key; }); // of a closed popup
    for (const Choice& choice : choices) {
        kit::SetCaption(*choice.key, choice.text());
        kit::SetChosen(*choice.key, choice.isChosen && choice.isChosen());
    }
    flag->texture = Languages::MobileLanguageFlagV355015(Languages::MobileCurrentIndexV355015());
    flag->SetEnabled(bool(flag->texture));
}

void SettingsWindow::Update() { metrics->SetValue(VRXV34MiniFpsPingHud::CurrentMetricsForSettingsV355015()); }

Ref<Object> SettingsWindow::OpenSubPopup(const char* name, const char* title, const ui::Centre& place)
{
    subPopup = ui::Build(&Owner(), {name, ui::Empty{}, ui::Fill{}});
    return kit::BuildWindow(subPopup, {.title = title, .place = place, .darkness = 0.75f});
}

void SettingsWindow::CloseSubPopup() { ui::Vanish(subPopup); }

void SettingsWindow::OpenMatchLanguagePickerV90()
{
    if (subPopup) return;
    const auto board = OpenSubPopup("MATCH SETTINGS LANGUAGE PICKER", "SELECT LANGUAGE", {0, 0, 760, 523});

    constexpr float Apart = 244.67f, Width = 234.67f, Height = 80.8f, Top = 151.1f, Down = 88.8f;
    const float side = Languages::CurrentLanguageIsRtl() ? -1 : 1; // the flag stands where reading begins
    constexpr Color Current = Color::Hex(0x1f7a33), Other = Color::Hex(0x24427f);
    for (int i = 0; i < Languages::MobileLanguageCountV355015(); ++i) {
        const auto cell = kit::Board(board, "LANGUAGE " + std::to_string(i),
                                     {float(i % 3 - 1) * Apart, Top - Down * float(i / 3), Width, Height},
                                     i == Languages::MobileCurrentIndexV355015() ? Current : Other, true);
        if (const auto picture = Languages::MobileLanguageFlagV355015(i)) {
            const auto flagObject =
                ui::Build(cell, {"LANGUAGE FLAG", ui::Empty{}, ui::Centre{side * -89.33f, 0, 38, 38}});
            flagObject->Add<ui::RawImage>()->texture = picture;
        }
        ui::Build(cell, {"LANGUAGE NAME",
                         ui::Label{LanguageNames[size_t(i)], 17, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
                         ui::Centre{side * 27, 0, 169.67f, Height}});
        cell->Add<ui::Button>()->OnClick([this, i] {
            Languages::SetMobileLanguageByIndexV355015(i);
            CloseSubPopup();
            Refresh();
        });
        kit::AddClickSound(*cell);
    }
}
