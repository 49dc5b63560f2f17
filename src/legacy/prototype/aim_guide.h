#pragma once

#include "engine/core/object.h"
#include "engine/graphics/renderer.h"

class PoolBall;
class PoolBootstrap;

// What the cue ball will touch first, and where both go on: dashed lines, beams as long as the stroke carries, a ring
// at the contact and two arrows. It looks ahead with one sweep and simulates nothing.
class AimGuide {
public:
    explicit AimGuide(PoolBootstrap& game) : game(game) {}
    void Create(engine::Ref<engine::Object> parent);
    void Hide();
    void Show(engine::Vec2 aim, float power, engine::Vec2 spin);

private:
    using Vec2 = engine::Vec2;
    using Color = engine::Color;
    // A picture that is stretched from a point along a direction.
    struct Strip {
        engine::Ref<engine::SpriteRenderer> picture;
        void Draw(Vec2 start, Vec2 way, float length, float thickness, const Color& color) const;
    };
    struct Arrow {
        Strip line, head;
        void Draw(Vec2 start, Vec2 way, float length, float thickness, Vec2 headSize, const Color& color) const;
    };
    Strip Add(const char* name, const char* picture, int order);
    void Dash(const Strip& line, Vec2 from, Vec2 to, float alpha) const;
    void Mark(Vec2 place) const;
    void ShowBallAhead(const PoolBall& ball, Vec2 center, Vec2 aim, float power, float left, Vec2 spin) const;

    PoolBootstrap& game;
    engine::Ref<engine::Object> parent;
    std::vector<engine::Ref<engine::SpriteRenderer>> all;
    Strip aimLine, continuationLine, aimFinalBeam, objectPowerBeam, collisionMarker;
    Arrow targetArrow, cueAfterArrow;
};
