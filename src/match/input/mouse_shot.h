#pragma once

#include "match/core/match_types.h"

#include <optional>

// How players at a desk shoot. The aim points to the free mouse; a press and a push along the aim draw the cue, a move
// aside steers, letting go strikes. The right button puts the cue back.
class MouseShot {
public:
    explicit MouseShot(GameRebuildBootstrap& match) : match(match) {}

    void HandleAimingAndShotInput();
    bool IsHeld() const { return isHeld; }
    void Release() { isHeld = false; }

private:
    bool IsOverTable(Vec2 mouse) const;
    void AimAt(Vec2 mouse);
    void Take(Vec2 mouse);
    void Draw(Vec2 mouse);
    void Steer(Vec2 around); // the mouse, seen from the cue ball
    Vec2 CueBallOnScreen() const;

    GameRebuildBootstrap& match;
    bool isHeld = false, hasDrawn = false;
    Vec2 last{0, 0};                 // where the mouse was
    float travel = 0;                // how far it was pushed, in units of the page
    std::optional<float> pointerAim; // the aim's angle from the mouse's, around the ball; none close to it
};
