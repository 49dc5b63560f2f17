#include "match/cues/chalk_puff.h"

#include "engine/core/time.h"
#include "engine/graphics/shapes.h"

namespace {

constexpr float Seconds = 0.32f, Alpha = 0.7f;
constexpr Color Chalk = Color::Hex(0xa9c6dc);

} // namespace

void ChalkPuff::Create(const Ref<Object>& parent, int order)
{
    static const auto dot = engine::RoundedGradient(16, 16, 8, Chalk, Chalk);
    for (size_t i = 0; i < specks.size(); ++i) {
        specks[i].dot = engine::Object::Create("Chalk Speck", parent)->Add<SpriteRenderer>();
        specks[i].dot->sprite = dot;
        specks[i].dot->SetSortingOrder(order);
        specks[i].dot->SetEnabled(false);
    }
}

// A fan of fixed directions: nobody sees that each stroke scatters alike, and replays agree.
void ChalkPuff::Burst(Vec2 contact, Vec2 aim, float pixel)
{
    burstAt = engine::Time::Unscaled();
    for (size_t i = 0; i < specks.size(); ++i) {
        const float turn = (float(i) - 3) * 0.42f, speed = (70 + 37 * float(i * 5 % 7)) * pixel;
        const Vec2 away(-aim.x * std::cos(turn) + aim.y * std::sin(turn),
                        -aim.y * std::cos(turn) - aim.x * std::sin(turn));
        specks[i].velocity = away * speed;
        const float size = (3 + 1.2f * float(i % 3)) * pixel;
        engine::Transform& pose = specks[i].dot->Pose();
        pose.SetPosition(Vec3(contact, -1.3f));
        pose.SetLocalScale(size / specks[i].dot->sprite->Size().y);
        specks[i].dot->SetEnabled(true);
    }
}

void ChalkPuff::Update()
{
    const float passed = engine::Time::Unscaled() - burstAt;
    if (!specks[0].dot || !specks[0].dot->Enabled()) return;
    const float left = 1 - engine::Clamp01(passed / Seconds);
    for (Speck& speck : specks) {
        speck.dot->SetEnabled(left > 0);
        speck.dot->color.a = Alpha * left;
        engine::Transform& pose = speck.dot->Pose();
        pose.SetPosition(pose.Position() + Vec3(speck.velocity * left * engine::Time::UnscaledDelta(), 0));
    }
}
