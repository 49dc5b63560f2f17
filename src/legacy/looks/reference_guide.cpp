/*
 * Draws an aim guide from sprites that are made once and then moved, stretched and switched on or
 * off. In each LateUpdate everything is hidden first; then, if today's view says that it would be
 * visible, UpdateGuide looks for the first contact and shows the pieces that suit it. The object
 * of today's view is inactive as long as this guide lives, but the view is still asked, so it must
 * outlast the guide's updates. The directions of the cue ball's arrow come from
 * ApplySpinToDirection.
 */
#include "legacy/looks/reference_guide.h"

#include "engine/data/log.h"
#include "engine/storage/assets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/input/aim_line.h"
#include "match/presentation/aim_guide.h"
#include "match/presentation/ball_sizes.h"

#include <algorithm>

using engine::Assets;
using Contact = OriginalCueBallView::Contact;

namespace {

constexpr float MaxGuideDistance = 5.6f;
constexpr float CueLineWidthRatio = 1.0190113f, InfiniteLineWidthRatio = 0.14343643f,
                TargetLineWidthRatio = 0.9292035f; // of a ball's radius
constexpr int GuideOrder = 14;                     // on the cloth, below the balls
constexpr float MostLost = 0.7f;                   // of the way back from a cushion, by spin
constexpr float HollowOfTip = 0.3f;                // how far behind its middle the tip begins, of its height
constexpr Color Gold{1, 0.61f, 0}, Yellow{254 / 255.0f, 244 / 255.0f, 54 / 255.0f, 0.35f};

// A strip along x, white, that fades from one end to the other and is soft at its long edges.
Ref<Sprite> Strip(float from, float to)
{
    constexpr int Along = 32, Across = 8;
    const auto texture = Texture::Create(Along, Across);
    const auto pixels = texture->Edit();
    for (int y = 0; y < Across; ++y)
        for (int x = 0; x < Along; ++x) {
            // The clear outer rows make the long edges soft when the strip is scaled.
            const float edge = y == 0 || y == Across - 1 ? 0 : 1;
            const float alpha = engine::Lerp(from, to, float(x) / (Along - 1)) * edge;
            pixels[size_t(y * Along + x)] = {255, 255, 255, uint8_t(alpha * 255)};
        }
    // The pivot is in the middle of the left end, so a line is placed at its start and grows
    // forwards.
    return Sprite::Create(texture, {.pivot = {0, 0.5f}});
}

Ref<Sprite> Dashes()
{
    // 10 of the 16 pixels are opaque and 6 clear, which makes one dash and one gap for tiling.
    constexpr int Along = 16;
    const auto texture = Texture::Create(Along, 1, {255, 255, 255, 0});
    for (int x = 0; x < Along * 5 / 8; ++x) texture->Edit()[size_t(x)].a = 255;
    return Sprite::Create(texture, {.pivot = {0, 0.5f}});
}

// Grows in proportion to the spin, which the cushion case in UpdateGuide relies on. Shot (1, 0)
// with spin (0.1, 0.5) gives (0.21, 0.4): side spin weighs far more than top spin.
Vec2 SpinBend(Vec2 shot, Vec2 spin) { return shot * (0.42f * spin.y) + Vec2(-shot.y, shot.x) * (4 * spin.x); }

float AngleOf(Vec2 direction) { return std::atan2(direction.y, direction.x) * engine::RadToDeg; }

} // namespace

void ReferenceAimGuide::SmoothArrow::SetVisible(bool on) const
{
    stem->SetEnabled(on);
    tip->SetEnabled(on);
}

void ReferenceAimGuide::SmoothArrow::Set(Vec2 start, Vec2 direction, float length, float radius) const
{
    // The least length leaves room for a stem behind the tip, however short the arrow.
    length = std::max(length, 1.25f * radius);
    const float width = std::max(0.16f * radius, 0.012f), tipWidth = 3.15f * width, tipHeight = 1.2f * tipWidth;
    const engine::Quat turn = engine::TurnZ(AngleOf(direction));
    const Vec2 stemSize = stem->sprite->Size(), tipSize = tip->sprite->Size(), end = start + direction * length;
    stem->Pose().SetPosition({start.x, start.y, -0.056f});
    stem->Pose().SetLocalRotation(turn);
    // The stem stops short of the end, under the tip. With radius 0.1 the tip is about 0.06 high
    // and the stem ends 0.018 early.
    stem->Pose().SetLocalScale({(length - HollowOfTip * tipHeight) / stemSize.x, width / stemSize.y, 1});
    tip->Pose().SetPosition({end.x, end.y, -0.058f});
    tip->Pose().SetLocalRotation(turn);
    tip->Pose().SetLocalScale({tipHeight / tipSize.x, tipWidth / tipSize.y, 1});
    SetVisible(true);
}

Ref<SpriteRenderer> ReferenceAimGuide::Add(const char* name, Ref<Sprite> sprite, const Color& color, int order) const
{
    const auto made = Object::Create(name, root)->Add<SpriteRenderer>();
    made->sprite = sprite;
    made->color = color;
    made->SetSortingOrder(GuideOrder + order);
    made->SetEnabled(false);
    return made;
}

void ReferenceAimGuide::Awake()
{
    root = Object::Create("REFERENCE AIM GUIDE");
    // Static, so later guides share these textures instead of drawing them again.
    static const Ref<Sprite> fading = Strip(90 / 255.0f, 10 / 255.0f), even = Strip(1, 1), dashed = Dashes();
    const auto tip = Assets::Sprite("vantrelglobal/Texture2D/Triangle_0");
    cueLine = Add("ORIGINAL CueBallLine", fading, engine::White, 0);
    targetLine = Add("ORIGINAL TargetBallLine", fading, Yellow.WithAlpha(1), 0);
    dashes = Add("ORIGINAL AimInfiniteLine", dashed, {1, 1, 1, 0.7f}, 1);
    dashes->mode = SpriteRenderer::Mode::Tiled;
    ghost = Add("ORIGINAL BallAimCircle", Assets::Sprite("vantrelglobal/Texture2D/dotAim"), {1, 1, 1, 190 / 255.0f}, 2);
    cueArrow = {Add("ORIGINAL Cue Arrow", even, {1, 1, 1, 0.98f}, 3),
                Add("ORIGINAL Cue Arrow Tip", tip, {1, 1, 1, 228 / 255.0f}, 4)};
    targetArrow = {Add("ORIGINAL Target Arrow", even, Gold, 3),
                   Add("ORIGINAL Target Arrow Tip", tip, Gold.WithAlpha(228 / 255.0f), 4)};
    match.aimLine.originalCueBallView->Owner().SetActive(false);
    engine::LogInfo("VANTREL V75 AIM: original Assets1/Assets2 guide loaded.");
}

void ReferenceAimGuide::OnDestroy()
{
    if (root) engine::Destroy(root);
    // The view may be gone already when the match is taken down. Otherwise it gets its place back.
    if (match.aimLine.originalCueBallView) match.aimLine.originalCueBallView->Owner().SetActive(true);
}

void ReferenceAimGuide::SetLine(SpriteRenderer& line, Vec2 from, Vec2 direction, float length, float width) const
{
    const Vec2 size = line.sprite->Size();
    line.SetEnabled(true);
    line.Pose().SetPosition({from.x, from.y, -0.04f});
    line.Pose().SetLocalRotation(engine::TurnZ(AngleOf(direction)));
    // A tiled sprite gets its length through size, which repeats the dashes; scaling would stretch
    // them.
    if (line.mode == SpriteRenderer::Mode::Tiled) {
        line.Pose().SetLocalScale({1, width / size.y, 1}); // dashes keep their length
        line.size = {length, size.y};
    } else {
        line.Pose().SetLocalScale({length / size.x, width / size.y, 1});
    }
}

void ReferenceAimGuide::SetVisible(bool on) const
{
    for (const auto& piece : {cueLine, targetLine, dashes, ghost}) piece->SetEnabled(on);
    cueArrow.SetVisible(on);
    targetArrow.SetVisible(on);
}

// Returns a unit vector, except when base and bend cancel out: then there is no direction to
// normalize, and base comes back as it is.
Vec2 ReferenceAimGuide::ApplySpinToDirection(Vec2 base, Vec2 shot, Vec2 spin)
{
    const Vec2 bent = base + SpinBend(shot, spin);
    return glm::length(bent) > 1e-4f ? glm::normalize(bent) : base;
}

void ReferenceAimGuide::LateUpdate()
{
    // Clears what the last frame showed, such as a target arrow when the aim has moved from a ball
    // to a cushion.
    SetVisible(false);
    if (match.aimLine.originalCueBallView->IsVisible()) UpdateGuide();
}

void ReferenceAimGuide::UpdateGuide()
{
    const float radius = std::max(match.ballSizes.GameplayBallRadius(), 0.03f);
    // Without an aim the guide points to the right, since a zero vector can't be normalized.
    const Vec2 aim = glm::length(match.aimDirection) > 1e-4f ? glm::normalize(match.aimDirection) : Vec2(1, 0),
               cue = match.cueBallBody->Position();
    const Contact contact = OriginalCueBallView::FindFirstContact(match, aim);
    // A contact closer than 1.25 radii or farther than 5.6 is drawn at that limit, and the ghost
    // ball and the arrows start from there too.
    const float travel = std::clamp(contact.travel, 1.25f * radius, MaxGuideDistance);
    const Vec2 stop = cue + aim * travel;
    SetLine(*cueLine, cue, aim, travel, CueLineWidthRatio * radius);
    // Runs 4.25 radii beyond the stop: with radius 0.1 and a travel of 2 it is 2.425 long.
    SetLine(*dashes, cue, aim, std::min(travel + 4.25f * radius, MaxGuideDistance),
            std::max(InfiniteLineWidthRatio * radius, 0.006f));
    ghost->SetEnabled(contact.kind != Contact::Kind::None);
    ghost->Pose().SetPosition({stop.x, stop.y, -0.05f});
    ghost->Pose().SetLocalScale(2.06f * radius / ghost->sprite->Size().x);

    const float spinArrow = (2.2f + 0.7f * std::min(glm::length(match.spinValue), 1.0f)) * radius;
    if (contact.kind == Contact::Kind::Cushion) {
        // The normal may point to either side of the cushion. Inward is turned against the aim,
        // and the reflection is the same for both.
        const Vec2 inward = contact.normal * (glm::dot(aim, contact.normal) > 0 ? -1.0f : 1.0f),
                   back = glm::reflect(aim, contact.normal);
        // However strong the spin is, no ball leaves through the cushion.
        const float away = glm::dot(back, inward), lost = -glm::dot(SpinBend(aim, match.spinValue), inward),
                    part = lost > 0 ? std::min(MostLost * away / lost, 1.0f) : 1;
        // With away 0.5 and lost 1, part is 0.35: the spin takes 0.35 of the 0.5 and 0.15 still
        // leads off the cushion. Spin that doesn't pull towards the cushion counts in full.
        const Vec2 way = ApplySpinToDirection(back, aim, match.spinValue * part);
        cueArrow.Set(stop, way, spinArrow, radius);
    } else if (contact.kind == Contact::Kind::Ball && contact.ball) {
        const Vec2 target = contact.ball->Position(), line = glm::normalize(target - stop);
        // 1 for a full hit and near 0 for the thinnest cut. At 0.5 the line is 2.15 radii long and
        // the arrow 2.9.
        const float straight = engine::Clamp01(glm::dot(line, aim));
        SetLine(*targetLine, target, line, engine::Lerp(1.8f, 2.5f, straight) * radius, TargetLineWidthRatio * radius);
        targetArrow.Set(target, line, engine::Lerp(2.55f, 3.25f, straight) * radius, radius);
        const Vec2 rest = aim - line * glm::dot(aim, line); // what the cue ball keeps
        // A full hit leaves the cue ball no direction of its own. The tiny sideways vector stands
        // in, so small that spin outweighs it: top spin of 0.5 adds 0.21 along the aim.
        const Vec2 side = glm::length(rest) > 1e-3f ? glm::normalize(rest) : Vec2(-line.y, line.x) * 0.001f;
        cueArrow.Set(stop, ApplySpinToDirection(side, aim, match.spinValue), spinArrow, radius);
    }
}
