/*
 * Opens the home's settings as a window of their own: a dark shield, and above it a stage with a
 * panel for volumes, frame rate, quality and signing out. Where the home's gear is found, a copy
 * of it is laid on the stage, and the panel is hung beside that copy with a tail pointing at it.
 * The graphics page is a child of the same stage and is placed from the panel's final position, so
 * the panel has to be hung first. Frame rate and quality share one set of choices, which the
 * graphics page refreshes through a callback.
 */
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
#include "match/layout/pose_overlay.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using Visuals = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr ui::Centre Panel = desk::Place{1180, 332, 720, 650};
constexpr float Air = 12; // to the page's edges

const kit::Look Blue{10,
                     {{0, Color::Hex(0x86bffc)}, {0.5f, Color::Hex(0x3a85dd)}, {1, Color::Hex(0x1c55b4)}},
                     Color::Hex(0x0d2a5c),
                     1.5f};

// The panel's middle: above the gear, or below it or beside it where the page has no room there.
engine::Vec2 HangOn(const Object& gear, float pageWidth)
{
    // The gear normally stands 272 to the right of the panel's middle, the same number AddTail
    // takes by default.
    constexpr float Away = 26, GearFromMiddle = 272;
    const engine::Vec2 half{Panel.w / 2, Panel.h / 2}, at = gear.transform.AnchoredPosition();
    const engine::Vec2 size = gear.transform.SizeDelta() * engine::Vec2(gear.transform.LocalScale());
    // Least distance between the two middles. A gear 60 by 60 gives 360 + 30 + 26 = 416 across and
    // 325 + 30 + 26 = 381 up or down.
    const engine::Vec2 apart = half + size / 2.0f + Away;
    const engine::Vec2 high = engine::Vec2(desk::Width, desk::Height) / 2.0f - half - Air;
    // The stage keeps to the right edge of the page, so the left limit is counted back from there
    // by the page's real width. The clamp below needs low.x not above high.x, which holds from a
    // width of 720 + 2 * 12 = 744.
    const engine::Vec2 low(desk::Width / 2 - pageWidth + half.x + Air, -high.y);
    const float x = std::clamp(at.x - GearFromMiddle, low.x, high.x);
    if (at.y + apart.y <= high.y) return {x, at.y + apart.y};
    if (at.y - apart.y >= low.y) return {x, at.y - apart.y};
    // Neither above nor below fits: take the left side if it has room, otherwise the right, and
    // slide up or down just enough to stay on the page.
    return {at.x - apart.x >= low.x ? at.x - apart.x : at.x + apart.x, std::clamp(at.y, low.y, high.y)};
}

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
    // Back closes one thing at a time: the graphics page if it is open, then the window. The
    // page's own cross does not reset `graphics`, so this test relies on the Ref being false once
    // its object is destroyed.
    kit::OnBack(*screen, [this] { graphics ? engine::Destroy(graphics) : Close(); });
    const auto shield = kit::Shield(screen, "SETTINGS SHIELD", engine::Black.WithAlpha(0.5f));
    stage = ui::Build(screen, {"SETTINGS STAGE", ui::Empty{},
                               ui::Exactly{{1, 0}, {1, 0}, {1, 0}, {0, 0}, {desk::Width, desk::Height}}});
    panel = desk_settings::AddPanel(stage, "DESK SETTINGS PANEL", "Settings", 34, Panel, [this] { Close(); });
    // Without that object the panel stays at its default place and gets neither gear nor tail.
    if (const auto gear = engine::FindObject("DESK SETTINGS")) HangOnGear(*gear);
    // Rows are 80 apart: volumes at 92 and 172, then the frame rate at 252 and the quality at 332.
    // Another row would need all that follows moved down.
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
void DeskHomeSettings::HangOnGear(const Object& opener)
{
    const auto gear = ui::Build(
        stage, {"DESK SETTINGS GEAR", ui::Press{"VRXMobileHomeNavV355078/SettingsCircleGear", "", [this] { Close(); }},
                ui::Centre(desk::Settings)});
    // Takes over the opener's pose, so the copy covers it wherever it has been moved. This must
    // come before HangOn, which reads the copy's position and size.
    LocalPose::Of(opener).Give(*gear);
    gear->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*gear);
    constexpr float Ring = 62;
    kit::Dress(*ui::Build(gear, {"RING", ui::Box{}, ui::Centre{0, 0, Ring, Ring}}),
               {Ring / 2, {{0, engine::Clear}}, Color::Hex(0xffd76a), 3});
    panel->transform.SetAnchoredPosition(HangOn(*gear, Pose().LocalRect().w));
    // Measured after the panel has moved, because the tail wants the gear as seen from the panel's
    // middle.
    desk_settings::AddTail(panel, gear->transform.AnchoredPosition() - panel->transform.AnchoredPosition());
}

void DeskHomeSettings::BuildPicture()
{
    const auto rates = desk_settings::AddRow(panel, "FPS", 252);
    for (float x = 124; const int fps : {Visuals::AsDisplay, 30, 60, 120}) {
        // Stepped before the phone's skip, so 30, 60 and 120 keep their columns at 336, 442 and
        // 548 and the first one at 230 is left empty.
        x += 106;
        if (fps == Visuals::AsDisplay && IsPhone()) continue; // it has no such rate
        choices.Add(rates,
                    {fps == Visuals::AsDisplay ? "AUTO" : std::to_string(fps),
                     [fps] { return Visuals::GetTargetFps() == fps; }, [fps] { Visuals::SetTargetFps(fps); }},
                    {x, 13, 100, 42}, 20);
    }
    desk_settings::AddQuality(panel, 332, choices);
    // One call colours both rows, as their keys are in the same `choices`.
    choices.Refresh();
}

void DeskHomeSettings::OpenGraphics()
{
    // A second press on the button closes the page again.
    if (graphics) return engine::Destroy(graphics);
    graphics = ui::Build(stage, {"DESK GRAPHICS PAGE", ui::Empty{}, ui::Fill{}});
    graphics->Add<VRXDesktopGraphicsFpsPanelV1>([this] { choices.Refresh(); });
    // Beside the panel, where the page has more room.
    constexpr float Between = 24;
    // The card is the first thing the panel's Awake builds, hence child 0; anything built before
    // it there would be measured instead.
    const auto& card = graphics->Child(0)->transform;
    const engine::Vec2 at = panel->transform.AnchoredPosition();
    // For the card of 730 the middles lie 360 + 24 + 365 = 749 apart. A panel right of the page's
    // middle gets the card on its left, any other on its right.
    const float half = card.SizeDelta().x / 2, apart = Panel.w / 2 + Between + half, right = desk::Width / 2,
                left = right - Pose().LocalRect().w, wanted = at.x > (left + right) / 2 ? at.x - apart : at.x + apart;
    const float x = std::clamp(wanted, left + Air + half, right - Air - half);
    // It is the page that moves, not the card, so the card's own offset is taken off. Upwards the
    // page shifts as far as the panel has left its default: hung 40 higher, it takes the page 40
    // higher.
    graphics->transform.SetAnchoredPosition({x - card.AnchoredPosition().x, at.y - Panel.y});
}

void DeskHomeSettings::Close() { ui::Vanish(&Owner()); }
