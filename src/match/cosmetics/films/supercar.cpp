#include "match/cosmetics/films/film.h"
#include "match/cosmetics/films/film_set.h"
#include "match/cosmetics/films/flames.h"
#include "match/cosmetics/films/solids.h"
#include "match/cosmetics/sparks.h"

using engine::Color;
using engine::Object;
using engine::Pi;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using Finish = Solids::Finish;

namespace {

constexpr Color Paint = Color::Hex(0xd0101e), Carbon = Color::Hex(0x17191f), Glass = Color::Hex(0x0e1a28),
                Tire = Color::Hex(0x141416), Rim = Color::Hex(0xd2d8e2), Lamp = Color::Hex(0xf2f8ff),
                Tail = Color::Hex(0xff2a1c);
constexpr float BoostAt = 2.38f;

// Half an outline of the body at one place of its length: from the bottom's middle over the side to the top's middle,
// as half width and height.
struct Station {
    float x;
    std::array<Vec2, 7> outline;
};

Station Body(float x, float wide, float low, float belt, float top)
{
    return {x,
            {{{0, low},
              {wide * 0.80f, low},
              {wide, low + 0.10f},
              {wide, belt - 0.07f},
              {wide * 0.88f, belt},
              {wide * 0.45f, top},
              {0, top}}}};
}

Station Cabin(float x, float wide, float base, float top)
{
    return {x,
            {{{0, base},
              {wide * 0.7f, base},
              {wide, base + 0.02f},
              {wide * 0.93f, base + (top - base) * 0.45f},
              {wide * 0.74f, top - 0.03f},
              {wide * 0.4f, top},
              {0, top}}}};
}

template <class T>
T Curve(const T& a, const T& b, const T& c, const T& d, float t) // through b and c
{
    return b + 0.5f * t * ((c - a) + t * ((2.0f * a - 5.0f * b + 4.0f * c - d) + t * (3.0f * (b - c) + d - a)));
}

// A smooth skin over the stations.
void AddSkin(Solids& solids, const std::vector<Station>& stations, int along)
{
    const int last = int(stations.size()) - 1;
    const auto place = [&](int station, float round) {
        const auto& outline = stations[size_t(std::clamp(station, 0, last))].outline;
        const auto point = [&](int i) { // the other half mirrors this one
            i = (i + 12) % 12;
            return i <= 6 ? outline[size_t(i)] : outline[size_t(12 - i)] * Vec2(-1, 1);
        };
        const int i = int(round);
        return Curve(point(i - 1), point(i), point(i + 1), point(i + 2), round - float(i));
    };
    solids.Skin(30, along, [&](float u, float v) {
        const float at = v * float(last) * 0.99999f, round = (1 - u) * 12 * 0.99999f;
        const int i = int(at);
        const float t = at - float(i);
        const auto x = [&](int k) { return stations[size_t(std::clamp(k, 0, last))].x; };
        const Vec2 p = Curve(place(i - 1, round), place(i, round), place(i + 1, round), place(i + 2, round), t);
        return Vec3(Curve(x(i - 1), x(i), x(i + 1), x(i + 2), t), p.y, p.x);
    });
}

Prop CarBody([](Solids& car) {
    car.Of(Paint, Finish::Lacquer);
    AddSkin(car,
            {Body(-2.34f, .30f, .62f, .74f, .74f), Body(-2.30f, .72f, .50f, .80f, .82f),
             Body(-2.22f, .90f, .40f, .86f, .88f), Body(-1.90f, 1.02f, .34f, .92f, .93f),
             Body(-1.45f, 1.06f, .32f, .95f, .95f), Body(-.85f, 1.00f, .28f, .86f, .92f),
             Body(-.1f, .94f, .27f, .78f, .86f), Body(.70f, .96f, .27f, .76f, .80f),
             Body(1.30f, 1.03f, .30f, .80f, .72f), Body(1.75f, 1.02f, .30f, .70f, .62f),
             Body(2.15f, .92f, .28f, .52f, .50f), Body(2.38f, .74f, .29f, .42f, .42f),
             Body(2.46f, .42f, .32f, .38f, .38f)},
            30);
    car.Ball({-2.30f, 0.66f, 0}, {0.05f, 0.16f, 0.66f}, 16);
    car.Of(Glass, Finish::Lacquer);
    AddSkin(car,
            {Cabin(-1.70f, .20f, .84f, .86f), Cabin(-1.55f, .50f, .84f, .92f), Cabin(-1.15f, .70f, .80f, 1.06f),
             Cabin(-.55f, .80f, .76f, 1.24f), Cabin(.05f, .82f, .74f, 1.25f), Cabin(.60f, .80f, .70f, 1.02f),
             Cabin(1.15f, .66f, .66f, .78f), Cabin(1.30f, .30f, .62f, .68f)},
            16);
    car.Of(Paint, Finish::Lacquer);
    AddSkin(car,
            {Cabin(-1.1f, .30f, 1.0f, 1.085f), Cabin(-.55f, .50f, 1.1f, 1.262f), Cabin(.02f, .52f, 1.1f, 1.272f),
             Cabin(.22f, .42f, 1.1f, 1.20f)},
            8);
    for (const float side : {-1.0f, 1.0f}) {
        car.Of(Lamp, Finish::Glowing)
            .Limb({1.92f, .62f, side * .78f}, {2.18f, .50f, side * .60f}, 0.045f, 0.03f, 10)
            .Of(Carbon, Finish::Satin)
            .Block({-.2f, .30f, side * 1.0f}, {1.9f, .10f, .06f})
            .Block({-.85f, .64f, side * 1.0f}, {.42f, .20f, .05f}, engine::Euler(0, side * 14, 0))
            .Block({-2.05f, 1.03f, side * .6f}, {.14f, .26f, .05f}, engine::Euler(0, 0, 17));
        for (const float x : {-1.42f, 1.42f})
            car.Ring({x, x < 0 ? .44f : .41f, side * 1.0f}, {0, 0, 1}, x < 0 ? .49f : .46f, 0.05f);
    }
    car.Block({2.30f, .30f, 0}, {.34f, .05f, 1.5f})
        .Block({-2.1f, 1.16f, 0}, {.40f, .045f, 1.95f})
        .Of(Tail, Finish::Glowing)
        .Block({-2.33f, .72f, 0}, {.05f, .05f, 1.4f});
});

void BuildWheel(Solids& wheel, float radius)
{
    wheel.Of(Tire, Finish::Matt).Ring({0, 0, 0}, {0, 0, 1}, radius - 0.11f, 0.125f, 1.25f);
    wheel.Of(Carbon, Finish::Satin).Ball({0, 0, 0}, {radius - 0.10f, radius - 0.10f, 0.08f}, 20);
    wheel.Of(Rim, Finish::Metal).Ring({0, 0, -0.10f}, {0, 0, 1}, radius - 0.12f, 0.022f);
    for (int spoke = 0; spoke < 10; ++spoke) {
        const float angle = float(spoke) * Pi / 5;
        const Vec3 way(std::cos(angle), std::sin(angle), 0);
        wheel.Limb(way * 0.05f - Vec3(0, 0, 0.11f), way * (radius - 0.14f) - Vec3(0, 0, 0.10f), 0.026f, 0.026f, 6);
    }
    wheel.Of(Paint, Finish::Lacquer).Ball({0, 0, -0.11f}, {0.06f, 0.06f, 0.04f}, 10);
}
Prop RearWheel([](Solids&wheel) { BuildWheel(wheel, .46f); }),
    FrontWheel([](Solids&wheel) { BuildWheel(wheel, .43f); });

// A red car races across the table; half way it lights its burners.
class Run final : public Film {
public:
    explicit Run(EffectStage& stage)
        : stage(stage), streaks(stage.AddLight("SPEED")), shade(stage.AddShade("SHADE")), flames(stage),
          set(stage, {0, 0}), light(stage.AddLight("LIGHTS"))
    {
        vehicle = set.Node("ORIGINAL 3D SUPERCAR - independently sculpted", set.World());
        set.Add("high gloss custom-shaped body", vehicle, CarBody);
        for (const float side : {-0.95f, 0.95f})
            for (const float x : {-1.42f, 1.42f}) {
                const auto wheel = set.Add("3D wheel animation pivot", vehicle, x < 0 ? RearWheel : FrontWheel);
                wheel->transform.SetLocalPosition({x, x < 0 ? .44f : .41f, side});
                wheels.push_back(wheel);
            }
    }

    void Show(float time) override
    {
        const float dark = std::min(Between(0, 0.35f, time), Between(5.6f, 4.7f, time));
        const float boost = engine::Clamp01((time - BoostAt) / 0.12f) * engine::Clamp01((4.9f - time) / 0.4f);
        stage.lamps.clear();
        stage.dark = dark;
        stage.ambient = 0.20f;
        stage.shake = time > BoostAt ? std::max(0.0f, 1 - (time - BoostAt) / 0.45f) : 0;
        const float x = -1750 + 3500 * engine::Clamp01(time / 4.85f);
        const Vec2 at(x, -130 + 36 * std::sin(1.3f * time));
        set.MoveTo(at);
        const engine::Quat tilt = engine::Euler(-15, 0, 0);
        vehicle->transform.SetLocalRotation(
            tilt * engine::Euler(0, 24 + 9 * std::sin(time) - 8 * boost, 0.6f * std::sin(9 * time) + 1.6f * boost));
        vehicle->transform.SetLocalScale(0.74f);
        for (const auto& wheel : wheels) wheel->transform.SetLocalAngles({0, 0, -690 * time});

        streaks->triangles.clear();
        shade->triangles.clear();
        light->triangles.clear();
        flames.Clear();
        sparks::AddGlow(shade->triangles, at + Vec2(0, 14), {470, 105}, Color(0, 0, 0, 0.85f));
        Drive(at, time, dark, boost);
    }

private:
    void Drive(Vec2 at, float time, float dark, float boost)
    {
        const Color beam{1.0f, 0.94f, 0.80f}, fire{1, 0.47f, 0.15f};
        stage.lamps.push_back({at + Vec2(560, 40), 220, 1.7f, beam * (1.5f * dark), 0.6f});
        stage.lamps.push_back({at + Vec2(-480, 60), 200, 1.7f, Color{1.5f, 0.12f, 0.08f} * dark, 0.6f});
        set.Light({-3.2f, 0.6f, -0.6f}, fire * (2.2f * boost));
        const auto on = [&](Vec3 ofCar) {
            return set.OnPage(vehicle->transform.PointToWorld(ofCar) - set.World()->transform.Position());
        };
        for (const float side : {-0.68f, 0.68f})
            sparks::AddGlow(light->triangles, on({2.1f, 0.55f, side}), 105, beam.WithAlpha(0.6f * dark));
        if (boost > 0) {
            stage.lamps.push_back({at + Vec2(-620, 70), 380, 1.6f, fire * (2.8f * boost)});
            for (const float side : {0.4f, -0.4f})
                flames.AddComet(on({-2.42f, 0.45f, side}), {1, 0}, 30 * boost, 300 * boost, boost, 0.5f + side);
            sparks::AddGlow(light->triangles, on({-2.5f, 0.5f, 0}), 260, fire.WithAlpha(0.6f * boost));
        }
        for (int i = 0; i < 70; ++i) { // lines of speed, and sparks from the cloth
            const float life = engine::Repeat(1.9f * time + Lot(i, 1), 1), up = -40 + 320 * Lot(i, 2);
            const float from = at.x - 300 - (700 + 500 * boost) * life;
            const Color hue = i % 2 ? Color{1, 0.5f, 0.2f} : Color{0.55f, 0.75f, 1};
            const float alpha = dark * (1 - life) * std::min(life * 6, 1.0f) * (0.25f + 0.5f * boost);
            const Vec2 head(from, at.y + up), tail = head - Vec2(160 + 260 * Lot(i, 3), 0);
            AddLine(head, tail, hue.WithAlpha(alpha));
        }
    }

    // The soft disc drawn out: a line that fades at both ends.
    void AddLine(Vec2 head, Vec2 tail, const Color& color)
    {
        sparks::AddGlow(streaks->triangles, (head + tail) * 0.5f, {(head.x - tail.x) / 2, 5}, color);
    }

    EffectStage& stage;
    Ref<ui::Shape> streaks, shade;
    Flames flames;
    FilmSet set;
    Ref<ui::Shape> light;
    Ref<Object> vehicle;
    std::vector<Ref<Object>> wheels;
};

} // namespace

std::unique_ptr<Film> SupercarRun(EffectStage& stage) { return std::make_unique<Run>(stage); }
