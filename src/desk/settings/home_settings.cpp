#include "desk/settings/home_settings.h"

#include "app/home_bootstrap.h"
#include "app/sound_switches.h"
#include "desk/home/places.h"
#include "desk/settings/graphics.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "kit/window.h"
#include "settings/visual_settings.h"

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr int OverTheHome = 32080;
constexpr desk::Place Panel{1180, 332, 720, 650};
constexpr Color Green = Color::Hex(0x5cb822), On = Color::Hex(0x7fe04a), Off{0.95f, 0.3f, 0.26f};

const kit::Look Blue{10,
                     {{0, Color::Hex(0x86bffc)}, {0.5f, Color::Hex(0x3a85dd)}, {1, Color::Hex(0x1c55b4)}},
                     Color::Hex(0x0d2a5c),
                     1.5f};
const kit::Look Red{10,
                    {{0, Color::Hex(0xff9d78)}, {0.5f, Color::Hex(0xee4a26)}, {1, Color::Hex(0xb41d0a)}},
                    Color::Hex(0x4a0c04),
                    1.5f};

struct Sounding {
    const char *caption, *icon;
    bool (*isOn)();
    void (*set)(bool);
    float (*volume)();
    void (*setVolume)(float);
};
constexpr Sounding Both[] = {{"Music", "DeskHome/Music", SoundSwitches::MusicIsOn, SoundSwitches::SetMusic,
                              SoundSwitches::MusicVolume, SoundSwitches::SetMusicVolume},
                             {"Sounds", "DeskHome/Sounds", SoundSwitches::SoundIsOn, SoundSwitches::SetSound,
                              SoundSwitches::SoundVolume, SoundSwitches::SetSoundVolume}};

} // namespace

Ref<Object> DeskHomeSettings::Open(PoolAppBootstrap& app)
{
    const auto screen = kit::NewScreen("DESK SETTINGS WINDOW", OverTheHome, {desk::Narrowest, desk::Height});
    screen->Add<DeskHomeSettings>(app);
    return screen;
}

void DeskHomeSettings::Awake()
{
    engine::Input::OpenScreen(this);
    const Ref<Object> screen(&Owner());
    kit::Shield(screen, "SETTINGS SHIELD", engine::Black.WithAlpha(0.5f));
    stage = ui::Build(screen, {"SETTINGS STAGE", ui::Empty{},
                               ui::Exactly{{1, 0}, {1, 0}, {1, 0}, {0, 0}, {desk::Width, desk::Height}}});
    // The gear shines through, and closes what it has opened.
    const auto gear = ui::Build(
        stage, {"DESK SETTINGS GEAR", ui::Press{"VRXMobileHomeNavV355078/SettingsCircleGear", "", [this] { Close(); }},
                ui::Centre(desk::Settings)});
    gear->Get<ui::Image>()->type = ui::Image::Type::Simple;
    constexpr float Ring = 62;
    kit::Dress(*ui::Build(gear, {"RING", ui::Box{}, ui::Centre{0, 0, Ring, Ring}}),
               {Ring / 2, {{0, engine::Clear}}, Color::Hex(0xffd76a), 3});

    panel = desk_settings::AddPanel(stage, "DESK SETTINGS PANEL", "Settings", 34, Panel, [this] { Close(); });
    BuildVolumes();
    BuildPicture();
    const auto button = [this](const char* name, const char* caption, const kit::Look& look, const TopLeft& place,
                               float letters, std::function<void()> press) {
        const auto key = kit::AddKey(panel, name, caption, {0, 0, place.w, place.h}, letters, std::move(press));
        kit::Dress(*key, look);
        ui::Put(*key, place);
    };
    button("DESK GRAPHICS", "GRAPHICS / FPS", Blue, {195, 430, 330, 56}, 26, [this] { OpenGraphics(); });
    button("LOG OUT", "Log out", Red, {200, 540, 320, 68}, 31, [this] { app.SignOut(); });
    ui::Appear(*screen);
}

void DeskHomeSettings::BuildVolumes()
{
    for (size_t i = 0; i < volumes.size(); ++i) {
        const Sounding& what = Both[i];
        const auto row = desk_settings::AddRow(panel, what.caption, 92 + 80 * float(i));
        ui::Put(*row->Find("CAPTION"), TopLeft{20, 12, 130, 44}); // the slider is near
        const auto button = row->Add<ui::Button>();
        button->transition = ui::Button::Transition::None;
        button->OnClick([this, &what] {
            what.set(!what.isOn());
            ShowVolumes();
        });
        kit::AddClickSound(*row);
        const auto made = ui::Build(
            row, {{"SLIDER", ui::Empty{}, TopLeft{160, 14, 270, 40}},
                  {"PERCENT", ui::Label{"", 21, ui::Bold, Color::Hex(0xb4d1fb), Anchor::MiddleRight},
                   TopLeft{440, 18, 64, 32}},
                  {"STATE", ui::Label{"", 27, ui::Bold, On, Anchor::MiddleRight, {}, 14}, TopLeft{506, 16, 64, 36}},
                  {"ICON", ui::Picture{what.icon, {}, true}, TopLeft{588, 13, 42, 42}}});
        volumes[i] = {made[0]->Add<DeskSlider>(
                          [this, &what](float share) {
                              what.setVolume(share);
                              ShowVolumes();
                          },
                          Green),
                      made[1]->Get<ui::Text>(), made[2]->Get<ui::Text>(), made[3]->Get<ui::Image>()};
    }
    ShowVolumes();
}

void DeskHomeSettings::ShowVolumes()
{
    for (size_t i = 0; i < volumes.size(); ++i) {
        const bool on = Both[i].isOn();
        volumes[i].slider->Show(Both[i].volume());
        volumes[i].percent->SetValue(std::to_string(engine::RoundToEven(Both[i].volume() * 100)) + "%");
        volumes[i].state->SetValue(on ? "ON" : "OFF");
        volumes[i].state->color = on ? On : Off;
        volumes[i].icon->color = on ? engine::White : Color(1, 1, 1, 0.35f);
    }
}

void DeskHomeSettings::BuildPicture()
{
    const auto rates = desk_settings::AddRow(panel, "FPS", 252);
    for (size_t i = 0; i < Visuals::FpsChoices.size(); ++i)
        choices.Add(rates,
                    {std::to_string(Visuals::FpsChoices[i]),
                     [fps = Visuals::FpsChoices[i]] { return Visuals::GetTargetFps() == fps; },
                     [fps = Visuals::FpsChoices[i]] { Visuals::SetTargetFps(fps); }},
                    {336 + 106 * float(i), 13, 100, 42}, 20);
    const auto quality = desk_settings::AddRow(panel, "Rendering Quality", 332);
    for (int i = 0; i < int(Visuals::PresetNames.size()); ++i)
        choices.Add(quality,
                    {engine::ToUpper(Visuals::PresetNames[size_t(i)]), [i] { return Visuals::GetQualityPreset() == i; },
                     [i] { Visuals::SetQualityPreset(i); }},
                    {230 + 106 * float(i), 13, 100, 42}, 20);
    choices.Refresh();
}

void DeskHomeSettings::OpenGraphics()
{
    if (graphics) return engine::Destroy(graphics);
    graphics = ui::Build(stage, {"DESK GRAPHICS PAGE", ui::Empty{}, ui::Fill{}});
    graphics->Add<VRXDesktopGraphicsFpsPanelV1>([this] { choices.Refresh(); });
}

void DeskHomeSettings::Close() { ui::Vanish(&Owner()); }

void DeskHomeSettings::Update()
{
    if (!engine::Input::TakeBack(this)) return;
    graphics ? engine::Destroy(graphics) : Close();
}

void DeskHomeSettings::OnDestroy() { engine::Input::CloseScreen(this); }
