/*
 * Draws smoke and dust where a reel lands, and a flash, sparks and a bolt along a winning line.
 * Land and Strike set these off; most of them run through Play, which hands a drawing lambda its
 * age frame by frame, while Bolt has a loop of its own. Places, halos and symbols come from the
 * reels. Awake has to run before Strike, which colours the flash made there.
 */
#include "rewards/slots/effects.h"

#include "engine/core/time.h"
#include "rewards/slots/glow.h"

#include <cmath>

using engine::Clamp01;
using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using engine::Vec2;

namespace {

constexpr Color WinGlow{0.45f, 0.8f, 1, 0.95f}, BoltGlow{0.4f, 0.75f, 1, 0.8f}, BoltCore{0.95f, 0.98f, 1},
    FlashLight{0.85f, 0.93f, 1}, Smoke{0.95f, 0.97f, 1}, GoldDust{1, 0.85f, 0.4f};
constexpr int Puffs = 18, Motes = 14, SparksEach = 8, BoltPieces = 6;
constexpr float BoltSeconds = 0.9f, BoltJitter = 20, NewPathEvery = 0.05f;
constexpr float HalfReel = 150;

// Fast at first, then slowing: with power 3, half of the time covers 1 - 0.125 = 0.875 of the way.
float EaseOut(float u, float power) { return 1 - std::pow(1 - u, power); }

// The extra half thickness lets neighbouring pieces overlap where the bolt bends: one that is 30
// thick reaches 7.5 beyond each end.
void LayBetween(ui::Image& segment, Vec2 a, Vec2 b, float thickness)
{
    const Vec2 way = b - a;
    segment.Pose().SetAnchoredPosition((a + b) / 2.0f);
    segment.Pose().SetSizeDelta({glm::length(way) + thickness / 2, thickness});
    segment.Pose().SetLocalRotation(engine::TurnZ(std::atan2(way.y, way.x) * engine::RadToDeg));
}

} // namespace

void SlotEffects::Awake()
{
    flash = ui::Build(&Owner(), {"Lightning Flash", ui::Box{engine::Clear}, ui::Fill{}})->Get<ui::Image>();
}

// The routine keeps `draw` by value and outlives the call that started it, so the lambda must hold
// copies of its caller's locals, not references.
template <class Draw>
engine::Routine SlotEffects::Play(float delay, float seconds, Draw draw)
{
    if (delay > 0) co_await engine::ScaledSeconds(delay);
    for (float age = 0; age < seconds; age += Time::Delta()) {
        draw(age);
        co_await engine::NextFrame();
    }
    // Frames seldom hit the full time exactly. This last call does, and brings an effect to its
    // end state: halo dark, stage back in place, particle destroyed.
    draw(seconds);
}

template <class Draw>
void SlotEffects::AddParticle(Ref<engine::Sprite> sprite, float size, float delay, float seconds, Draw draw)
{
    // Clear until the first draw, so a delayed particle does not show early.
    const auto particle = ui::Build(&Owner(), {"Particle", ui::Box{engine::Clear}, ui::Centre{0, 0, size, size}});
    const auto image = particle->Get<ui::Image>();
    image->sprite = sprite;
    StartRoutine(Play(delay, seconds, [=](float age) {
        draw(*image, age, age / seconds);
        if (age >= seconds) engine::Destroy(particle);
    }));
}

void SlotEffects::Land(int reel)
{
    for (int i = 0; i < Puffs; ++i) AddPuff(reel, i % 2 == 0);
    for (int i = 0; i < Motes; ++i) AddDust(reel);
    // Two shakes would fight over the stage's position. The new one sets it outright and ends at
    // zero, so nothing is left over from the one cut short.
    shaking.Stop();
    shaking = StartRoutine(Shake(reel == SlotReels::Reels - 1 ? 6 : 4));
}

void SlotEffects::AddPuff(int reel, bool alongGround)
{
    const float aside = Any(-HalfReel, HalfReel);
    const Vec2 from(reels->Places().reelX[size_t(reel)] + aside, reels->Places().FootY() + Any(-14, 22));
    Vec2 way = alongGround ? Vec2(Any(110, 190), Any(0, 25)) : Vec2(Any(10, 55), Any(60, 140));
    // The drift takes the sign of the starting offset, so the smoke spreads away from the reel's
    // middle on both sides.
    way.x = std::copysign(way.x, aside);
    const float size = Any(120, 175), grow = Any(1.6f, 2.2f), seconds = Any(0.85f, 1.25f), peak = Any(0.8f, 1);
    const float angle = Any(0, 360), turn = Any(-45, 45);
    AddParticle(SmokePuff(), size, Any(0, 0.06f), seconds, [=](ui::Image& puff, float age, float u) {
        const float k = EaseOut(u, 3);
        puff.Pose().SetAnchoredPosition(from + way * k);
        puff.Pose().SetLocalScale(0.5f + k * (grow - 0.5f));
        puff.Pose().SetLocalRotation(engine::TurnZ(angle + u * turn));
        const float fade = age < 0.08f ? age / 0.08f : std::pow(Clamp01(1 - (age - 0.08f) / (seconds - 0.08f)), 1.5f);
        puff.color = Smoke.WithAlpha(peak * fade);
    });
}

void SlotEffects::AddDust(int reel)
{
    const Vec2 from(reels->Places().reelX[size_t(reel)] + Any(-HalfReel, HalfReel),
                    reels->Places().FootY() + Any(-5, 25));
    const Vec2 way(Any(-30, 30), Any(90, 200));
    AddParticle(SoftGlow(), Any(14, 26), Any(0, 0.1f), Any(0.7f, 1.1f), [=](ui::Image& mote, float age, float u) {
        mote.Pose().SetAnchoredPosition(from + way * EaseOut(u, 2));
        const float twinkle = 0.75f + 0.25f * std::sin(40 * age);
        mote.color = GoldDust.WithAlpha(Clamp01((age < 0.06f ? age / 0.06f : 1 - u) * twinkle));
    });
}

void SlotEffects::AddSparks(Vec2 at)
{
    for (int i = 0; i < SparksEach; ++i) {
        const float angle = Any(0, 2 * engine::Pi), distance = Any(60, 120);
        const Vec2 way = Vec2(std::cos(angle), std::sin(angle)) * distance;
        AddParticle(SoftGlow(), 22, 0, 0.45f, [=](ui::Image& spark, float, float u) {
            spark.Pose().SetAnchoredPosition(at + way * EaseOut(u, 2));
            spark.Pose().SetLocalScale(1 - 0.6f * u);
            spark.color = BoltCore.WithAlpha(1 - u);
        });
    }
}

engine::Routine SlotEffects::Shake(float strength)
{
    return Play(0, 0.22f, [=, this](float age) {
        // The jolt begins downwards, swings once in 0.09 s and fades to about 37 percent in 0.06
        // s. The plain zero at the end puts the stage back exactly.
        const float a = age < 0.22f ? strength * std::exp(-age / 0.06f) : 0;
        stage->transform.SetAnchoredPosition({Any(-1, 1) * 0.3f * a, -a * std::cos(2 * engine::Pi * age / 0.09f)});
    });
}

// A symbol of the winning line glows, flickering, and beats twice.
void SlotEffects::LightUp(int place)
{
    StartRoutine(Play(0, 1.5f, [=, this](float age) {
        // Rises for 0.08 s, flickers until 1.05 s, then falls to zero at 1.5 s, which leaves the
        // halo invisible again.
        const float light = age < 0.08f ? age / 0.08f : age > 1.05f ? (1.5f - age) / 0.45f : Any(0.8f, 1);
        reels->Halo(place)->color = WinGlow.WithAlpha(WinGlow.a * Clamp01(light));
    }));
    StartRoutine(Play(0, 1.2f, [=, this](float age) {
        // PingPong peaks at 0.3 s and 0.9 s and is back at 0 at 1.2 s, so the symbol ends at its
        // normal size.
        reels->Cell(place)->Pose().SetLocalScale(1 + 0.3483146f * engine::PingPong(age / 0.3f, 1));
    }));
}

// Flash, halos and sparks are started during the call itself; the returned routine covers the bolt
// alone. Waiting for it takes about 0.9 s, while the halos glow until 1.5 s.
engine::Routine SlotEffects::Strike(SlotLine line)
{
    StartRoutine(Play(0, 0.35f, [this](float age) {
        static constexpr Vec2 Keys[] = {{0, 0}, {0.03f, 0.55f}, {0.1f, 0.05f}, {0.14f, 0.35f}, {0.35f, 0}};
        int next = 1;
        while (next < 4 && age > Keys[next].x) ++next;
        // Brightness runs straight between the two keys around the age: at 0.065 s, half-way from
        // 0.03 to 0.1, it is 0.3.
        const Vec2 a = Keys[next - 1], b = Keys[next];
        flash->color = FlashLight.WithAlpha(engine::Lerp(a.y, b.y, (age - a.x) / (b.x - a.x)));
    }));
    std::vector<Vec2> corners;
    for (const int place : line) {
        corners.push_back(reels->Places().Cell(place));
        LightUp(place);
        AddSparks(corners.back());
    }
    return Bolt(corners);
}

engine::Routine SlotEffects::Bolt(std::vector<Vec2> corners)
{
    const auto bolt = ui::Build(&Owner(), {"Lightning", ui::Empty{}, ui::Fill{}});
    const engine::OnExit over([bolt] { engine::Destroy(bolt); });
    // Three corners make two legs of six pieces: 12 pieces, joined by 13 points.
    const size_t count = (corners.size() - 1) * BoltPieces;
    std::vector<Ref<ui::Image>> glows, cores;
    for (size_t i = 0; i < count; ++i) {
        glows.push_back(ui::Build(bolt, {"Glow", ui::Box{}, ui::Centre{}})->Get<ui::Image>());
        glows.back()->sprite = SoftGlow();
    }
    for (size_t i = 0; i < count; ++i)
        cores.push_back(ui::Build(bolt, {"Core", ui::Box{}, ui::Centre{}})->Get<ui::Image>());

    // Starting at -1 makes the very first frame lay a path, before the pieces are lit.
    float pathFrom = -1;
    for (float age = 0; age < BoltSeconds; age += Time::Delta()) {
        if (age - pathFrom >= NewPathEvery) {
            pathFrom = age;
            std::vector<Vec2> path;
            for (size_t i = 0; i < count; ++i) {
                const Vec2 a = corners[i / BoltPieces], way = corners[i / BoltPieces + 1] - a;
                const size_t piece = i % BoltPieces;
                // The first piece of a leg gets no jitter, so the bolt passes exactly through each
                // corner. Neighbouring corners must differ, or there is no direction to normalize.
                const Vec2 aside = glm::normalize(Vec2(-way.y, way.x)) * (piece ? Any(-BoltJitter, BoltJitter) : 0);
                path.push_back(a + way * (float(piece) / BoltPieces) + aside);
            }
            path.push_back(corners.back());
            for (size_t i = 0; i < count; ++i) {
                LayBetween(*glows[i], path[i], path[i + 1], 30);
                LayBetween(*cores[i], path[i], path[i + 1], 5);
            }
        }
        const float left = BoltSeconds - age;
        const float light = Clamp01(age < 0.06f ? age / 0.06f : left < 0.3f ? left / 0.3f : Any(0.75f, 1));
        for (const auto& glow : glows) glow->color = BoltGlow.WithAlpha(light * BoltGlow.a);
        for (const auto& core : cores) core->color = BoltCore.WithAlpha(light);
        co_await engine::NextFrame();
    }
}
