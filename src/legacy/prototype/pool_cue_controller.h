#pragma once

#include "engine/core/component.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "legacy/prototype/aim_guide.h"

class PoolBootstrap;

// The cue. With the mouse one points to aim, drags back and lets go; a finger turns it sideways and draws it downwards.
// Strips and pads on the screen set the same power and spin.
class PoolCueController final : public engine::Component {
public:
    explicit PoolCueController(PoolBootstrap& game) : game(game), guide(game) {}

    void Awake() override;
    void Update() override;
    void LateUpdate() override; // after everybody who aims

    bool listens = true; // to mouse and fingers; not while the computer plays or a menu is open
    bool isHeld = false; // an author drags something of the table
    engine::Vec2 aimDirection{1, 0};
    float power = 0;                           // 0 to 1: how far it is drawn back
    engine::Vec2 Spin() const { return spin; } // x: to the right, y: follow; as long as 1 at most
    void SetSpin(engine::Vec2 value);
    bool IsSpinEdited() const { return spinFrom.has_value(); } // by Shift or a second finger

    void Shoot();
    void ForceReady(); // for the next shot
    static float EvaluateOriginalImpulse(float p);

private:
    struct Pull {
        engine::Vec2 start;
        engine::Vec2 aim;
    };
    void PlaceCueBall();
    void EditSpin(bool canShoot);
    void FollowFinger(const engine::Touch& touch, bool canShoot);
    void FollowMouse(bool canShoot);
    engine::Vec2 WorldPoint(engine::Vec2 screen) const;

    PoolBootstrap& game;
    AimGuide guide;
    engine::Ref<engine::SpriteRenderer> stick;
    engine::Vec2 spin{0, 0};
    std::optional<Pull> mousePull, fingerPull;
    bool aimIsFixed = false;               // by a click, so that the mouse may go to the strip of power
    std::optional<engine::Vec2> idleMouse; // where it lay when a finger aimed: only a mouse that moves aims
    struct SpinEdit {
        engine::Vec2 start, spin;
    };
    std::optional<SpinEdit> spinFrom;
};
