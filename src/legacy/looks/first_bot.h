#pragma once

#include "legacy/looks/first_engine.h"
#include "match/core/match_types.h"

// Plays the computer's turns as the first computer player did: it thinks for a moment, turns the cue in jerks, swings
// past its aim and back, and strikes. With the ball in hand it carries the white to its place.
class FirstBot final : public engine::Component {
public:
    explicit FirstBot(GameRebuildBootstrap& match) : match(match) {}

    bool BeginTurn(); // false: this turn is not for it
    void Update() override;

private:
    enum class Phase { None, Think, BihWait, BihMove, ShotDelay, Rotate1, Hold, Rotate2, FireWait, Stroke };
    void Enter(Phase next);
    void StartBallInHand();
    void PlanShot(bool afterBallInHand);
    void ApplyAim(float angle);
    void Fire();
    void CallBlackPocket(const bot::Ghost& shot);

    GameRebuildBootstrap& match;
    VantrelBotAiV23 head;
    Phase phase = Phase::None;
    MatchTurn side = MatchTurn::Opponent;
    float phaseStart = 0, delay = 0;
    bot::Ghost placed;
    Vec2 carryFrom{0, 0}, carryTo{0, 0};
    float carrySeconds = 0;

    // World angles, in radians.
    float startAngle = 0, deltaAngle = 0, overshootAngle = 0, finalAngle = 0, visualAngle = 0;
    float rotate1 = 0, rotate2 = 0, lastStep = 0;
    float power = 0; // 0 to 100
    Vec2 spin{0, 0};
};
