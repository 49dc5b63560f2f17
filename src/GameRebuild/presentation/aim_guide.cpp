#include "GameRebuild/presentation/aim_guide.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/aim_colors.h"
#include "engine/storage/assets.h"

#include <algorithm>

using physics::VantrelGlobalPhysics;

namespace {

constexpr int GuideOrder = 18; // below the balls
constexpr float Farthest = 13.125f;
constexpr float LineWidth = 0.11f, PathWidth = 0.09f;      // of a ball's diameter
constexpr float DashLength = 0.5f, DashGap = 0.42f;        // ball diameters
constexpr float PathPerSpeed = 0.105f, LongestPath = 4.2f; // ball diameters for each pixel a tick
constexpr const char* Folder = "vantrelglobal/Texture2D/";

// White with clear long edges: a line of it is smooth at every angle.
Ref<Sprite> SmoothLine()
{
    static const auto sprite = [] {
        constexpr int Across = 8;
        const auto texture = Texture::Create(1, Across, {255, 255, 255, 255});
        const auto pixels = texture->Edit();
        pixels[0].a = pixels[Across - 1].a = 0;
        return Sprite::Create(texture, {}, "Smooth Line");
    }();
    return sprite;
}

} // namespace

void OriginalCueBallView::Awake()
{
    line = Add("SOURCE AIM Main Body", nullptr, -0.32f);
    ghost = Add("SOURCE AIM Collision - dotAim", "dotAim", -0.34f);
    for (auto& dash : dashes) dash = Add("SOURCE AIM Dashed", nullptr, -0.30f);
    cuePath = {Add("SOURCE AIM Cue Path - aimBig", "aimBig", -0.35f), Add("SOURCE AIM Cue Shaft", nullptr, -0.36f),
               Add("SOURCE AIM Cue Arrow", "Triangle_0", -0.37f)};
    targetPath = {Add("SOURCE AIM Target Path - aimBigT", "aimBigT", -0.35f),
                  Add("SOURCE AIM Target Shaft", nullptr, -0.36f),
                  Add("SOURCE AIM Target Arrow", "Triangle_0", -0.37f)};
}

Ref<SpriteRenderer> OriginalCueBallView::Add(const char* name, const char* picture, float z) const
{
    const auto piece = Object::Create(name, &Owner())->Add<SpriteRenderer>();
    piece->sprite = picture ? engine::Assets::Sprite(std::string(Folder) + picture) : SmoothLine();
    if (!piece->sprite) piece->sprite = Sprite::White();
    piece->SetSortingOrder(GuideOrder);
    piece->Pose().SetLocalPosition({0, 0, z});
    piece->SetEnabled(false);
    return piece;
}

void OriginalCueBallView::SetVisible(bool on)
{
    if (on) return;
    for (const auto& piece : {line, ghost}) piece->SetEnabled(false);
    for (const auto& dash : dashes) dash->SetEnabled(false);
    HidePath(cuePath);
    HidePath(targetPath);
}

void OriginalCueBallView::HidePath(const Path& path) const
{
    for (const auto& piece : {path.streak, path.shaft, path.head}) piece->SetEnabled(false);
}

void OriginalCueBallView::PlaceLine(SpriteRenderer& piece, Vec2 from, Vec2 to, float width, const Color& color) const
{
    const Vec2 way = to - from, middle = (from + to) * 0.5f, size = piece.sprite->Size();
    piece.SetEnabled(glm::length(way) > 1e-3f);
    piece.color = color;
    piece.Pose().SetPosition({middle.x, middle.y, piece.Pose().Position().z});
    piece.Pose().SetLocalRotation(engine::TurnZ(std::atan2(way.y, way.x) * engine::RadToDeg));
    piece.Pose().SetLocalScale({glm::length(way) / size.x, width / size.y, 1});
}

// A ball stops the cue ball where both just touch; of two at the same distance the earlier in the list counts.
OriginalCueBallView::Contact OriginalCueBallView::FindFirstContact(const GameRebuildBootstrap& match, Vec2 direction)
{
    Contact found;
    const Vec2 from = match.cueBallBody->Position();
    const float radius = match.GameplayBallRadius(), touch = 2 * radius;
    found.travel = Farthest;
    if (const physics::VRXTableWorld* table = match.RuntimeTableWorld()) {
        const auto cast = table->CastAim(ToPhysics(from), ToPhysics(direction), radius, touch, Farthest);
        if (cast.Kind != physics::AimStopKind::None) {
            found.travel = cast.Travel;
            found.kind = cast.Kind == physics::AimStopKind::Wall ? Contact::Kind::Cushion : Contact::Kind::Pocket;
            found.normal = ToEngine(cast.Normal);
        }
    }
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        if (ball->IsCueBall() || !ball->IsOnTable()) continue;
        const Vec2 to = ball->Position() - from;
        const float along = glm::dot(to, direction), aside = glm::dot(to, to) - along * along;
        if (along <= 0 || aside > touch * touch) continue;
        const float travel = along - std::sqrt(touch * touch - aside);
        if (travel < 0 || travel > found.travel || (found.ball && travel >= found.travel)) continue;
        found.travel = travel;
        found.kind = Contact::Kind::Ball;
        found.ball = ball;
    }
    found.ghost = from + direction * found.travel;
    if (found.ball) found.normal = glm::normalize(found.ball->Position() - found.ghost);
    return found;
}

float OriginalCueBallView::ImpactSpeed(float power, int cuePower, float travel) const
{
    const float pixel = match.RuntimePlusSourcePixelWorld();
    const auto velocity = VantrelGlobalPhysics::BuildShotVelocity({1, 0}, power, float(cuePower) / 8, pixel);
    float speed = velocity.x / (pixel * VantrelGlobalPhysics::SourceFps), left = travel / pixel;
    while (speed < left) {
        left -= speed;
        speed *= VantrelGlobalPhysics::VelocityMultiplierPerTick;
        if (speed * (1 - VantrelGlobalPhysics::ExtraSpeedLossRatioPerTick) < VantrelGlobalPhysics::StopSpeedSource)
            return 0;
    }
    return speed;
}

void OriginalCueBallView::PlacePath(const Path& path, Vec2 from, Vec2 velocity, const Color& color) const
{
    const float diameter = 2 * match.GameplayBallRadius(), speed = glm::length(velocity);
    const float length = std::min(speed * PathPerSpeed, LongestPath) * diameter;
    if (length < 0.3f * diameter) {
        HidePath(path);
        return;
    }
    const Vec2 direction = velocity / speed, start = from + direction * diameter * 0.5f,
               end = start + direction * length;
    const float headLength = 0.42f * diameter;
    PlaceLine(*path.streak, from, from + direction * std::min(length, 1.9f * diameter), 0.9f * diameter,
              color.WithAlpha(0.35f));
    PlaceLine(*path.shaft, start, end - direction * headLength * 0.6f, PathWidth * diameter, color);
    PlaceLine(*path.head, end - direction * headLength, end, headLength * 0.85f, color);
}

void OriginalCueBallView::UpdateView(float power, const Ratings& cue, bool assist)
{
    const Vec2 direction = match.aimDirection, from = match.cueBallBody->Position();
    const float diameter = 2 * match.GameplayBallRadius();
    contact = FindFirstContact(match, direction);

    PlaceLine(*line, from + direction * diameter * 0.5f, contact.ghost - direction * diameter * 0.5f,
              LineWidth * diameter, Color(1, 1, 1, 0.92f));
    line->SetEnabled(contact.travel > diameter);
    const Vec2 size = ghost->sprite->Size();
    ghost->SetEnabled(true);
    ghost->Pose().SetPosition({contact.ghost.x, contact.ghost.y, -0.34f});
    ghost->Pose().SetLocalScale({diameter / size.x, diameter / size.y, 1});

    // Straight on from the ball that is hit, as far as the next cushion.
    size_t shown = 0;
    if (contact.ball && match.RuntimeTableWorld()) {
        const auto cast = match.RuntimeTableWorld()->CastAim(ToPhysics(contact.ghost), ToPhysics(direction),
                                                             diameter / 2, 0, Farthest);
        for (float at = 1.1f * diameter; at < cast.Travel && shown < dashes.size();
             at += (DashLength + DashGap) * diameter) {
            const float end = std::min(at + DashLength * diameter, cast.Travel);
            PlaceLine(*dashes[shown++], contact.ghost + direction * at, contact.ghost + direction * end,
                      0.05f * diameter, Color(1, 1, 1, 0.3f));
        }
    }
    for (; shown < dashes.size(); ++shown) dashes[shown]->SetEnabled(false);

    HidePath(cuePath);
    HidePath(targetPath);
    const float speed = ImpactSpeed(power, cue.power, contact.travel);
    if (speed <= 0 || (contact.kind != Contact::Kind::Ball && contact.kind != Contact::Kind::Cushion)) return;
    const auto spin = VantrelGlobalPhysics::MapUiSpinToSource(ToPhysics(match.spinValue));
    const physics::Vec2 velocity = ToPhysics(direction * speed), normal = ToPhysics(contact.normal);
    if (contact.kind == Contact::Kind::Ball) {
        const auto after =
            VantrelGlobalPhysics::ResolveBallCollision(velocity, {}, normal, true, spin.Screw, spin.English);
        contact.cueAfter = ToEngine(after.First);
        contact.ballAfter = ToEngine(after.Second);
        if (assist)
            PlacePath(targetPath, contact.ball->Position(), contact.ballAfter,
                      AimColorOf(*contact.ball, match.currentGameLevel));
    } else if (cue.spin > 0) {
        contact.cueAfter =
            ToEngine(VantrelGlobalPhysics::ResolveCushionCollision(velocity, -normal, true, spin.Screw, spin.English));
    }
    PlacePath(cuePath, contact.ghost, contact.cueAfter, Color(1, 1, 1, 0.92f));
}
