#include "match/presentation/ball_visual.h"

#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/graphics/painting.h"
#include "engine/storage/assets.h"
#include "match/core/prototype_ball.h"
#include "match/presentation/ball_look.h"
#include "match/presentation/ball_tuning.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <utility>

using engine::Assets;
using engine::Material;

namespace {

constexpr const char* BallShader = "ZQOriginalSnooker/OriginalURPLit";
constexpr float SoftShadow = 0.30f, ContactShadow = 0.62f; // how dark
constexpr float RollPerRadius = 1.064f; // a ball slides a little and still looks as if it rolled truly
constexpr float AppearSeconds = 0.2f;   // where it has been put

// The cloth's colour shines up at the balls' rims.
constexpr uint32_t ClothColors[rules::RoomCount] = {0x2a7f4c, 0x1f7a78, 0x4383cb, 0x4c7390,
                                                    0x7f9f86, 0x2294d2, 0x8a7253, 0x2f8f4e};
constexpr const char* Skins[rules::RoomCount] = {
    "cornerPub",     "railAndChalkBar", "oldTownPoolHall", "harbourSkyloft",
    "villaBilliard", "nineBallHall",    "harbourSkyloft",  ""};

Ref<Sprite> ShadowSprite()
{
    static Ref<Sprite> sprite = [] {
        // A soft disc: dark in the middle, nothing at the border.
        constexpr int Size = 64;
        const auto texture = engine::Paint(Size, Size, [](Vec2 pixel) {
            const float r = glm::length(pixel) * 2 / Size;
            return engine::Black.WithAlpha(1 - engine::SmoothStep(0, 1, engine::InverseLerp(0.45f, 1, r)));
        });
        engine::SpriteCut cut;
        cut.pixelsPerUnit = Size;
        return Sprite::Create(texture, cut, "Ball Shadow");
    }();
    return sprite;
}

Ref<SpriteRenderer> AddShadow(Object& owner, const char* name, float alpha, int order)
{
    const auto shadow = Object::Create(name, &owner)->Add<SpriteRenderer>();
    shadow->sprite = ShadowSprite();
    shadow->color = {0, 0, 0, alpha};
    shadow->SetSortingOrder(order);
    return shadow;
}

} // namespace

const engine::Quat BallVisual::NumberUp(0.7135686f, 0.004372398f, 0.6999936f, 0.02845589f);

namespace {

// One for each ball of each level: a replay still shows them when their match is gone.
Ref<Material> MaterialOf(int number, int level)
{
    static std::map<std::pair<int, int>, Ref<Material>> made;
    Ref<Material>& material = made[{level, number}];
    if (!material) material = Material::Create(BallShader);
    material->SetColor("_Color", engine::White);
    return material;
}

} // namespace

Ref<Texture> BallVisual::WrapFor(int number, int level)
{
    char path[96];
    if (rules::OfLevel(level).game == rules::Game::Snooker) {
        std::snprintf(path, sizeof path, "ZQOriginalSnooker/DecodedTextures/%s",
                      BallLook::SnookerColour(number).c_str());
    } else if (rules::OfLevel(level).plainBalls) {
        const char* kind = number == 0 ? "_04_01" : number == 8 ? "_03_01" : number < 8 ? "_R" : "_Y";
        std::snprintf(path, sizeof path, "vantrelglobal/BallSkins/Ball_Texture_cornerPub%s", kind);
    } else {
        std::snprintf(path, sizeof path, "vantrelglobal/BallSkins/Ball_Texture_%s_%02d_01", Skins[rules::RoomOf(level)],
                      number);
    }
    auto wrap = BallLook::OwnWrap(level, number);
    if (!wrap) wrap = Assets::Texture(path);
    if (!wrap)
        engine::LogError(std::string("VANTREL GLOBAL V392: Missing exact PoolBallSkins source texture: ") + path);
    if (wrap) wrap->sampling = BallLook::SamplingOf(level, number);
    return wrap;
}

void BallVisual::Dress(engine::MeshRenderer& square, int number, int level)
{
    square.mesh = engine::Mesh::Square(); // the shader makes a sphere of it
    square.material = MaterialOf(number, level);
    BallLook::ApplyTo(*square.material, level, number);
    square.material->SetTexture("_MainTex", WrapFor(number, level));
    square.material->SetColor("_ClothColor", Color::Hex(ClothColors[rules::RoomOf(level)]));
    square.Pose().SetLocalRotation(NumberUp);
}

BallVisual::BallVisual(PrototypeBall& ball, int level) : ball(&ball), level(level) {}

void BallVisual::Awake()
{
    softShadow = AddShadow(Owner(), "Soft Shadow", SoftShadow, ShadowOrder);
    contactShadow = AddShadow(Owner(), "Shadow", ContactShadow, ShadowOrder + 1);
    sphere = Object::Create("Sphere", &Owner())->Add<engine::MeshRenderer>();
    Dress(*sphere, ball->BallNumber, level);
    turn = NumberUp;
    lastPosition = stepStart = stepEnd = ball->Position();
}

void BallVisual::Rest(bool on)
{
    rests = on;
    for (Object* part : {&sphere->Owner(), &softShadow->Owner(), &contactShadow->Owner()}) part->SetActive(!on);
}

void BallVisual::FixedUpdate()
{
    stepStart = stepEnd;
    stepEnd = ball->Position();
}

// The simulation moves balls 60 times a second; a faster screen sees them between two steps.
Vec2 BallVisual::DrawnPosition() const
{
    const float shown = engine::Time::StepShown();
    return shown < 1 && ball->Motor.IsMoving() ? engine::Lerp(stepStart, stepEnd, shown) : ball->Position();
}

// The sphere turns about the axis across its way, by the way over its radius; less while it slides after a hard
// contact.
void BallVisual::Roll(Vec2 position)
{
    const Vec2 moved = position - lastPosition;
    lastPosition = position;
    const float way = glm::length(moved);
    const float ticks = std::max(engine::Time::UnscaledDelta() * 60, 1.0f);
    const bool isCarried = std::exchange(ball->IsCarried, false);
    const bool hasRolled = way <= 8 * ball->Radius * ticks; // no stroke is faster
    if (!hasRolled && !isCarried) putAt = engine::Time::Unscaled();
    if (!hasRolled || way < 1e-6f) return;
    const Vec3 axis = glm::normalize(Vec3(moved.y, -moved.x, 0));
    const float roll = RollPerRadius * HQ2DBallTuningSettings::Now().Roll();
    turn = glm::normalize(glm::angleAxis(way / ball->Radius * roll * ball->Motor.Grip, axis) * turn);
}

void BallVisual::LateUpdate()
{
    const Vec2 drawn = DrawnPosition(), lag = drawn - ball->Position();
    Roll(drawn);
    if (ball->IsOnTable()) pocketLook = {};
    if (rests) return;
    const auto& [scale, shade, fade, roll, underCloth, hidden] = pocketLook;
    const float diameter = ball->Radius * 2 * scale;
    sphere->SetEnabled(!hidden);
    sphere->SetSortingOrder(underCloth ? UnderClothOrder : BallOrder);
    sphere->Pose().SetLocalScale(diameter);
    sphere->Pose().SetLocalPosition(Vec3(lag, 0));
    sphere->Pose().SetLocalRotation(engine::TurnZ(roll) * turn);
    const float appeared = engine::Clamp01((engine::Time::Unscaled() - putAt) / AppearSeconds);
    sphere->material->SetColor("_Color", {shade, shade, shade, alpha * fade * appeared});

    const HQ2DBallTuningSettings& tuning = HQ2DBallTuningSettings::Now();
    const bool hasShadow = !underCloth && !hidden && tuning.ShadowVisible;
    softShadow->SetEnabled(hasShadow);
    contactShadow->SetEnabled(hasShadow);
    if (!hasShadow) return;
    // The lamps hang over the table's middle: shadows lean away from it, as far as the ball is high.
    const Vec2 away = (drawn - Vec2(0, 0.95f)) * ball->Radius;
    const float size = diameter * tuning.ShadowGrowth();
    const Vec2 place = lag + tuning.ShadowShift() * diameter;
    softShadow->color.a = std::min(SoftShadow * tuning.ShadowWeight(), 1.0f) * appeared;
    softShadow->Pose().SetLocalPosition(Vec3(place + away * 0.21f + Vec2(0, -0.25f * ball->Radius), 0.02f));
    softShadow->Pose().SetLocalScale(size * 1.75f);
    contactShadow->color.a = std::min(ContactShadow * tuning.CoreWeight(), 1.0f) * appeared;
    contactShadow->Pose().SetLocalPosition(Vec3(place + away * 0.08f + Vec2(0, -0.1f * ball->Radius), 0.01f));
    contactShadow->Pose().SetLocalScale(size * 1.28f);
}
