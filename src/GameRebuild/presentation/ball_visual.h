#pragma once

#include "GameRebuild/match/match_types.h"
#include "GameRebuild/match/prototype_ball.h"
#include "engine/graphics/material.h"

// How a ball looks: a lit sphere that rolls as far as the ball moves, over a tight dark shadow and a wide faint one.
class BallVisual final : public engine::Component {
public:
    static constexpr int Order = 31000; // after everything that moves balls

    BallVisual(PrototypeBall& ball, int level) : ball(&ball), level(level) {}
    void Awake() override;
    void LateUpdate() override;

    // For a ball that drops into a pocket: smaller, darker, over the hole but below balls on the table.
    void SetFall(float scale, float light, float alpha);

    static Ref<Texture> WrapFor(const PrototypeBall& ball, int level);
    static constexpr int ShadowOrder = 200, BallOrder = 210, FallingOrder = 13;

private:
    void Roll();
    Ref<PrototypeBall> ball;
    int level;
    Ref<engine::MeshRenderer> sphere;
    Ref<SpriteRenderer> contactShadow, softShadow;
    Vec2 lastPosition{0, 0};
    engine::Quat turn;
    float fallScale = 1, fallLight = 1, fallAlpha = 1;
};
