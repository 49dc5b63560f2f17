/*
 * Shows a fire that is gathered over the hand, flies across the table and bursts at a fixed
 * target. Each showing poses the black one first, empties the shapes and puts out the set's light,
 * then lets one of three phases fill them again from the time. Only the place of the fire over the
 * hand is carried from one showing to the next: the gathering stores it and the flight starts from
 * it.
 */
#include "match/cosmetics/films/black_film.h"
#include "match/cosmetics/films/flames.h"
#include "match/cosmetics/sparks.h"

using engine::Color;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr Color Fire{1, 0.47f, 0.15f}, Ember{1, 0.66f, 0.24f};
// The flight ends at 1.38 + 1.5 = 2.88, so the ball has reached the target 0.05 seconds before it
// bursts.
constexpr float ThrownAt = 1.38f, FlightSeconds = 1.5f, BlowAt = 2.93f;
constexpr Vec2 Target{437, 50};

// The black one gathers a fire over its hand and throws it across the table.
class Attack final : public BlackFilm {
public:
    explicit Attack(EffectStage& stage) : BlackFilm(stage), flames(stage), light(stage.AddLight("SPARKS")) {}

    void Show(float time) override
    {
        Move(time);
        // The outer step runs from 0.6 to 1.3 and the inner one from 1.35 to 2.65: the value goes
        // from 0.30 to 0.17 as the fire grows, then on to 0.13 during the flight.
        ShowRing(time, engine::Lerp(0.30f, engine::Lerp(0.17f, 0.13f, (time - 1.35f) / 1.3f), (time - 0.6f) / 0.7f));
        flames.Clear();
        light->triangles.clear();
        // No light unless a phase sets one below. This is what gives the bodies their usual look
        // back once the blast has burnt out.
        set.Light({0, 0, 0}, {0, 0, 0});
        // Gathering goes on for 0.02 seconds after the throw and is asked first, so the flight
        // takes over at 1.40 from the last place of the hand.
        if (time > 0.8f && time < ThrownAt + 0.02f)
            Gather(time);
        else if (time >= ThrownAt && time < BlowAt)
            Fly(time);
        else if (time >= BlowAt)
            Blow(time - BlowAt);
    }

private:
    void Move(float time)
    {
        // Each pose begins with the one the last branch ended in, so nothing jumps. The throw
        // starts 0.06 seconds before the fire leaves: its blend is 0 at 1.32, 0.375 at 1.38 and 1
        // at 1.48.
        if (time < ThrownAt - 0.06f) return black.Take(Black::Stands, Black::HoldsFire, (time - 0.6f) / 0.4f, time);
        if (time < 2.7f) return black.Take(Black::HoldsFire, Black::Throws, (time - ThrownAt + 0.06f) / 0.16f, time);
        black.Take(Black::Throws, Black::IsProud, (time - 2.95f) / 0.35f, time);
    }

    Vec2 OverHand() const { return set.OnPage(black.Hand(1)) + Vec2(8, 92); }

    void ShineFrom(Vec2 at, float strength)
    {
        // Undoes the scale of `OnPage` but not its slight tilt. The target at (437, 50) becomes
        // (722, 375) / 218, about (3.31, 1.72). The depth of -0.45 brings the light towards the
        // camera, onto the side of the bodies that is seen.
        const Vec2 inSet = (at - Floor) / FilmSet::UnitsHigh;
        set.Light(Vec3(inSet.x, inSet.y, -0.45f), Fire * strength);
    }

    void Gather(float time)
    {
        const float size = Between(0.85f, 1.3f, time);
        const Vec2 at = held = OverHand();
        // It flies downwards, as it were, so that its tail rises like a flame.
        flames.AddComet(at, {0, -1}, 78 * size, 200 * size, size, 0.2f);
        sparks::AddGlow(light->triangles, at, 330 * size, Fire.WithAlpha(0.5f * size));
        stage.lamps.push_back({at - Vec2(0, 90), 420, 1.7f, Fire * (3.0f * size)});
        ShineFrom(at, 2.2f * size);
        for (int i = 0; i < 110; ++i) { // drawn in from all around
            // Each spark starts anew every 1 / 1.7, about 0.59 seconds, with a phase of its own.
            // The second number given to `Lot` keeps a spark's phase, distance and angle
            // independent of each other.
            const float life = engine::Repeat((time - 0.8f) * 1.7f + Lot(i, 4), 1), far = 150 + 190 * Lot(i, 5);
            const auto place = [&](float g) {
                const float angle = 2 * engine::Pi * Lot(i, 6) + 2.6f * g;
                return at + Vec2(std::cos(angle), std::sin(angle)) * (far * (1 - g));
            };
            // The tail is the same path 0.14 earlier, held at its start. The spark fades in over
            // the first fifth of its life, so its return to the outside isn't seen as a jump.
            sparks::AddStreak(light->triangles, place(life), place(std::max(life - 0.14f, 0.0f)), 2,
                              Ember.WithAlpha(std::min(life * 5, 1.0f) * size), 0);
        }
    }

    void Fly(float time)
    {
        const auto place = [&](float t) {
            const float way = Between(ThrownAt, ThrownAt + FlightSeconds, t);
            // The sine is 0 at both ends, so the arc of 70 leaves the hand and meets the target
            // exactly.
            return engine::Lerp(held, Target, way) + Vec2(0, 70 * std::sin(engine::Pi * way));
        };
        // The direction comes from the path itself, 0.03 seconds back. Where the ball rests at the
        // target that difference is zero, and the added 0.01 keeps `AddComet` from normalizing a
        // vector without length.
        const Vec2 at = place(time), way = at - place(time - 0.03f) + Vec2(0.01f, 0);
        // The tail grows with the way flown and stops at 620, some 509 units from the hand.
        const float tail = std::min(620.0f, 60 + glm::length(at - held) * 1.1f);
        flames.AddComet(at, way, 92, tail, 1, 0.6f);
        sparks::AddGlow(light->triangles, at, 420, Fire.WithAlpha(0.5f));
        stage.lamps.push_back({at - Vec2(30, 20), 430, 1.6f, Fire * 2.7f});
        stage.lamps.push_back({at - Vec2(std::min(420.0f, tail), 30), 300, 1.8f, Fire * 1.1f, 0.6f});
        ShineFrom(at, 2.6f);
        for (int i = 0; i < 150; ++i) { // left behind
            // Births are spread over the whole flight, and each spark is worked out from its own,
            // so none has to be remembered. With 0.6 of 1.5 seconds to live, about 60 of the 150
            // are seen at once in mid-flight.
            const float born = ThrownAt + FlightSeconds * Lot(i, 7), age = time - born;
            if (age < 0 || age > 0.6f) continue;
            const Vec2 from = place(born);
            const float spread = (Lot(i, 8) - 0.5f) * 2;
            const auto spark = [&](float g) {
                return from + Vec2((260 + 300 * Lot(i, 9)) * g, 190 * spread * g - 300 * g * g);
            };
            sparks::AddStreak(light->triangles, spark(age), spark(std::max(age - 0.07f, 0.0f)), 2.2f,
                              Ember.WithAlpha(1 - age / 0.6f), 0);
        }
    }

    void Blow(float age)
    {
        stage.shake = std::max(0.0f, 1 - age / 0.45f);
        // Squared, the glow dies quickly at first: after 0.65 seconds half the time is left, but
        // only a quarter of the light.
        const float left = 1 - engine::Clamp01(age / 1.3f), burns = left * left;
        if (left > 0) {
            // The growth is counted from 0.1 seconds before the burst, so the blast has some size
            // at once. Its strength stays at 0.86 for about 0.32 seconds, until `burns` falls
            // below 0.573.
            flames.AddBlast(Target, 330 * (0.35f + 0.65f * Between(-0.1f, 0.25f, age)) + 60 * age,
                            std::min(0.86f, burns * 1.5f), 0.3f);
            sparks::AddGlow(light->triangles, Target, 620, Fire.WithAlpha(0.38f * burns));
            stage.lamps.push_back({Target, 520, 1.5f, Fire * (3.1f * burns)});
            ShineFrom(Target, 3.0f * burns);
        }
        if (age < 0.12f) sparks::AddGlow(light->triangles, Target, 900, engine::White.WithAlpha(1 - age / 0.12f));
        if (const float wave = age / 0.3f; wave < 1.6f) {
            // The ring reaches 395 in 0.3 seconds, then creeps on to 431 while it fades out, at
            // 0.48 seconds.
            const float radius = 395 * std::min(wave, 1.0f) + 60 * std::max(wave - 1, 0.0f);
            const Color hue = Color{1, 0.72f, 0.42f}.WithAlpha(0.60f * (1 - wave / 1.6f));
            constexpr int Steps = 64;
            const auto at = [&](int i, float r) {
                const float angle = 2 * engine::Pi * float(i) / Steps;
                return Target + Vec2(std::cos(angle), std::sin(angle)) * r;
            };
            for (int i = 0; i < Steps; ++i)
                for (const float edge : {-24.0f, 10.0f}) {
                    const Color none = hue.WithAlpha(0);
                    const ui::Shape::Vertex corners[] = {{at(i, radius), hue},
                                                         {at(i + 1, radius), hue},
                                                         {at(i, radius + edge), none},
                                                         {at(i + 1, radius + edge), none}};
                    for (const int c : {0, 1, 2, 2, 1, 3}) light->triangles.push_back(corners[c]);
                }
        }
        for (int i = 0; i < 300; ++i) {
            const float life = 0.6f + 0.9f * Lot(i, 10);
            if (age > life) continue;
            // The power favours slow sparks; the fastest come near 1920.
            const float angle = 2 * engine::Pi * Lot(i, 11), speed = 420 + 1500 * std::pow(Lot(i, 12), 1.4f);
            const auto place = [&](float g) {
                // The divisor slows a spark like air: without its fall it would never get further
                // than `speed` / 1.2.
                return Target + Vec2(std::cos(angle), std::sin(angle)) * (speed * g / (1 + 1.2f * g)) -
                       Vec2(0, 420 * g * g);
            };
            const Color hue = engine::Lerp(Fire, {1, 0.9f, 0.6f}, Lot(i, 13));
            sparks::AddStreak(light->triangles, place(age), place(std::max(age - 0.075f, 0.0f)), 2.6f,
                              hue.WithAlpha(std::min(1.0f, 2 * (1 - age / life))), 0.05f);
        }
    }

    Flames flames;
    engine::Ref<ui::Shape> light;
    Vec2 held{0, 0};
};

} // namespace

std::unique_ptr<Film> FireAttack(EffectStage& stage) { return std::make_unique<Attack>(stage); }
