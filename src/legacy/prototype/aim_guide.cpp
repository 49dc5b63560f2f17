/*
 * Draws an aiming aid for a direction, power and spin. Create makes the pictures once and hides
 * them; Show sweeps a disc from the cue ball to its first contact and draws up to there, then
 * either a rebound or, through ShowBallAhead, the ways of both balls. Strip::Draw places and
 * scales each picture and switches it on. Show leaves pieces it has no use for as they were, so
 * Hide has to come first when the aim moves from a ball to a cushion.
 */
#include "legacy/prototype/aim_guide.h"

#include "engine/storage/assets.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_bootstrap.h"

using engine::Clamp01;
using engine::Vec2;
using engine::White;

namespace {

constexpr float GhostRadius = 0.94f * BallRadius, SweepFrom = 0.195f, Farthest = 9.5f;
constexpr float LineWidth = 0.016f, BeamHeight = 0.4f, BeamAlpha = 0.62f, ObjectBeamAlpha = 0.48f, BeamOverlap = 0.018f,
                ShortestBeam = 0.03f;
constexpr float MostTravel = 8, TravelResponse = 0.82f; // how far a stroke is shown to carry
constexpr float ArrowMost = 4.1f, ArrowLeast = 0.08f, ArrowInside = -0.0216f;

Vec2 UnitOr(Vec2 v, Vec2 otherwise) { return glm::length(v) > 0.01f ? glm::normalize(v) : otherwise; }

} // namespace

void AimGuide::Strip::Draw(Vec2 start, Vec2 way, float length, float thickness, const Color& color) const
{
    // The pivot is the middle of the left edge, so a picture turns and stretches from start. Only
    // the angle of way counts here, but Arrow::Draw also multiplies by it and needs a unit vector.
    const Vec2 size = picture->sprite->Size();
    picture->SetEnabled(length >= ShortestBeam);
    picture->color = color;
    picture->Pose().SetPosition({start, 0});
    picture->Pose().SetLocalRotation(engine::TurnZ(std::atan2(way.y, way.x) * engine::RadToDeg));
    picture->Pose().SetLocalScale({length / size.x, thickness / size.y, 1});
}

void AimGuide::Arrow::Draw(Vec2 start, Vec2 way, float length, float thickness, Vec2 headSize, const Color& color) const
{
    line.Draw(start, way, length, thickness, color);
    head.Draw(start + way * length, way, headSize.x, headSize.y, color.WithAlpha(std::min(color.a + 0.14f, 1.0f)));
}

AimGuide::Strip AimGuide::Add(const char* name, const char* picture, int order)
{
    const auto made = engine::Object::Create(name, parent)->Add<engine::SpriteRenderer>();
    made->sprite = engine::Sprite::Create(engine::Assets::Texture(picture), {.pivot = {0, 0.5f}});
    made->SetSortingOrder(order);
    all.push_back(made);
    return {made};
}

void AimGuide::Create(engine::Ref<engine::Object> owner)
{
    parent = owner;
    aimFinalBeam = Add("Original VRW Aim Assist Beam", "OriginalGame/aimFinalLine", 23);
    objectPowerBeam = Add("Original VRW Object Power Beam", "OriginalGame/aimFinalLine", 24);
    aimLine = Add("Aim Line", "OriginalGame/aimDashedLine", 25);
    continuationLine = Add("Predicted Line", "OriginalGame/aimDashedLine", 25);
    collisionMarker = Add("Original VRW Aim Collision", "OriginalGame/aimCollision", 26);
    targetArrow = {Add("VRW APK Target Arrow Line", "OriginalGame/aimArrowLine", 27),
                   Add("VRW APK Target Arrow Head", "OriginalGame/aimArrowHead", 27)};
    cueAfterArrow = {Add("VRW APK Cue Ball After Hit Arrow Line", "OriginalGame/aimArrowLine", 28),
                     Add("VRW APK Cue Ball After Hit Arrow Head", "OriginalGame/aimArrowHead", 28)};
    for (const Strip& dashes : {aimLine, continuationLine}) dashes.picture->mode = engine::SpriteRenderer::Mode::Tiled;
    Hide();
}

void AimGuide::Hide()
{
    for (const auto& picture : all) picture->SetEnabled(false);
}

void AimGuide::Dash(const Strip& line, Vec2 from, Vec2 to, float alpha) const
{
    const float length = glm::distance(from, to), scale = LineWidth / line.picture->sprite->Size().y;
    line.Draw(from, to - from, length, LineWidth, White.WithAlpha(alpha));
    // Draw has stretched the picture, so size and scale are set again after it. At a picture
    // height of 0.08 the scale is 0.2, and a length of 3 needs a tiled width of 15: more dashes,
    // not longer ones.
    line.picture->size = {length / scale, line.picture->sprite->Size().y};
    line.picture->Pose().SetLocalScale(scale);
}

void AimGuide::Mark(Vec2 place) const
{
    collisionMarker.Draw(place - Vec2(BallRadius, 0), {1, 0}, 2 * BallRadius, 2 * BallRadius, White);
}

void AimGuide::Show(Vec2 aim, float power, Vec2 spin)
{
    // p runs only from 0 to 0.5, so full power gives a travel of about 4.5.
    const float p = 0.5f * Clamp01(power), travel = p > 0.001f ? MostTravel * std::pow(p, TravelResponse) : 0;
    const Vec2 origin = game.cueBall->Place();
    std::vector<engine::Ref<PoolBall>> others;
    std::vector<Vec2> places;
    for (const auto& ball : game.balls)
        if (ball->Number != 0 && ball->IsInPlay()) {
            // Both lists grow together, so hit.ball, an index into places, also finds the ball in
            // others.
            others.push_back(ball);
            places.push_back(ball->Place());
        }
    SweepHit hit;
    const bool any = Sweep(game.table, places, origin + aim * SweepFrom, aim, GhostRadius, Farthest, hit);
    const Vec2 end = any ? hit.center : origin + aim * Farthest;
    // With a travel of 4.5 and a contact at 3, shown is 3 and left 1.5; a contact at 6 leaves
    // -1.5, which is clamped to 0 where it is used.
    const float distance = glm::distance(origin, end), shown = std::min(travel, distance), left = travel - distance;
    Dash(aimLine, origin + aim * BallRadius, end, 0.82f);
    aimFinalBeam.Draw(origin - aim * BeamOverlap, aim, shown, BeamHeight, White.WithAlpha(BeamAlpha));
    // At zero power the mark stands at the contact, so one can aim before drawing the cue; a weak
    // stroke moves it to where the travel ends.
    Mark(travel >= distance || power == 0 ? end : origin + aim * shown);
    if (any && hit.ball >= 0) return ShowBallAhead(*others[size_t(hit.ball)], end, aim, p, left, spin);
    if (!any) return;
    // Mirrors the aim at the contact's normal: (0.6, 0.8) against (0, -1) becomes (0.6, -0.8). The
    // small step along it keeps the second sweep from starting on the same contact.
    const Vec2 back = glm::normalize(aim - 2 * glm::dot(aim, hit.normal) * hit.normal), start = end + back * 0.035f;
    const float length = std::max(1.2f, 4 - 0.18f * hit.distance);
    SweepHit next;
    Sweep(game.table, places, start, back, GhostRadius, length, next); // no further than it can go
    Dash(continuationLine, start, start + back * next.distance, 0.46f);
    objectPowerBeam.Draw(start, back, std::clamp(left, 0.0f, next.distance), BeamHeight,
                         White.WithAlpha(ObjectBeamAlpha));
}

void AimGuide::ShowBallAhead(const PoolBall& ball, Vec2 center, Vec2 aim, float p, float left, Vec2 spin) const
{
    // The struck ball leaves along the line between the two centres at contact; if they all but
    // coincide, the aim stands in.
    const Vec2 place = ball.Place(), way = UnitOr(place - center, aim), start = place + way * (0.92f * BallRadius);
    const float full = std::min(1.0f, std::abs(glm::dot(way, aim))); // 1: a full hit, near 0: a thin cut
    Dash(continuationLine, start, start + way * ((1.15f + 3.2f * p) * (0.55f + 0.45f * full)), 0.55f);
    const float rest = std::max(0.0f, left) * (0.48f + 0.52f * full);
    const Color color = PoolBall::AimColorForBall(ball.Number);
    objectPowerBeam.Draw(place - way * BeamOverlap, way, rest, BeamHeight, color.WithAlpha(ObjectBeamAlpha));
    // When the struck ball would hardly move, the cue ball's arrow is left out as well.
    if (rest <= ArrowLeast) return;
    targetArrow.Draw(place + way * ArrowInside, way, std::min(rest, ArrowMost), 0.18f, {0.16f, 0.18f},
                     color.WithAlpha(0.52f));

    // A stunned ball leaves square to the other; spin bends that way.
    const float along = Clamp01(glm::dot(way, aim));
    const Vec2 side = way.x * aim.y - way.y * aim.x < 0 ? Vec2(way.y, -way.x) : Vec2(-way.y, way.x);
    // For way (1, 0) and aim (0.8, 0.6), side is (0, 1), to where the aim leans, and without spin
    // after is (0, 0.6).
    const Vec2 after = aim - way * along + aim * (0.72f * spin.y) + side * (0.56f * spin.x);
    const float strength = glm::length(after);
    // A full hit without spin leaves nothing here; returning also keeps the division below from
    // zero.
    if (strength < 0.09f) return;
    const Vec2 on = after / strength;
    cueAfterArrow.Draw(center + on * 0.035f, on, (0.55f + 2.6f * p) * (0.5f + 0.5f * Clamp01(strength)), 0.105f,
                       {0.14f, 0.16f}, White.WithAlpha(0.68f));
}
