#include "engine/core/time.h"
#include "tournaments/cups/winners.h"

#include <cmath>

using engine::Color;
using engine::Vec2;

namespace {

constexpr Vec2 Bursts[] = {{108, 520}, {476, 285}, {477, 533}, {155, 223}, {310, 585}}; // y down
constexpr float Period = 4.2f, LifeSeconds = 1.8f, Stagger = 0.67f, FlashSeconds = 0.24f, GoldenPart = 0.618034f;
constexpr int Sparks = 22;

// A streak that is bright at its head and fades towards its tail.
void AddSpark(std::vector<ui::Shape::Vertex>& triangles, Vec2 head, Vec2 tail, float width, float alpha)
{
    const Vec2 along = head - tail;
    if (glm::dot(along, along) < 1e-6f) return;
    const Vec2 side = glm::normalize(Vec2(-along.y, along.x)) * width;
    const Color bright{1, 0.99f, 0.95f, alpha}, dim = bright.WithAlpha(alpha * 0.08f);
    const ui::Shape::Vertex corners[] = {
        {head - side, bright}, {head + side, bright}, {tail - side, dim}, {tail + side, dim}};
    for (const int corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(corners[corner]);
}

void AddBurst(std::vector<ui::Shape::Vertex>& triangles, int burst, float age)
{
    const Vec2 middle(Bursts[burst].x, -Bursts[burst].y);
    const float life = 1 - age / LifeSeconds, alpha = std::pow(life, 1.5f) * std::min(1.0f, 14 * age) * 0.65f;
    const float reach = 1 - std::exp(-2.1f * age), tail = 16 * life + 5;
    for (int i = 0; i < Sparks; ++i) {
        const float angle = 0.53f * float(burst) + 2 * engine::Pi * float(i) / Sparks;
        const Vec2 way(std::cos(angle), std::sin(angle));
        const float luck = engine::Repeat(0.239f * float(burst) + GoldenPart * float(i), 1);
        const Vec2 head = middle + way * (55 * luck + 105) * reach - Vec2(0, age * age * 19);
        AddSpark(triangles, head, head - way * tail, 1.5f * luck + 1.2f, alpha);
        if (i % 4 == 0) AddSpark(triangles, head - way * 14.0f, head - way * 18.0f, 2, alpha * 0.55f);
    }
    if (age >= FlashSeconds) return;
    const float arm = 20 * age + 8, light = (1 - age / FlashSeconds) * 0.42f;
    for (const Vec2 way : {Vec2(0, arm), Vec2(arm, 0)}) AddSpark(triangles, middle + way, middle - way, arm / 2, light);
}

} // namespace

void LegendCupFireworksV168::Awake()
{
    started = engine::Time::Unscaled();
    sparks = Owner().Add<ui::Shape>();
    sparks->isTarget = false;
}

void LegendCupFireworksV168::Update()
{
    sparks->triangles.clear();
    for (int burst = 0; burst < int(std::size(Bursts)); ++burst) {
        const float age = engine::Repeat(engine::Time::Unscaled() - started - Stagger * float(burst), Period);
        if (age <= LifeSeconds) AddBurst(sparks->triangles, burst, age);
    }
}
