/*
 * Builds the game page in one of two layouts and keeps its figures current. Open makes the canvas
 * and adds the component to it; Awake builds a root, then the bar and the controls below it, with
 * places taken from First or Reference. game.turns has to exist by then, as the bar asks it for
 * the number of players. Update reads scores, turn text and clock from it anew each time, so
 * nothing has to tell the page of a change.
 */
#include "legacy/prototype/first_screen.h"

#include "avatars/avatar_view.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "legacy/prototype/controls.h"
#include "legacy/prototype/game_menus.h"
#include "legacy/prototype/lower_page.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/turn_controller.h"
#include "shop/shop_window.h"

using engine::Color;
using engine::Ref;
using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr float Width = 1364, Height = Width / 0.95f;
constexpr const char *Blue = "VRXMobileClassicStatusV357/avatar8ball_blue", *Bot = "OriginalGame/avatar8bot";

// Where each piece of the bar stands.
struct Bar {
    Color cueTile, plate;
    // Both tables below fill these by position, so a field added or moved here must be changed in
    // both, or a place goes to the wrong piece.
    TopLeft cues, name, playerScore, player, bot, botScore, botName, menu, rightCue;
};
const Bar First{Color::Hex(0x2fb810), Color::Hex(0x539b09), {12, 16, 104, 68},  {232, 28, 260, 50},
                {501, 22, 58, 58},    {565, 0, 90, 90},     {667, 0, 90, 90},   {791, 22, 58, 58},
                {900, 28, 190, 52},   {1240, 18, 100, 68},  {1332, 72, 24, 690}};
const Bar Reference{Color::Hex(0x46b216), Color::Hex(0x539b09), {14, 17, 100, 70},  {230, 28, 260, 48},
                    {500, 20, 66, 66},    {572, 4, 96, 96},     {675, 7, 91, 91},   {779, 20, 66, 66},
                    {925, 22, 180, 58},   {1235, 20, 102, 69},  {1334, 82, 20, 660}};

} // namespace

Ref<engine::Object> FirstScreen::Open(PoolBootstrap& game, bool isReference)
{
    const auto canvas =
        ui::CreateCanvas("POOL UI", ui::Canvas::Scaling::Expand, {Width, Height}, kit::layer::PrototypePage);
    canvas->Owner().Add<FirstScreen>(game, isReference);
    return &canvas->Owner();
}

void FirstScreen::Awake()
{
    // The places below count within this fixed frame of 1364 by about 1436, whatever the canvas
    // measures.
    root = ui::Build(&Owner(), {"VRW 1920x1400 GAME ROOT", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    AddBar();
    AddControls();
    turn = ui::Build(root, {"TURN STATUS", ui::Label{"", 26, ui::Bold, {1, 1, 1, 0.82f}}, TopLeft{382, 735, 600, 40}})
               ->Get<ui::Text>();
    if (!isReference) root->Add<PoolGameLowerPage>();
}

void FirstScreen::AddBar()
{
    const Bar& bar = isReference ? Reference : First;
    // Built before the other pieces of the bar, so that they lie on top of it.
    if (isReference)
        ui::Build(root, {"Level1 Top HUD", ui::Box{Color::Hex(0x362417, 0.96f)}, TopLeft{0, 0, Width, 108}});
    const auto plate = [&](const char* name, const TopLeft& place, const Color& color, float radius = 8) {
        const auto made = ui::Build(root, {name, ui::Box{}, place});
        kit::Dress(*made, {radius, {{0, color * 1.3f}, {1, color}}, {0, 0, 0, 0.5f}, 1.5f});
        return made;
    };
    const auto cues = plate("Cue Select", bar.cues, bar.cueTile);
    // The strokes stand at -18, 0 and 18 about the middle, all leaning alike.
    for (int i = 0; i < 3; ++i)
        ui::Build(cues, {"Cue Stroke " + std::to_string(i), ui::Box{Color::Hex(0xf5f2e1)},
                         ui::Centre{float(i) * 18 - 18, 0, 6, 66}})
            ->transform.SetLocalRotation(engine::TurnZ(-52));
    ui::Build(plate("Player Green Bar", bar.name, bar.plate),
              {"Player", ui::Label{"Player", 32, ui::Bold}, ui::Fill{}});
    const auto score = [&](const TopLeft& place) {
        // Half the height as radius rounds the ends; a bubble of 58 by 58 becomes a circle.
        const auto bubble = plate("Score", place, Color::Hex(0x8a8f96), place.h / 2);
        return ui::Build(bubble, {"TEXT", ui::Label{"0", 32, ui::Bold}.ShrinksTo(12), ui::Fill{4, 0, 4, 0}})
            ->Get<ui::Text>();
    };
    playerScore = score(bar.playerScore);
    botScore = score(bar.botScore);
    // Read while building, so a later change of twoPlayers alters neither this face nor the name
    // beside it.
    const char* other = game.turns->twoPlayers ? "VRXMobileClassicStatusV357/avatar8ball_yellow" : Bot;
    ui::Build(root, {{"Player Avatar", ui::Fitted(Blue), bar.player},
                     {"Bot Avatar", ui::Fitted(other), bar.bot},
                     {"8-bot", ui::Label{game.turns->twoPlayers ? "Player 2" : "8-bot", 32, ui::Bold}, bar.botName},
                     {"Right Power Cue", ui::Picture{"vantrelglobal/Cues/cue_cornerPub"}, bar.rightCue}});
    // The avatar is looked up by name, so this has to follow its building, and the two names have
    // to match.
    if (isReference) PoolAvatarHudView::TryAttach(root->Find("Player Avatar"));
    const auto menu = plate("Game Menu", bar.menu, Color::Hex(0x493f36));
    menu->Get<ui::Image>()->isTarget = true;
    menu->Add<ui::Button>()->OnClick([this] { isReference ? OpenPauseMenu() : ToggleGameSettings(); });
    kit::AddClickSound(*menu);
    for (const float y : {14.0f, 0.0f, -14.0f})
        ui::Build(menu, {"Menu Line", ui::Box{Color::Hex(0xebebeb)}, ui::Centre{0, y, 52, 5}});
    // The reference layout ends here without shop or clock; timer stays empty, which Update tests.
    if (isReference) return;
    timer = ui::Build(plate("VRW TURN TIMER", {1122, 24, 104, 54}, Color::Hex(0x1a1a1a)),
                      {"Timer Text", ui::Label{"", 28, ui::Bold}, ui::Fill{}})
                ->Get<ui::Text>();
    ui::Build(root, {"VRW SHOP BUTTON",
                     kit::Button(
                         "SHOP", [] { VRXMobileTourShopV3550::OpenForMobile("cues"); }, kit::Style::Plain, 25),
                     TopLeft{126, 26, 94, 48}});
}

void FirstScreen::AddControls()
{
    if (isReference) {
        ui::Build(root, {"Power Slider", ui::Box{}, TopLeft{31, 222, 66, 360}})->Add<PoolLevelOnePowerRelease>(game);
        // The power bars make themselves touch targets in their Awake, but PoolSpinPad doesn't, so
        // its box has to be Touchable from here.
        ui::Build(root, {"Spin Pad", ui::Box{{}, ui::Touchable}, TopLeft{12, 628, 103, 103}})
            ->Add<PoolSpinPad>(game, Vec2(18, 8));
        return;
    }
    ui::Build(root, {"Original Power Control", ui::Box{}, TopLeft{28, 194, 56, 312}})
        ->Add<PoolOriginalPowerRelease>(game);
    ui::Build(root, {"Original Spin Control", ui::Box{{}, ui::Touchable}, TopLeft{16, 566, 108, 108}})
        ->Add<PoolSpinPad>(game, Vec2(18, 8));
}

void FirstScreen::Update()
{
    playerScore->SetValue(game.turns->Score(true));
    botScore->SetValue(game.turns->Score(false));
    turn->SetValue(game.turns->TurnText());
    // Only the first layout goes past this point.
    if (!timer) return;
    timer->SetValue(game.turns->Clock());
    timer->color = game.turns->ClockColor();
}
