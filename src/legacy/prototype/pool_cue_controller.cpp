/*
 * Turns mouse, Shift and fingers into an aim, a power and a spin, and those into one push on the
 * cue ball. Each frame Update either places a ball in hand, or edits the spin and then follows a
 * finger, or the mouse if there is no finger. Both ways end in Shoot, which arms the spin, opens
 * the shot in PoolBootstrap and then pushes the disc. LateUpdate draws the stick and the guide
 * from the same aim and power.
 */
#include "legacy/prototype/pool_cue_controller.h"

#include "engine/core/object.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/gui/controls.h"
#include "engine/storage/assets.h"
#include "engine/ui/canvas.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/turn_controller.h"
#include "shop/cue_inventory.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"

using engine::Input;
using engine::Screen;
using engine::Touch;
using engine::TouchPhase;
using engine::Vec2;

using engine::Ref;

namespace {

constexpr float PixelsForFullPower = 235; // on a screen of 1080 lines
constexpr float MouseReleasePower = 0.03f, FingerReleasePower = 0.035f, WeakestPower = 0.06f;
constexpr float AimDegreesAcrossScreen = 165, AimDeadZone = 0.2f;
constexpr float PixelsForFullSpin = 145, SpinDeadZone = 7 / 60.0f;
constexpr float Impulse = 78;
constexpr float TipGap = 0.235f, DrawnBack = 0.66f, StickLength = 3.85f;

// Distances are given for 1080 lines and grow with the screen: at 2160 lines the 235 of a full
// pull become 470.
float Pixels(float count) { return count * float(Screen::Height()) / 1080; }

bool IsFree(Vec2 screen) { return !gui::WindowHasPointer() && ui::HitsAt(screen).empty(); }

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

// Finger 0 is the mouse's button.
const Touch* Finger(int which)
{
    for (const Touch& touch : Input::Touches())
        if (touch.id != 0 && which-- == 0) return &touch;
    return nullptr;
}

Ref<engine::Sprite> SelectedCue()
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::FindCue(VantrelGlobalCueInventory::SelectedCue());
    const auto picture = cue ? shop::PictureOf(*cue) : Ref<engine::Sprite>{};
    return picture ? picture : engine::Assets::Sprite("vantrelglobal/Cues/cue_cornerPub");
}

} // namespace

void PoolCueController::Awake()
{
    stick = engine::Object::Create("Original VRW Cue", &Owner())->Add<engine::SpriteRenderer>();
    stick->SetSortingOrder(PoolBootstrap::CueSortingOrder);
    guide.Create(&Owner());
    // A mouse that merely lies there at the start must not aim; it does so once it moves or is
    // pressed.
    idleMouse = Input::MousePosition();
}

void PoolCueController::SetSpin(Vec2 value)
{
    const float length = glm::length(value);
    // Too long a spin is brought back to the rim in its own direction, (3, 4) to (0.6, 0.8); one
    // shorter than about 0.117 counts as a hit in the centre.
    spin = length > 1 ? value / length : length < SpinDeadZone ? Vec2(0, 0) : value;
}

float PoolCueController::EvaluateOriginalImpulse(float p)
{
    using engine::Clamp01;
    // Three straight pieces that meet at 0.7 and 0.85. Shoot passes half the power, so a full pull
    // gives p = 0.5, a factor of 0.7 + 0.15 * 0.556 = 0.783 and an impulse of about 61.
    if (p <= 0.25f) return 0.4f + 0.3f * Clamp01(4 * p);
    if (p <= 0.7f) return 0.7f + 0.15f * Clamp01((p - 0.25f) / 0.45f);
    return 0.85f + 0.15f * Clamp01((p - 0.7f) / 0.3f);
}

void PoolCueController::Shoot()
{
    if (!game.CanShoot() || power < WeakestPower) return;
    game.cueSpin->Arm(spin);
    // Must come before the push: BeginShot asks CanShoot again, and a cue ball already moving
    // would make it refuse.
    game.BeginShot();
    game.discs.Push(game.cueBall->Body,
                    aimDirection * (EvaluateOriginalImpulse(0.5f * std::min(power, 1.0f)) * Impulse));
    game.Play("AudioClip/strike", 0.3f + 0.7f * power);
}

void PoolCueController::ForceReady()
{
    mousePull.reset();
    fingerPull.reset();
    spinFrom.reset();
    aimIsFixed = false;
    power = 0;
    aimDirection = {1, 0};
    spin = {0, 0};
    game.cueSpin->Clear();
}

Vec2 PoolCueController::WorldPoint(Vec2 screen) const { return Vec2(game.camera->ScreenToWorld({screen, 10})); }

void PoolCueController::Update()
{
    if (!listens || isHeld) return;
    if (game.ballInHandActive) return PlaceCueBall();
    const bool canShoot = game.CanShoot();
    EditSpin(canShoot);
    if (const Touch* finger = Finger(0))
        FollowFinger(*finger, canShoot);
    else
        FollowMouse(canShoot);
}

// A finger drags the ball and leaves it where it lifts; under the mouse it follows until a click.
void PoolCueController::PlaceCueBall()
{
    if (const Touch* finger = Finger(0)) {
        if (finger->phase != TouchPhase::Cancelled && IsFree(finger->position))
            game.TryPlaceCueBall(WorldPoint(finger->position), finger->phase == TouchPhase::Ended);
        return;
    }
    const Touch* button = Input::FindTouch(0);
    const Vec2 at = button ? button->position : Input::MousePosition();
    // The button is still down after the click that places the ball, but FollowMouse then finds
    // neither a fresh press nor a pull and leaves the aim alone.
    if (IsFree(at)) game.TryPlaceCueBall(WorldPoint(at), button && button->phase == TouchPhase::Began);
}

void PoolCueController::EditSpin(bool canShoot)
{
    const Touch* second = Finger(1);
    const bool wants = canShoot && (second ? !IsOver(*second) : Input::ShiftIsHeld());
    if (!wants) return spinFrom.reset();
    const Vec2 at = second ? second->position : Input::MousePosition();
    if (!spinFrom) spinFrom = SpinEdit{at, spin};
    // Reckoned from where the drag began, not from the last frame, or the dead zone would swallow
    // small steps. At 1080 lines, 72.5 pixels to the right add 0.5.
    SetSpin(spinFrom->spin + (at - spinFrom->start) / Pixels(PixelsForFullSpin));
}

void PoolCueController::FollowFinger(const Touch& touch, bool canShoot)
{
    if (touch.phase == TouchPhase::Began && canShoot && IsFree(touch.position))
        fingerPull = Pull{touch.position, aimDirection};
    if (!fingerPull) return;
    idleMouse = Input::MousePosition();
    const Vec2 moved = touch.position - fingerPull->start;
    // Half the screen's width to the right turns the aim by 82.5 degrees, counter-clockwise, from
    // where it stood at the first touch.
    const float turn = AimDegreesAcrossScreen * moved.x / float(Screen::Width()) * engine::DegToRad;
    const Vec2 aim = fingerPull->aim;
    aimDirection = {aim.x * std::cos(turn) - aim.y * std::sin(turn), aim.x * std::sin(turn) + aim.y * std::cos(turn)};
    power = engine::Clamp01(-moved.y / Pixels(PixelsForFullPower));
    if (!IsOver(touch)) return;
    fingerPull.reset();
    if (touch.phase == TouchPhase::Ended && power > FingerReleasePower) Shoot();
    power = 0;
}

void PoolCueController::FollowMouse(bool canShoot)
{
    const Touch* button = Input::FindTouch(0);
    if (!canShoot || (fingerPull && !button)) {
        if (mousePull || fingerPull) power = 0;
        mousePull.reset();
        return fingerPull.reset();
    }
    const Vec2 at = button ? button->position : Input::MousePosition();
    const bool pressed = button && button->phase == TouchPhase::Began;
    if (pressed || at != idleMouse) idleMouse.reset();
    if (idleMouse) return;
    const bool isElsewhere = button && !pressed && !mousePull; // it draws at the spin or the power
    if (!mousePull && !spinFrom && !isElsewhere && (pressed || !aimIsFixed) && IsFree(at)) {
        const Vec2 way = WorldPoint(at) - game.cueBall->Place();
        // Too near the ball's centre the direction would jump about, and at the centre itself
        // there is none.
        if (glm::length(way) > AimDeadZone) aimDirection = glm::normalize(way);
        const Vec2 share = at / Vec2(float(Screen::Width()), float(Screen::Height()));
        const bool isOverTable = share.x > 0.1f && share.x < 0.9f && share.y > 0.08f && share.y < 0.91f;
        if (pressed && isOverTable) mousePull = Pull{at, aimDirection};
    }
    if (!mousePull || !button) return;
    // Only the way back along the aim counts: aiming right, 94 pixels to the left at 1080 lines
    // give 0.4, and sideways gives nothing. While the spin is edited the power stands still.
    if (!spinFrom)
        power = engine::Clamp01(-glm::dot(mousePull->aim, at - mousePull->start) / Pixels(PixelsForFullPower));
    if (!IsOver(*button)) return;
    mousePull.reset();
    // Below 0.03 it was a click, which fixes the aim instead of striking.
    aimIsFixed = power < MouseReleasePower;
    if (button->phase == TouchPhase::Ended && !aimIsFixed) Shoot();
    power = 0;
}

void PoolCueController::LateUpdate()
{
    const bool isReady = game.CanShoot() && !game.turns->matchOver;
    stick->SetEnabled(isReady);
    guide.Hide();
    if (!isReady) return;
    stick->sprite = SelectedCue();
    // Undrawn, the stick's middle lies 0.235 + 1.925 = 2.16 behind the ball's centre; at full
    // power 2.82.
    const float middle = TipGap + DrawnBack * power + StickLength / 2;
    stick->Pose().SetPosition({game.cueBall->Place() - aimDirection * middle, 0});
    stick->Pose().SetLocalRotation(engine::TurnZ(std::atan2(aimDirection.y, aimDirection.x) * engine::RadToDeg - 90));
    stick->Pose().SetLocalScale(StickLength / stick->sprite->Size().y);
    if (game.AimAssistEnabled()) guide.Show(aimDirection, power, spin);
}
