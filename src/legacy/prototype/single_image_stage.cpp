/*
 * Shows the level as one large sprite in the world, lays a canvas over it, and turns presses on
 * that canvas into spin and power for the cue. Open makes the canvas and adds the stage; the
 * stage's Awake then adds the sprite, the labels and the input area, and its Update copies score,
 * clock and turn text from the turn controller. The input area chooses between spin and power on
 * the press and keeps that choice until release, when a power drag may become a shot. It measures
 * in pixels from its upper left corner with y down, while the cue's spin has y up, hence the flips
 * by (1, -1).
 */
#include "legacy/prototype/single_image_stage.h"

#include "engine/storage/assets.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "legacy/prototype/controls.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"
#include "legacy/prototype/turn_controller.h"

using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr float Width = 1343, Height = 1171, WorldScale = 0.868421f;
constexpr float SpinPickRadius = 82, SpinTravelRadius = 61, PixelsForFullPower = 125, LeastPower = 0.03f;
const Vec2 SpinCenter(166, 159), WorldPlace(0.026f, -0.491f);

} // namespace

engine::Ref<engine::Object> PoolLevelOneSingleImageStage::Open(PoolBootstrap& game)
{
    const auto canvas = ui::CreateCanvas("LEVEL 1 GAME IMAGE - MOVE SIZE SAVE - EDIT ME", ui::Canvas::Scaling::Expand,
                                         {Width, Height}, kit::layer::PrototypePage);
    canvas->Owner().Add<PoolLevelOneSingleImageStage>(game);
    return &canvas->Owner();
}

void PoolLevelOneSingleImageStage::Awake()
{
    const auto base = engine::Object::Create("LEVEL 1 - SINGLE BASE IMAGE")->Add<engine::SpriteRenderer>();
    base->sprite = engine::Assets::Sprite("LevelOneSingleImage/Level1_Base");
    base->SetSortingOrder(-100);
    base->Pose().SetPosition({WorldPlace, 0});
    base->Pose().SetLocalScale(WorldScale);
    picture = &base->Owner();

    // At the top of a narrower screen, as the picture is.
    const auto root = ui::Build(&Owner(), {"LEVEL 1 - PROGRAMMED OVERLAY", ui::Empty{},
                                           ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {Width, Height}}});
    ui::Build(root, {"SPIN + POWER - INVISIBLE PROGRAMMED INPUT", ui::Box{{1, 1, 1, 0.001f}, ui::Touchable},
                     TopLeft{510, 902, 352, 253}})
        ->Add<PoolLevelOneSpinPowerControl>(game);
    ui::Build(root, {"CLOSE GAME", LeaveButton(), TopLeft{1274, 22, 48, 48}});
    score = ui::Build(root, {"SCORE", ui::Label{"", 40, ui::Bold}, TopLeft{271, 60, 800, 60}})->Get<ui::Text>();
    line = ui::Build(root, {"TURN STATUS", ui::Label{"", 26, ui::Bold, {1, 1, 1, 0.82f}}, TopLeft{271, 122, 800, 40}})
               ->Get<ui::Text>();
}

void PoolLevelOneSingleImageStage::Update()
{
    const auto& turns = *game.turns;
    score->SetValue(turns.Score(true) + "     " + turns.Clock() + "     " + turns.Score(false));
    score->color = turns.ClockColor();
    line->SetValue(turns.TurnText());
}

// The picture was created without a parent, not under the canvas, so it has to be destroyed by
// hand.
void PoolLevelOneSingleImageStage::OnDestroy() { engine::Destroy(picture); }

void PoolLevelOneSpinPowerControl::Awake()
{
    marker = ui::Build(&Owner(), {"PROGRAMMED SPIN HIT MARKER", ui::Box{}, ui::Centre{0, 0, 15, 15}});
    kit::Dress(*marker, {7.5f, {{0, engine::Color::Hex(0xf07a1e)}, {1, engine::Color::Hex(0xf07a1e)}}});
}

void PoolLevelOneSpinPowerControl::Update()
{
    const engine::Rect rect = Owner().transform.LocalRect();
    // With no spin the marker belongs at (166, 159) from the corner. Anchored positions count from
    // the middle with y up, so in an area of 352 by 253 that becomes (-10, -32.5).
    const Vec2 at = SpinCenter + game.cueController->Spin() * Vec2(1, -1) * SpinTravelRadius;
    marker->transform.SetAnchoredPosition({at.x - rect.w / 2, rect.h / 2 - at.y});
}

Vec2 PoolLevelOneSpinPowerControl::FromCorner(Vec2 screen) const
{
    const engine::Rect rect = Owner().transform.LocalRect();
    const Vec2 local = ui::ScreenToLocal(Owner(), screen);
    return {local.x - rect.x, rect.Top() - local.y};
}

void PoolLevelOneSpinPowerControl::PointerDown(const ui::PointerEvent& event)
{
    // A refused press leaves the mode at None, so the drags and the release that follow it do
    // nothing.
    if (!game.cueController->listens || !game.CanShoot()) return;
    const Vec2 at = FromCorner(event.position);
    mode = glm::distance(at, SpinCenter) <= SpinPickRadius ? DragMode::Spin : DragMode::Power;
    powerStartY = at.y;
    // Applied at once, so a mere tap in the circle sets the spin; a power drag starts at 0 here.
    Drag(event);
}

void PoolLevelOneSpinPowerControl::Drag(const ui::PointerEvent& event)
{
    const Vec2 at = FromCorner(event.position);
    // A touch 61 pixels above the center gives (0, 1). The finger may go farther out, so SetSpin
    // can be handed more than length 1.
    if (mode == DragMode::Spin) game.cueController->SetSpin((at - SpinCenter) * Vec2(1, -1) / SpinTravelRadius);
    // Pulling down adds power: 50 pixels below the press give 0.4, 125 or more give 1, and
    // anything above it gives 0.
    if (mode == DragMode::Power) game.cueController->power = engine::Clamp01((at.y - powerStartY) / PixelsForFullPower);
}

void PoolLevelOneSpinPowerControl::PointerUp(const ui::PointerEvent& event)
{
    Drag(event);
    // The mode is cleared before the kind of drag is looked at, so a spin drag ends here too.
    if (std::exchange(mode, DragMode::None) != DragMode::Power) return;
    // Less than 0.03, under 4 pixels of pull, calls the shot off. The power is cleared after
    // Shoot, which runs with the pulled value still set.
    if (game.cueController->power >= LeastPower) game.cueController->Shoot();
    game.cueController->power = 0;
}
