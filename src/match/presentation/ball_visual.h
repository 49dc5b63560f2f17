#pragma once

#include "engine/graphics/material.h"
#include "match/core/match_types.h"

// How a ball looks: a lit sphere that rolls as far as the ball moves, over a tight dark shadow and a wide faint one.
class BallVisual final : public engine::Component {
public:
    static constexpr int Order = 31000; // after everything that moves balls

    BallVisual(PrototypeBall& ball, int level);
    void Awake() override;
    void FixedUpdate() override;
    void LateUpdate() override;

    // On its way into a pocket. Back on the table a ball looks as ever.
    struct PocketLook {
        float scale = 1, shade = 1;
        float fade = 1;
        float roll = 0; // degrees, about the line of sight
        bool underCloth = false, hidden = false;
    } pocketLook;
    float alpha = 1; // while it appears or fades away

    // Another drawing of the ball takes over, and follows what is told here.
    void Rest(bool on);
    Vec2 DrawnPosition() const; // between two steps of the simulation

    // Makes a lit ball of any square, its number towards the viewer. Snooker counts reds from 101 and colours by
    // their value from 202.
    static void Dress(engine::MeshRenderer& square, int number, int level);
    static const engine::Quat NumberUp; // turns the number on the wrap towards the viewer
    static Ref<Texture> WrapFor(int number, int level);
    static constexpr int ShadowOrder = 200, BallOrder = 210;
    static constexpr int UnderClothOrder = 13; // above the table's frame, whose picture holds the holes

private:
    void Roll(Vec2 position);
    Ref<PrototypeBall> ball;
    int level;
    Ref<engine::MeshRenderer> sphere;
    Ref<SpriteRenderer> contactShadow, softShadow;
    Vec2 lastPosition{0, 0}, stepStart{0, 0}, stepEnd{0, 0};
    engine::Quat turn;
    float putAt = -100;
    bool rests = false;
};
