#include "match/cosmetics/films/black_film.h"
#include "match/cosmetics/sparks.h"

using engine::Color;
using engine::Vec2;

namespace {

constexpr Vec2 RingRadii{232, 56}, AboveFloor{0, 22};
constexpr Color Blue{0.16f, 0.48f, 1}, Amber{1, 0.62f, 0.16f};

// A band of the ellipse between two fractions of its radii, blue at the left and amber at the right.
void AddBand(sparks::Triangles& out, Vec2 middle, float size, float from, float to, Color light, float dashes)
{
    const int steps = dashes > 0 ? 72 : 44;
    const auto corner = [&](int step, float radius, bool isEdge) {
        const float angle = 2 * engine::Pi * float(step) / float(steps);
        const Vec2 way(std::cos(angle), std::sin(angle));
        Color hue = engine::Lerp(Blue, Amber, (1 + std::tanh(way.x * 2.2f)) / 2);
        if (dashes > 0 && std::cos(angle * dashes) < -0.35f) hue.a = 0;
        return ui::Shape::Vertex{middle + way * RingRadii * (radius * size),
                                 hue.WithAlpha(isEdge ? 0 : hue.a * light.a)};
    };
    const float line = (from + to) / 2;
    for (int i = 0; i < steps; ++i)
        for (const float edge : {from, to}) {
            const ui::Shape::Vertex corners[] = {corner(i, edge, true), corner(i + 1, edge, true),
                                                 corner(i, line, false), corner(i + 1, line, false)};
            for (const int c : {0, 1, 2, 2, 1, 3}) out.push_back(corners[c]);
        }
}

} // namespace

BlackFilm::BlackFilm(EffectStage& stage)
    : stage(stage), shade(stage.AddShade("SHADE")), ring(stage.AddLight("RING OF LIGHT")),
      behind(stage.AddShape("BEHIND")), set(stage, Floor), black(set)
{
}

void BlackFilm::ShowRing(float time, float ambient)
{
    const float there = std::min(Between(0, 0.35f, time), Between(6.2f, 5.5f, time));
    const float overshoot = 0.09f * std::sin(engine::Pi * engine::Clamp01(time / 0.5f));
    stage.dark = there;
    stage.ambient = ambient;
    stage.lamps.clear();
    const Color glow{0.45f * there, 0.675f * there, 0.99f * there};
    stage.lamps.push_back({Floor + Vec2(0, 35), 330, 1.6f, glow, 0.5f});
    black.Root()->transform.SetLocalScale(std::max(there * (1 + overshoot), 0.001f));

    shade->triangles.clear();
    sparks::AddGlow(shade->triangles, Floor + Vec2(0, 8), Vec2(270, 62) * there, Color(0, 0, 0, 0.9f));
    ring->triangles.clear();
    const Vec2 middle = Floor + AboveFloor;
    const float size = there * (1 + overshoot);
    const Color light = engine::White.WithAlpha(there);
    AddBand(ring->triangles, middle, size, 0.55f, 1.35f, light * 0.24f, 0);
    AddBand(ring->triangles, middle, size, 0.955f, 1.045f, light, 0);
    AddBand(ring->triangles, middle, size, 0.84f, 0.88f, light * 0.8f, 0);
    AddBand(ring->triangles, middle, size, 0.89f, 0.95f, light * 0.6f, 12);
    for (int i = 0; i < 60; ++i) { // what rises from it
        const float life = engine::Repeat(time * 0.8f + Lot(i, 1), 1), angle = 2 * engine::Pi * Lot(i, 2);
        const Vec2 from = middle + Vec2(std::cos(angle), std::sin(angle)) * RingRadii * size;
        const float high = (60 + 190 * Lot(i, 3)) * life * (1.6f - 0.6f * life);
        const Color hue = engine::Lerp(Blue, Amber, (1 + std::tanh(std::cos(angle) * 2.2f)) / 2);
        const float alpha = there * (1 - life) * std::min(life * 8, 1.0f);
        sparks::AddStreak(ring->triangles, from + Vec2(0, high), from + Vec2(0, high * 0.86f - 6), 1.6f,
                          hue.WithAlpha(alpha), 0);
    }
}
