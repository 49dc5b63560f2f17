#include "desk/settings/home_settings.h"

#include "desk/home/places.h"
#include "desk/settings/graphics.h"
#include "device/doors.h"
#include "device/visual_settings.h"
#include "engine/ui/appear.h"
#include "home/home_bootstrap.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "kit/window.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr desk::Place Panel{1180, 332, 720, 650};

const kit::Look Blue{10,
                     {{0, Color::Hex(0x86bffc)}, {0.5f, Color::Hex(0x3a85dd)}, {1, Color::Hex(0x1c55b4)}},
                     Color::Hex(0x0d2a5c),
                     1.5f};

} // namespace

Ref<Object> DeskHomeSettings::Open(PoolAppBootstrap& app)
{
    const auto screen =
        kit::NewScreen("DESK SETTINGS WINDOW", kit::layer::DeskHomeSettings, {desk::Narrowest, desk::Height});
    screen->Add<DeskHomeSettings>(app);
    return screen;
}

void DeskHomeSettings::Awake()
{
    const Ref<Object> screen(&Owner());
    kit::OnBack(*screen, [this] { graphics ? engine::Destroy(graphics) : Close(); });
    const auto shield = kit::Shield(screen, "SETTINGS SHIELD", engine::Black.WithAlpha(0.5f));
    stage = ui::Build(screen, {"SETTINGS STAGE", ui::Empty{},
                               ui::Exactly{{1, 0}, {1, 0}, {1, 0}, {0, 0}, {desk::Width, desk::Height}}});
    if (!IsPhone()) AddGear();
    panel = desk_settings::AddPanel(stage, "DESK SETTINGS PANEL", "Settings", 34, Panel, [this] { Close(); });
    if (!IsPhone()) desk_settings::AddTail(panel);
    volumes.AddTo(panel, 92);
    BuildPicture();
    const auto button = [this](const char* name, const char* caption, const kit::Look& look, const TopLeft& place,
                               float letters, std::function<void()> press) {
        const auto key = kit::AddKey(panel, name, caption, {0, 0, place.w, place.h}, letters, std::move(press));
        kit::Dress(*key, look);
        ui::Put(*key, place);
    };
    button("DESK GRAPHICS", "GRAPHICS / FPS", Blue, {195, 430, 330, 56}, 26, [this] { OpenGraphics(); });
    button("LOG OUT", "Log out", desk_settings::Red, {200, 540, 320, 68}, 31, [this] { app.SignOut(); });
    ui::Appear(*shield, *stage);
}

// The home's gear shines through the dark, and closes what it has opened.
void DeskHomeSettings::AddGear()
{
    const auto gear = ui::Build(
        stage, {"DESK SETTINGS GEAR", ui::Press{"VRXMobileHomeNavV355078/SettingsCircleGear", "", [this] { Close(); }},
                ui::Centre(desk::Settings)});
    gear->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*gear);
    constexpr float Ring = 62;
    kit::Dress(*ui::Build(gear, {"RING", ui::Box{}, ui::Centre{0, 0, Ring, Ring}}),
               {Ring / 2, {{0, engine::Clear}}, Color::Hex(0xffd76a), 3});
}

void DeskHomeSettings::BuildPicture()
{
    const auto rates = desk_settings::AddRow(panel, "FPS", 252);
    for (float x = 124; const int fps : {Visuals::AsDisplay, 30, 60, 120}) {
        x += 106;
        if (fps == Visuals::AsDisplay && IsPhone()) continue; // it has no such rate
        choices.Add(rates,
                    {fps == Visuals::AsDisplay ? "AUTO" : std::to_string(fps),
                     [fps] { return Visuals::GetTargetFps() == fps; }, [fps] { Visuals::SetTargetFps(fps); }},
                    {x, 13, 100, 42}, 20);
    }
    desk_settings::AddQuality(panel, 332, choices);
    choices.Refresh();
}

void DeskHomeSettings::OpenGraphics()
{
    if (graphics) return engine::Destroy(graphics);
    graphics = ui::Build(stage, {"DESK GRAPHICS PAGE", ui::Empty{}, ui::Fill{}});
    graphics->Add<VRXDesktopGraphicsFpsPanelV1>([this] { choices.Refresh(); });
}

void DeskHomeSettings::Close() { ui::Vanish(&Owner()); }
