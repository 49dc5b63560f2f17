#pragma once

#include "engine/core/component.h"
#include "engine/graphics/renderer.h"
#include "legacy/prototype/table_bodies.h"

class PoolBootstrap;

// A ball of the older game: a flat picture that lies where its disc slides, and drops into pockets.
class PoolBall final : public engine::Component {
public:
    PoolBall(PoolBootstrap& game, int number, int body) : Number(number), Body(body), game(game) {}
    static engine::Color AimColorForBall(int number);

    const int Number; // 0: the cue ball
    const int Body;   // of the discs
    bool IsPocketing = false;
    bool IsOnTable() const; // a sinking one still is
    bool IsInPlay() const { return IsOnTable() && !IsPocketing; }

    void Awake() override;
    void BeforeStep();      // what hardly moves comes to rest
    void Show(float share); // between the last two steps
    void BeginPocketSink(const PoolPocket& pocket);
    void ResetTo(engine::Vec2 position);
    engine::Vec2 Place() const;

private:
    engine::Routine Sink(PoolPocket pocket, engine::Vec2 velocity);
    void Turn(float degrees);

    PoolBootstrap& game;
    engine::Ref<engine::SpriteRenderer> renderer, shadow;
    engine::Vec3 normalScale{1, 1, 1};
    engine::Vec2 placeBefore{0, 0};
    engine::RoutineHandle sinking;
};
