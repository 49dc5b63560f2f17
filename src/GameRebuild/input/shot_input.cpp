#include "GameRebuild/input/shot_input.h"

#include "GameRebuild/cues/cue_battery.h"
#include "GameRebuild/input/control_mode.h"
#include "GameRebuild/input/shot_controls.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"

#include <algorithm>

using engine::Input;
using engine::Touch;
using engine::TouchPhase;
using Mode = VRXMobileControlProV122565;

namespace {

constexpr float TapUnits = 6; // a finger that moved less has tapped
constexpr float WheelRadiansPerUnit = 1e-4f, WheelStripShare = 0.2f;
constexpr float SpinUnits = 125; // of finger travel from the middle to the rim
constexpr float LeastPower = 0.001f;
constexpr float PullDeadUnits = 6, PullUnitsPerPercent = 1.5f;

const Touch* NewTouch()
{
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began) return &touch;
    return nullptr;
}
bool IsOver(const Touch* touch)
{
    return !touch || touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Cancelled;
}
float AngleOf(Vec2 v) { return std::atan2(v.y, v.x); }

} // namespace

void ShotInput::CreateShotControls() { controls = Object::Create("SHOT CONTROLS")->Add<ShotControls>(match); }

bool ShotInput::ProControlsReady() const
{
    return Mode::Enabled() && match.LocalHumanControlledTurnV128() && !match.shotInProgress &&
           !match.IsMatchFinished() && match.OnlineLocalGameplayInputAllowedV1() && !match.IsExclusiveGameplayUiOpen();
}

bool ShotInput::IsOverShotControls(Vec2 screen) const
{
    if (!ProControlsReady()) return false;
    for (const Rect& rect : {controls->PowerBar(), controls->SpinButton(), controls->Wheel()})
        if (controls->Hits(rect, screen)) return true;
    return controls->spinFaceOpen && controls->Hits(controls->SpinFace(), screen);
}

void ShotInput::ResetMobileControlGesturesV191()
{
    const Vec2 spin = match.spinValue;
    if (HasMobileControlGestureV191()) CancelPlayerPullWithoutShot();
    match.spinValue = spin;
    aimFinger = barFinger = spinFinger = wheelFinger = -1;
    if (controls) controls->spinFaceOpen = controls->spinFaceHeld = false;
}

void ShotInput::FinishPlayerPullAndShoot()
{
    const float power = match.shotPower;
    match.CancelPull();
    if (power < LeastPower || !match.OnlineLocalGameplayInputAllowedV1()) {
        CancelPlayerPullWithoutShot();
        return;
    }
    if (!match.cueBattery->TryConsumeShot()) return; // the chosen spin stays
    match.shotPower = power;
    match.ShootCueBall();
    match.CancelPull();
    match.ResetSpinToCenterForNextAction();
}

void ShotInput::CancelPlayerPullWithoutShot()
{
    match.CancelPull();
    match.spinValue = {0, 0};
}

Vec2 ShotInput::CueBallOnScreen() const
{
    return Vec2(match.gameCamera->WorldToScreen(Vec3(match.cueBallBody->Position(), 0)));
}

// The camera looks straight down and is not turned: directions on the screen are directions on the table.
Vec2 ShotInput::WorldDirectionToScreen(Vec2 d) const { return glm::length(d) > 1e-3f ? glm::normalize(d) : Vec2(1, 0); }
Vec2 ShotInput::ScreenDirectionToWorld(Vec2 d) const
{
    return glm::length(d) > 1e-3f ? glm::normalize(d) : match.aimDirection;
}
float ShotInput::ScreenAimAngle() const { return AngleOf(WorldDirectionToScreen(match.aimDirection)); }
void ShotInput::SetScreenAim(float radians)
{
    match.aimDirection = ScreenDirectionToWorld({std::cos(radians), std::sin(radians)});
}

void ShotInput::HandleShotInput()
{
    if (!match.cueBallBody || !match.gameCamera) return;
    if (knownMode != Mode::Mode()) { // changed in the settings while a finger was down
        ResetMobileControlGesturesV191();
        knownMode = Mode::Mode();
    }
    if (Mode::Enabled())
        HandlePro();
    else
        HandleTable(true);
}

void ShotInput::HandlePro()
{
    const bool steersWhilePulling = Mode::PlusProEnabled() && barFinger >= 0;
    if (steersWhilePulling && spinFinger < 0)
        if (const Touch* touch = NewTouch(); touch && touch->id != barFinger) {
            spinFinger = touch->id;
            controls->spinFaceOpen = controls->spinFaceHeld = true;
        }
    if (spinFinger >= 0) HandleSpin();
    if (HandleBar() || HandleSpin() || HandleWheel()) return;
    HandleTable(false);
}

bool ShotInput::HandleBar()
{
    if (barFinger < 0) {
        const Touch* touch = NewTouch();
        if (!touch || aimFinger >= 0 || !controls->Hits(controls->PowerBar(), touch->position)) return false;
        barFinger = touch->id;
        barStart = touch->position;
        barMoved = false;
        match.powerPullArmed = true;
    }
    const Touch* touch = Input::FindTouch(barFinger);
    if (!touch || touch->phase == TouchPhase::Cancelled) {
        ResetMobileControlGesturesV191();
        return true;
    }
    barMoved = barMoved || glm::length(touch->position - barStart) > 0.1f;
    match.shotPower =
        barMoved ? ShotControls::PowerFromDrag(barStart, touch->position, match.OnlineShotPowerLimitV151()) : 0;
    match.isPullingCue = match.shotPower >= LeastPower;
    match.pullTravelPixels = match.shotPower * 100 * PullUnitsPerPercent + PullDeadUnits;
    if (touch->phase != TouchPhase::Ended) return true;
    barFinger = -1;
    if (spinFinger >= 0) {
        spinFinger = -1;
        controls->spinFaceOpen = controls->spinFaceHeld = false;
    }
    FinishPlayerPullAndShoot();
    return true;
}

void ShotInput::MoveSpin(Vec2 delta)
{
    Vec2 spin = match.spinValue + delta / (ShotControls::UnitPixels() * SpinUnits);
    const float most = match.LargestSpinOfSelectedCue(), length = glm::length(spin);
    if (length > most) spin = length > 0 ? spin * (most / length) : Vec2(0, 0);
    match.spinValue = spin;
}

bool ShotInput::HandleSpin()
{
    if (spinFinger >= 0) {
        const Touch* touch = Input::FindTouch(spinFinger);
        if (!IsOver(touch)) {
            MoveSpin(touch->delta);
            return barFinger < 0;
        }
        spinFinger = -1;
        controls->spinFaceHeld = false;
        if (barFinger >= 0) controls->spinFaceOpen = false;
        return barFinger < 0;
    }
    const Touch* touch = NewTouch();
    if (!touch || aimFinger >= 0 || barFinger >= 0) return false;
    if (controls->Hits(controls->SpinButton(), touch->position)) {
        controls->spinFaceOpen = !controls->spinFaceOpen;
        return true;
    }
    if (!controls->spinFaceOpen) return false;
    if (controls->Hits(controls->SpinFace(), touch->position)) {
        spinFinger = touch->id;
        controls->spinFaceHeld = true;
    } else {
        controls->spinFaceOpen = false;
    }
    return true;
}

bool ShotInput::HandleWheel()
{
    if (wheelFinger < 0) {
        const Touch* touch = NewTouch();
        if (!touch || aimFinger >= 0 || !controls->Hits(controls->Wheel(), touch->position)) return false;
        wheelFinger = touch->id;
        wheelStartY = wheelLastY = touch->position.y;
        wheelStartAngle = ScreenAimAngle();
        return true;
    }
    const Touch* touch = Input::FindTouch(wheelFinger);
    if (touch && touch->phase != TouchPhase::Cancelled) {
        const float unit = ShotControls::UnitPixels();
        SetScreenAim(wheelStartAngle + (touch->position.y - wheelStartY) / unit * WheelRadiansPerUnit);
        controls->wheelScroll += (wheelLastY - touch->position.y) / unit * WheelStripShare;
        wheelLastY = touch->position.y;
    }
    if (IsOver(touch)) wheelFinger = -1;
    return true;
}

// A drag turns the aim by the angle that the finger sweeps around the cue ball, so it never jumps to the finger; a tap
// aims at what it hits. In Precise mode pulling back along the aim draws the cue.
void ShotInput::HandleTable(bool pulls)
{
    if (aimFinger < 0) {
        const Touch* touch = NewTouch();
        if (!touch || ui::IsOverUi(touch->id)) return;
        aimFinger = touch->id;
        start = touch->position;
        startPointerAngle = AngleOf(touch->position - CueBallOnScreen());
        startAimAngle = ScreenAimAngle();
        maybeTap = true;
        match.powerPullArmed = pulls;
        return;
    }
    const Touch* touch = Input::FindTouch(aimFinger);
    if (!touch || touch->phase == TouchPhase::Cancelled) {
        ResetMobileControlGesturesV191();
        return;
    }
    if (glm::length(touch->position - start) > TapUnits * ShotControls::UnitPixels()) maybeTap = false;
    if (!maybeTap) {
        if (pulls)
            PullOnTable(touch->position);
        else if (Mode::DragAimEnabled())
            TurnAimWith(touch->position);
    }
    if (touch->phase != TouchPhase::Ended) return;
    aimFinger = -1;
    if (maybeTap && Mode::TapAimEnabled()) TryAimAtTap(touch->position);
    if (pulls && match.shotPower >= LeastPower)
        FinishPlayerPullAndShoot();
    else
        match.CancelPull();
}

void ShotInput::TurnAimWith(Vec2 screen)
{
    const Vec2 arm = screen - CueBallOnScreen();
    if (glm::length(arm) < 1e-3f) return;
    SetScreenAim(startAimAngle +
                 engine::DeltaAngle(startPointerAngle * engine::RadToDeg, AngleOf(arm) * engine::RadToDeg) *
                     engine::DegToRad);
}

void ShotInput::PullOnTable(Vec2 screen)
{
    const Vec2 aim(std::cos(startAimAngle), std::sin(startAimAngle)),
        moved = (screen - start) / ShotControls::UnitPixels();
    const float back = -glm::dot(moved, aim);
    const float sideways = std::abs(aim.x * moved.y - aim.y * moved.x);
    if (!match.isPullingCue && sideways > back) { // it steers, it does not pull
        if (Mode::DragAimEnabled()) TurnAimWith(screen);
        return;
    }
    const float percent =
        std::clamp((back - PullDeadUnits) / PullUnitsPerPercent, 0.0f, 100 * match.OnlineShotPowerLimitV151());
    match.shotPower = percent / 100;
    match.isPullingCue = match.shotPower >= LeastPower;
    match.pullTravelPixels = std::max(back, 0.0f);
}

bool ShotInput::TryAimAtTap(Vec2 screen)
{
    const float pixels =
        match.GameplayBallRadius() * float(engine::Screen::Height()) / (2 * match.gameCamera->halfHeight);
    if (glm::length(screen - CueBallOnScreen()) <= std::max(16.0f, pixels + 12)) return false;
    const Vec2 world = match.ScreenToWorld(screen);
    Vec2 target = world;
    for (const Ref<PrototypeBall>& ball : match.ballBodies)
        if (!ball->IsCueBall() && ball->IsOnTable() && glm::length(ball->Position() - world) <= ball->Radius)
            target = ball->Position();
    const engine::Bounds table = match.tableSurface->Bounds();
    if (!Rect{table.Min().x, table.Min().y, table.size.x, table.size.y}.Contains(world)) return false;
    match.aimDirection = glm::normalize(target - match.cueBallBody->Position());
    return true;
}
