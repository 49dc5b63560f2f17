#pragma once

#include "match/core/match_types.h"

#include <memory>

class AimSwing;
class MouseShot;
class ShotControls;
class SourceSpinControllerV237;
namespace engine {
struct Touch;
}

// What fingers do to aim, power and spin, in the three control modes. One finger owns one control until it is lifted;
// a finger that the system takes away never shoots.
class ShotInput {
public:
    explicit ShotInput(GameRebuildBootstrap& match);
    ~ShotInput();

    void CreateShotControls();
    void WatchPowerBar(bool isTableFree); // each frame, also while another has the touches
    void HandleShotInput();               // on the local player's turn, when nothing else took the touch
    void ResetMobileControlGesturesV191();
    bool HasMobileControlGestureV191() const;
    bool IsSpinHeld() const;
    bool ShotControlsReady() const; // the local side may shoot
    bool HasControls() const;       // then a phone shows them; a mouse needs none
    bool IsOverShotControls(Vec2 screen) const;

    void FinishPlayerPullAndShoot();
    void CancelPlayerPullWithoutShot();

    Ref<PrototypeBall> ObjectBallAt(Vec2 screen, float reach = 0) const; // the nearest one under or near a finger
    Vec2 WorldDirectionToScreen(Vec2 direction) const;
    Vec2 ScreenDirectionToWorld(Vec2 direction) const;

private:
    void GiveUpPull(const engine::Touch* finger);
    void HandlePro();
    bool IsForBar(const engine::Touch& touch) const;
    const engine::Touch* NewTouchElsewhere() const;
    void TakeBar();
    bool HandleBar();
    bool HandleSpin();
    bool HandleWheel();
    void HandlePrecise();
    bool HandleSpinDisc();
    void HandleTable(bool pulls);
    void PullOnTable(Vec2 screen, bool steers);
    void TurnAimWith(Vec2 screen);
    void AimAtTap(Vec2 screen);
    void SetSpin(Vec2 spin); // no farther from the middle than the cue allows
    void SetScreenAim(float radians);
    float ScreenAimAngle() const;
    Vec2 CueBallOnScreen() const;
    float BallPixels() const; // a ball's radius on the screen

    GameRebuildBootstrap& match;
    std::unique_ptr<AimSwing> swing;
    std::unique_ptr<MouseShot> mouse;
    std::unique_ptr<SourceSpinControllerV237> shiftSpin;
    Ref<ShotControls> controls;
    int aimFinger = -1, barFinger = -1, spinFinger = -1, wheelFinger = -1;
    int atBar = -1;                                 // came there, and waits until nobody else is at work
    Vec2 start{0, 0};                               // where the aiming finger came down
    float startPointerAngle = 0, startAimAngle = 0; // on the screen, around the cue ball
    bool maybeTap = false;
    Vec2 barStart{0, 0};
    bool letsAim = false;  // the thumb at the bar, until it draws
    bool hasDrawn = false; // farther than a tap may
    float wheelStartY = 0, wheelLastY = 0, wheelStartAngle = 0;
    struct Rules {
        int mode = -1;
        bool tapsAim = false, dragsAim = false;
        MatchTurn turn = MatchTurn::Player;
        bool operator==(const Rules&) const = default;
    } rules; // of the gesture that goes on
};
