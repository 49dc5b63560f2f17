/*
 * Shows a disc of the table as a ball and plays its fall into a pocket. The disc holds the motion;
 * the ball remembers where it was before the last step and draws itself between there and now.
 * BeforeStep must therefore run before the discs move and Show after them. BeginPocketSink takes
 * the disc off the table and hands the picture to the routine Sink, and ResetTo brings both back
 * from any state.
 */
#include "legacy/prototype/pool_ball.h"

#include "engine/core/easing.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "kit/plate.h"
#include "legacy/prototype/pool_bootstrap.h"

using engine::Color;
using engine::Vec2;

namespace {

constexpr float RestSpeed = 0.002f, RestTurning = 0.05f;
constexpr float RimShare = 0.82f, RimTurn = 0.34f, RimScale = 0.9f, LastAlpha = 0.15f;
constexpr float KnockFromSpeed = 2.7f, FallVolume = 0.85f;
constexpr float ShadowSize = 0.5f;

} // namespace

Color PoolBall::AimColorForBall(int number)
{
    constexpr uint32_t Colors[] = {0xffffff, 0xeecc23, 0x2a63be, 0xbe3131, 0x763e95,
                                   0xe17e21, 0x2c8148, 0x893030, 0x232323};
    // A striped ball has the colour of the solid one eight below it: 9 takes entry 1 and 15 takes
    // entry 7, while 8 keeps its own.
    return Color::Hex(Colors[number > 8 ? number - 8 : number]);
}

bool PoolBall::IsOnTable() const { return Owner().IsActive(); }
Vec2 PoolBall::Place() const { return Vec2(Pose().Position()); }

void PoolBall::Awake()
{
    renderer = Owner().Add<engine::SpriteRenderer>();
    renderer->sprite = engine::Assets::Sprite("OriginalGame/Balls/ball_" + std::to_string(Number));
    // Without its picture a ball becomes a plain disc in its colour, so the game can still be
    // played.
    if (!renderer->sprite) renderer->sprite = kit::Plate({64, 64}, {32, {{0, AimColorForBall(Number)}}});
    renderer->SetSortingOrder(PoolBootstrap::BallSortingOrder);
    // Scaled by the picture's own width, so a ball is as wide as its disc whatever size the
    // picture has. Sink and ResetTo start from this scale.
    normalScale = engine::Vec3(2 * BallRadius / renderer->sprite->Size().x);
    Pose().SetLocalScale(normalScale);
    // As a sibling it does not follow the ball, so Show has to move it and the pocket code has to
    // switch it off and on.
    shadow = engine::Object::Create("Shadow", Owner().Parent())->Add<engine::SpriteRenderer>(); // it never turns
    shadow->sprite = engine::Assets::Sprite("OriginalGame/Balls/shadow");
    shadow->Pose().SetLocalScale(ShadowSize / shadow->sprite->Size().x);
    shadow->SetSortingOrder(PoolBootstrap::BallSortingOrder - 1);
    // Has to be set before the first Show, which with a share of 0 draws the ball exactly there.
    placeBefore = game.discs.Place(Body);
    Show(0);
}

void PoolBall::BeforeStep()
{
    placeBefore = game.discs.Place(Body);
    if (glm::length(game.discs.Velocity(Body)) <= RestSpeed) game.discs.SetVelocity(Body, {0, 0});
    if (std::abs(game.discs.Turning(Body)) < RestTurning) game.discs.SetTurning(Body, 0);
}

void PoolBall::Show(float share)
{
    // A share of 0 is the place before the last step, 1 the present one, and 0.25 a quarter of the
    // way. The angle is not blended.
    Pose().SetPosition({engine::Lerp(placeBefore, game.discs.Place(Body), share), 0});
    shadow->Pose().SetPosition(Pose().Position() + engine::Vec3(0.035f, -0.06f, 0));
    Turn(game.discs.Angle(Body));
}

void PoolBall::Turn(float degrees) { Pose().SetLocalRotation(engine::TurnZ(degrees)); }

void PoolBall::BeginPocketSink(const PoolPocket& pocket)
{
    // A ball already sinking or gone is left alone, so a pocket that reports it twice starts one
    // fall.
    if (!IsInPlay()) return;
    IsPocketing = true;
    // Read before TakeOff, while the disc is still on the table. Show(1) then puts the picture at
    // the disc's real place, where Sink starts.
    const Vec2 velocity = game.discs.Velocity(Body);
    Show(1);
    game.discs.TakeOff(Body);
    shadow->SetEnabled(false);
    // Slow balls drop without a knock. At 2.7 the volume is 0.35 + 0.16 = 0.51, and it is full
    // from about 10.8.
    if (const float speed = glm::length(velocity); speed >= KnockFromSpeed)
        game.Play("PocketOriginal/pocket/pocketHit", engine::Clamp01(0.35f + 0.06f * speed));
    sinking = StartRoutine(Sink(pocket, velocity));
}

// Across the mouth first, then down: smaller, darker and below the frame.
engine::Routine PoolBall::Sink(PoolPocket pocket, Vec2 velocity)
{
    // The pocket comes by value, because the routine lives on over many frames after the caller's
    // reference may have gone.
    const Vec2 start = Place(), toCenter = pocket.center - start;
    // A ball that hardly moves heads for the pocket's centre, and one lying right on it goes down
    // the screen, so a zero vector is never normalized.
    Vec2 way = glm::length(velocity) > 0.01f ? velocity : toCenter;
    way = glm::length(way) > 0 ? glm::normalize(way) : Vec2(0, -1);
    const Vec2 rim = start + toCenter * RimShare, end = pocket.center + way * pocket.travelPastCenter;
    // The sign of the cross product tells on which side of its way the pocket's centre lies, and
    // the ball turns towards that side.
    const float side = way.x * toCenter.y - way.y * toCenter.x >= 0 ? 1.0f : -1.0f;
    const float turn = side * pocket.rotationTurns * 360, firstAngle = game.discs.Angle(Body);
    const auto pose = [&](Vec2 place, float turned, float scale) {
        Pose().SetPosition({place, 0});
        Turn(firstAngle + turned * turn);
        Pose().SetLocalScale(normalScale * scale);
    };
    // A phase of zero seconds skips its loop, so nothing is divided by zero.
    for (float t = 0; t < pocket.rimPhaseSeconds; t += engine::Time::Delta()) {
        const float e = engine::EaseOutCubic(t / pocket.rimPhaseSeconds);
        pose(engine::Lerp(start, rim, e), RimTurn * e, engine::Lerp(1, RimScale, e));
        co_await engine::NextFrame();
    }
    game.Play("PocketOriginal/pocket/pocketFall", FallVolume);
    for (float t = 0; t < pocket.dropPhaseSeconds; t += engine::Time::Delta()) {
        // At c = 0 this phase begins exactly at the rim, with the turn and scale the first one was
        // heading for.
        const float c = t / pocket.dropPhaseSeconds, e = engine::SmoothStep(0, 1, c);
        pose(engine::Lerp(rim, end, e), engine::Lerp(RimTurn, 1, e), engine::Lerp(RimScale, pocket.finalScaleRatio, e));
        const float light = engine::Lerp(1, pocket.finalBrightness, e);
        renderer->color = {light, light, light, engine::Lerp(1, LastAlpha, (e - 0.65f) / 0.35f)};
        // From here on the frame's picture covers the ball.
        if (c >= pocket.goUnderFrameAt) renderer->SetSortingOrder(PoolBootstrap::TableFrameSortingOrder - 1);
        co_await engine::NextFrame();
    }
    // Being inactive is what takes it off the table for IsOnTable. IsPocketing stays set until
    // ResetTo.
    Owner().SetActive(false);
}

void PoolBall::ResetTo(Vec2 position)
{
    // Stopped first, or a fall still running would go on shrinking and darkening the ball after it
    // was put back.
    sinking.Stop();
    IsPocketing = false;
    Owner().SetActive(true);
    Pose().SetLocalScale(normalScale);
    renderer->color = engine::White;
    renderer->SetSortingOrder(PoolBootstrap::BallSortingOrder);
    game.discs.Put(Body, position);
    // Otherwise the next Show would draw the ball sliding in from its old place.
    placeBefore = position;
    shadow->SetEnabled(true);
    Show(1);
}
