#pragma once

#include "engine/graphics/camera.h"
#include "match/presentation/ball_visual.h"

#include <array>

struct HQ2DBallTuningSettings;

// The earlier drawings of the balls.
enum class BallStyle { Today, LitSpheres, Flat, FineSpheres, NineBallSkins, NineBallSprites, Rolling, SixParts };

// Gives all balls of a match one look.
bool HasBallsToDress(const GameRebuildBootstrap& match);
void DressBalls(GameRebuildBootstrap& match, BallStyle style);
bool IsOffered(BallStyle style, int level); // two looks have pictures for 9-ball only
// A ball in that look, for menus. None in the frame in which it is first asked for.
Ref<Texture> PortraitOf(BallStyle style, int level);

// One ball in an earlier look. It follows the ball and rolls with it, and does on the way into a pocket what today's
// drawing is told to do, which rests meanwhile.
class OlderBall final : public engine::Component {
public:
    static constexpr int Order = BallVisual::Order + 1;

    OlderBall(PrototypeBall& ball, BallVisual& today, BallStyle style, int level)
        : ball(&ball), today(&today), style(style), level(level)
    {
    }
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    void AddSphere(const char* shader, Ref<Texture> wrap, int rings, int columns);
    void AddStudio();
    void AddNumberDiscs();
    Ref<SpriteRenderer> AddSprite(const char* name, Ref<Sprite> sprite, int order) const;
    const HQ2DBallTuningSettings& Tuning() const;
    void Roll(Vec2 position, float radius);
    void ShowDiscs(bool shown) const;

    Ref<PrototypeBall> ball;
    Ref<BallVisual> today;
    BallStyle style;
    int level;

    Ref<Object> parts; // below the ball
    Ref<engine::Renderer> body;
    Ref<SpriteRenderer> shadow, shine;
    struct Disc {
        Ref<engine::Renderer> plate;
        Ref<engine::WorldText> number;
    };
    std::array<Disc, 2> discs;

    // A room of its own, where a camera takes the sphere's picture whenever it has turned.
    Ref<Object> studio;
    Ref<engine::Camera> camera;
    Ref<engine::RenderTarget> film;
    Ref<engine::Renderer> sitter;

    Vec2 lastPosition{0, 0};
    engine::Quat turn{1, 0, 0, 0};
    Vec3 rollRadians{0, 0, 0}; // of the flat ball
    bool hasTurned = true;
};
