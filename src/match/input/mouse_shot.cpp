#include "match/input/mouse_shot.h"

#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/table_physics.h"
#include "match/input/shot_input.h"
#include "match/presentation/match_page.h"
#include "match/presentation/match_scene.h"

#include <algorithm>

using engine::Input;
using engine::TouchPhase;

namespace {

constexpr int Mouse = 0;             // as a finger
constexpr float AimRestsWithin = 46; // of the cue ball, in units of the desk's page
constexpr float SteersBeyond = 8;
constexpr float DeadUnits = 6, UnitsPerPercent = 1.5f, LeastPercent = 0.1f;

float AngleOf(Vec2 v) { return std::atan2(v.y, v.x); }

} // namespace

Vec2 MouseShot::CueBallOnScreen() const { return match.scene.WorldToScreen(match.cueBallBody->Position()); }

// Elsewhere stand buttons and faces, and the aim shall not follow the mouse there.
bool MouseShot::IsOverTable(Vec2 mouse) const
{
    return match.manualTablePhysics->IsOnCloth(match.scene.ScreenToWorld(mouse)) && ui::HitsAt(mouse).empty();
}

void MouseShot::AimAt(Vec2 mouse)
{
    const Vec2 way = mouse - CueBallOnScreen();
    if (glm::length(way) > AimRestsWithin * MatchPage::DeskUnit())
        match.aimDirection = match.shotInput.ScreenDirectionToWorld(way);
}

void MouseShot::Take(Vec2 mouse)
{
    AimAt(mouse);
    isHeld = match.powerPullArmed = true;
    last = mouse;
    travel = 0;
    hasDrawn = false;
    pointerAim.reset();
    Steer(mouse - CueBallOnScreen());
}

// The aim turns with the mouse round the ball. Close to the ball, and when the mouse jumps to its other side, it rests.
void MouseShot::Steer(Vec2 around)
{
    if (glm::length(around) <= SteersBeyond * MatchPage::DeskUnit()) return pointerAim.reset();
    const float aim = AngleOf(match.shotInput.WorldDirectionToScreen(match.aimDirection)), angle = AngleOf(around);
    const bool hasJumped = glm::dot(around, last - CueBallOnScreen()) < 0;
    if (!pointerAim || hasJumped) {
        pointerAim = aim - angle;
        return;
    }
    const float turned = angle + *pointerAim;
    match.aimDirection = match.shotInput.ScreenDirectionToWorld({std::cos(turned), std::sin(turned)});
}

void MouseShot::Draw(Vec2 mouse)
{
    const Vec2 along = match.shotInput.WorldDirectionToScreen(match.aimDirection);
    const float most = 100 * match.OnlineShotPowerLimitV151();
    const float pushed = glm::dot(mouse - last, along) / MatchPage::DeskUnit();
    travel = std::clamp(travel + pushed, 0.0f, DeadUnits + most * UnitsPerPercent);
    const float percent = std::clamp((travel - DeadUnits) / UnitsPerPercent, 0.0f, most);
    match.shotPower = percent < LeastPercent ? 0 : percent / 100;
    match.isPullingCue = match.shotPower > 0;
    hasDrawn = hasDrawn || match.isPullingCue;
    Steer(mouse - CueBallOnScreen());
    last = mouse;
}

void MouseShot::HandleAimingAndShotInput()
{
    const Vec2 mouse = Input::MousePosition();
    const engine::Touch* button = Input::FindTouch(Mouse);
    if (!isHeld) {
        if (!IsOverTable(mouse)) return;
        if (!button)
            AimAt(mouse);
        else if (button->phase == TouchPhase::Began)
            Take(button->CameFrom());
        return;
    }
    if (Input::RightButtonWentDown() || !button || button->phase == TouchPhase::Cancelled)
        return match.shotInput.ResetMobileControlGesturesV191(); // the cue goes back, the chosen spin stays
    if (match.shotInput.IsSpinHeld()) { // the mouse moves the spin point, and the pull goes on from where it ends
        last = button->position;
        pointerAim.reset();
    } else {
        Draw(button->position);
    }
    if (button->phase != TouchPhase::Ended) return;
    isHeld = false;
    if (hasDrawn)
        match.shotInput.FinishPlayerPullAndShoot();
    else
        match.CancelPull(); // the chosen spin stays
}
