#include "settings/settings_window.h"

#include "device/control_mode.h"
#include "device/shot_pacing.h"
#include "device/sound_switches.h"
#include "engine/data/log.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "kit/sheet.h"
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

constexpr float Side = 34, RowWidth = 576, Gap = 16; // pixels of the sheet

float Height(const Object& key) { return key.transform.AnchoredPosition().y; }
std::string OnOrOff(const char* name, bool isOn) { return std::string(name) + (isOn ? "On" : "Off"); }

} // namespace

void SettingsWindow::Awake()
{
    window = kit::BuildWindow(
        &Owner(),
        {.name = "ORIGINAL IN GAME PANEL", .place = Place, .close = close, .hasCross = false, .darkness = 0.5f});
    StandAtTheRight(*window);
    rows = ui::Build(window, {"ROWS", ui::Empty{}, ui::Fill{}});
    const float cross = lines.cross.height;
    const kit::Sheet at{kit::SheetPixel(*window)};
    ui::Build(rows, {"CLOSE", kit::Cross(close), at(Side + RowWidth - cross, lines.cross.y, cross, cross)});

    const float less = lines.switches.y == lines.cross.y ? cross + Gap : 0; // they may share the cross's line
    Add(rows, {"SOUND",
               Cell(lines.switches, 0, 2, less),
               42,
               [] { return OnOrOff("Sound: ", SoundSwitches::SoundIsOn()); },
               {},
               [] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); }});
    Add(rows, {"MUSIC",
               Cell(lines.switches, 1, 2, less),
               40,
               [] { return OnOrOff("Music: ", SoundSwitches::MusicIsOn()); },
               {},
               [] { SoundSwitches::SetMusic(!SoundSwitches::MusicIsOn()); }});
    Add(rows, {"FAST STOP", Cell(lines.fastStop), 36, Pacing::Label, Pacing::Enabled, Pacing::CycleMultiplier});
    AddControlModes();
    Add(rows, {"TAP AIM", Cell(lines.aims, 0, 2), 36, Mode::TapAimLabel, Mode::TapAimEnabled, Mode::ToggleTapAim});
    Add(rows, {"DRAG AIM", Cell(lines.aims, 1, 2), 36, Mode::DragAimLabel, Mode::DragAimEnabled, Mode::ToggleDragAim});
    AddLanguageKey();

    const auto line = ui::Build(rows, {"METRICS", ui::Box{}, Cell(lines.metrics)});
    kit::Wear(*line, kit::looks::Board);
    metrics = ui::Build(line, {"FPS AND PING", ui::Label{"", 32 * at.pixel, ui::Bold}, ui::Fill{}})->Get<ui::Text>();
    AddLastRows();
    Refresh();
    Update();
}

ui::TopLeft SettingsWindow::Cell(const Line& line, int column, int columns, float less) const
{
    const float width = (RowWidth - less - Gap * float(columns - 1)) / float(columns);
    return kit::Sheet{kit::SheetPixel(*window)}(Side + (width + Gap) * float(column), line.y, width, line.height);
}

Ref<Object> SettingsWindow::Add(Ref<Object> parent, Row row)
{
    const float letters = row.letters * kit::SheetPixel(*parent);
    const auto press = [this, press = std::move(row.press)] {
        press();
        Refresh();
    };
    const auto key = ui::Build(parent, {row.name, kit::Button("", press, kit::Style::Plain, letters), row.place});
    choices.push_back({key, std::move(row.text), std::move(row.isChosen)});
    return key;
}

void SettingsWindow::AddControlModes()
{
    constexpr float Inset = 8, Apart = 191, Width = 179;
    const kit::Sheet at{kit::SheetPixel(*window)};
    ui::Build(rows, {"SET CONTROLS", ui::Label{"Set controls", 32 * at.pixel, ui::Bold, Color::Hex(0xababab)},
                     Cell(lines.setControls)});
    kit::Wear(*ui::Build(rows, {"CONTROL MODES", ui::Box{}, Cell(lines.modes)}), kit::looks::Board);
    float x = Side + Inset;
    const auto add = [&](const char* name, const char* told, const char* caption, int mode) {
        Add(rows, {name, at(x, lines.modes.y + Inset, Width, lines.modes.height - 2 * Inset), 40,
                   [caption] { return caption; }, [mode] { return Mode::Mode() == mode; },
                   [mode, told] {
                       Mode::SetMode(mode);
                       engine::LogInfo({"VRX V35.50.89: HOME_CONTROL_SELECTED=", told});
                   }});
        x += Apart;
    };
    add("PRO", "PRO", "Pro", Mode::Pro);
    add("PLUS PRO", "PLUS_PRO", "+Pro", Mode::PlusPro);
    add("PRECISE", "PRECISE", "Precise", Mode::Precise);
}

void SettingsWindow::AddLanguageKey()
{
    const auto key = Add(rows, {"LANGUAGE",
                                Cell(lines.language),
                                36,
                                [] {
                                    return std::string("Language: ") +
                                           LanguageNames[size_t(Languages::MobileCurrentIndexV355015())] + "  ▼";
                                },
                                {},
                                [this] { OpenMatchLanguagePickerV90(); }});
    constexpr float Margin = 11;
    const float size = lines.language.height - 2 * Margin;
    const auto object =
        ui::Build(key, {"MATCH SETTINGS FLAG", ui::Empty{},
                        kit::Sheet{kit::SheetPixel(*key)}(RowWidth - Margin - size, Margin, size, size)});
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
    for (const Choice& choice : choices) {
        std::vector<Ref<Object>> row;
        for (const Choice& other : choices)
            if (other.key->Parent() == choice.key->Parent() && Height(*other.key) == Height(*choice.key))
                row.push_back(other.key);
        kit::MatchCaptions(row);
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

// Also when the phone is unfolded meanwhile.
void SettingsWindow::StandAtTheRight(Object& panel)
{
    constexpr float FromEdge = 245;
    ui::Put(panel, ui::Exactly{{1, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {-FromEdge, 0}, {Place.w, Place.h}});
}

void SettingsWindow::CloseSubPopup() { ui::Vanish(subPopup); }

void SettingsWindow::OpenMatchLanguagePickerV90()
{
    if (subPopup) return;
    const auto board = OpenSubPopup("MATCH SETTINGS LANGUAGE PICKER", "SELECT LANGUAGE", {0, 0, 760, 523});

    constexpr float Apart = 244.67f, Width = 234.67f, Height = 80.8f, Top = 151.1f, Down = 88.8f;
    const float side = Languages::CurrentLanguageIsRtl() ? -1 : 1; // the flag stands where reading begins
    for (int i = 0; i < Languages::MobileLanguageCountV355015(); ++i) {
        const auto choose = [this, i] {
            Languages::SetMobileLanguageByIndexV355015(i);
            CloseSubPopup();
            Refresh();
        };
        const auto cell =
            ui::Build(board, {"LANGUAGE " + std::to_string(i), kit::Button("", choose),
                              ui::Centre{float(i % 3 - 1) * Apart, Top - Down * float(i / 3), Width, Height}});
        kit::SetChosen(*cell, i == Languages::MobileCurrentIndexV355015());
        if (const auto picture = Languages::MobileLanguageFlagV355015(i)) {
            const auto flagObject =
                ui::Build(cell, {"LANGUAGE FLAG", ui::Empty{}, ui::Centre{side * -89.33f, 0, 38, 38}});
            flagObject->Add<ui::RawImage>()->texture = picture;
        }
        ui::Build(
            cell,
            {"LANGUAGE NAME",
             ui::Label{LanguageNames[size_t(i)], 22, ui::Bold, engine::White, engine::Anchor::MiddleLeft}.ShrinksTo(19),
             ui::Centre{side * 27, 0, 169.67f, Height}});
    }
}
