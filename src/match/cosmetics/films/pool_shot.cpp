/*
 * Shows a cue that strikes a ball into a hanging rack, which bursts apart. The black one and the
 * cue stand in one set and the balls in another, and light is drawn over both on the page. Every
 * place is worked out from the time alone, so nothing is carried over between showings. The phases
 * fit by their times: the cue's thrust ends as the ball starts to roll, and the burst begins as it
 * reaches the rack.
 */
#include "match/cosmetics/films/black_film.h"
#include "match/cosmetics/films/solids.h"
#include "match/cosmetics/sparks.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using Finish = Solids::Finish;

namespace {

// `RollsAt` is `StrokeAt` plus the 0.14 seconds that the thrust in `MoveCue` takes; change them
// together.
constexpr float Radius = 0.2f, StrokeAt = 1.5f, RollsAt = 1.64f, BreakAt = 3.01f, High = 1.02f, Depth = -0.52f;
constexpr Color Chalk{0.45f, 0.80f, 1};

Prop Cue([](Solids& cue) {
    // The cue lies along x with its tip at 1.66, which `MoveCue` counts on. The metal ring is a
    // little thicker than the wood and hides the joint.
    cue.Of(Color::Hex(0xe2b26a), Finish::Lacquer)
        .Limb({-0.9f, 0, 0}, {1.62f, 0, 0}, 0.048f, 0.028f, 14)
        .Of(Color::Hex(0x5a1414), Finish::Lacquer)
        .Limb({-1.55f, 0, 0}, {-0.78f, 0, 0}, 0.062f, 0.052f, 14)
        .Of(Color::Hex(0xf0b846), Finish::Metal)
        .Limb({-0.80f, 0, 0}, {-0.74f, 0, 0}, 0.056f, 0.055f, 14)
        .Of(Color::Hex(0x3a9ae0), Finish::Matt)
        .Limb({1.62f, 0, 0}, {1.66f, 0, 0}, 0.029f, 0.029f, 10);
});
// With the hue as a template argument each ball has a plain function of its own, which needs no
// captures.
template <uint32_t Hue>
void Ball(Solids& ball)
{
    ball.Of(Color::Hex(Hue), Finish::Lacquer).Ball({0, 0, 0}, Radius, 20);
}
Prop White(Ball<0xf6f2e6>), Purple(Ball<0x6a28b8>), Gold(Ball<0xf2bc22>);

// The black one breaks a rack that hangs over the table.
class Shot final : public BlackFilm {
public:
    // `MoveBalls` and `Burst` ask the other set where these balls lie on the page, so both sets
    // need the same floor.
    explicit Shot(EffectStage& stage) : BlackFilm(stage), balls(stage, Floor), light(stage.AddLight("SPARKS"))
    {
        cue = set.Add("real 3D shooting cue", set.World(), Cue);
        cueBall = balls.Add("3D billiards cue ball", balls.World(), White);
        for (int i = 0; i < 6; ++i) rack[i] = balls.Add("3D target ball", balls.World(), i % 2 ? Gold : Purple);
    }

    void Show(float time) override
    {
        if (time < 3.3f)
            black.Take(Black::Stands, Black::Aims, (time - 0.35f) / 0.45f, time);
        else
            black.Take(Black::Aims, Black::IsProud, (time - 3.3f) / 0.4f, time);
        ShowRing(time, 0.24f);
        light->triangles.clear();
        // The smaller of the two rules: things grow from 0.5 to 0.9 seconds and shrink from 5.4 to
        // 5.9. The cue has a third limit and is gone by 3.9.
        const float there = std::min(Between(0.5f, 0.9f, time), Between(5.9f, 5.4f, time));
        MoveCue(time, std::min(there, Between(3.9f, 3.5f, time)));
        MoveBalls(time, there);
        if (time > BreakAt) Burst(time - BreakAt);
    }

private:
    static Vec3 Apex() { return {3.05f, High, Depth}; }

    void MoveCue(float time, float there)
    {
        // The tip rests at 0.12 + 1.66 = 1.78, just short of the ball's edge at 2.06 - 0.2 = 1.86.
        // It is drawn back to 1.44, waits there from 1.4 to 1.5 seconds, and ends its thrust at
        // 1.94.
        const float back = 0.34f * Between(0.95f, 1.4f, time) * (1 - Between(StrokeAt, StrokeAt + 0.14f, time));
        const float follows = 0.16f * Between(StrokeAt, StrokeAt + 0.14f, time);
        cue->transform.SetLocalPosition({0.12f - back + follows, High, Depth});
        cue->transform.SetLocalRotation(engine::TurnZ(0.4f * std::sin(9 * time)));
        // Never quite 0, which would leave a transform that can't be inverted. At this scale the
        // cue is smaller than the speck that `FilmSet` passes over, so it takes no pixels.
        cue->transform.SetLocalScale(std::max(there, 0.001f));
    }

    void MoveBalls(float time, float there)
    {
        const float way = engine::SmoothStep(0, 1, (time - RollsAt) / (BreakAt - RollsAt));
        // 0 until the break, which keeps the rack whole and the ball on its straight way.
        const float after = std::max(time - BreakAt, 0.0f);
        // The way ends two radii before the first ball, where both touch. From there the ball
        // bounces back, ever slower: 0.25 after a second, and never as much as 0.5.
        const Vec3 from(2.06f, High, Depth),
            at = engine::Lerp(from, Apex() - Vec3(2 * Radius, 0, 0), way) - Vec3(0.5f * after / (1 + after), 0, 0);
        cueBall->transform.SetLocalPosition(at);
        cueBall->transform.SetLocalAngles({0, 0, -560 * way});
        cueBall->transform.SetLocalScale(std::max(there, 0.001f));
        for (int i = 0; i < 6; ++i) {
            // Rows of one, two and three balls from a single number. For ball 4 the root of 33
            // gives 2.37, so it is in row 2, and 4 - 3 makes it place 1, the middle one.
            const int row = int((std::sqrt(8 * float(i) + 1) - 1) / 2), place = i - row * (row + 1) / 2;
            const float up = (float(place) - float(row) / 2) * 2 * Radius, gone = after / (1 + 0.7f * after);
            // Touching rows would be 1.73 radii apart; 1.75 leaves a hair between them, so no ball
            // cuts into another.
            const Vec3 in = Apex() + Vec3(float(row) * 1.75f * Radius, up, 0);
            // A ball flies off to the side it lay on, with up to 0.25 of chance added. One from
            // the middle has only the chance.
            const float spread = (up * 3.4f + 0.5f * (Lot(i, 1) - 0.5f)) * gone;
            rack[i]->transform.SetLocalPosition(
                in + Vec3((0.7f + 0.9f * Lot(i, 2)) * gone, spread - 0.35f * after * after, 0));
            rack[i]->transform.SetLocalAngles({160 * gone, 90 * gone, 220 * gone});
            // The rack is gone 2.2 seconds after the break, at 5.21, before the cue ball begins to
            // shrink.
            rack[i]->transform.SetLocalScale(std::max(there * Between(2.2f, 1.5f, after), 0.001f));
        }
        const Vec2 ball = set.OnPage(at), middle = set.OnPage(Apex());
        stage.lamps.push_back({ball, 230, 1.6f, Chalk * (1.3f * there)});
        stage.lamps.push_back({middle, 300, 1.6f, Color{0.85f, 0.55f, 1.3f} * (0.9f * there)});
        sparks::AddGlow(light->triangles, ball, 130, Chalk.WithAlpha(0.35f * there));
        // 0 at both ends of the way and 1 in its middle, so the tail is longest there and a
        // resting ball has none.
        const float speed = way * (1 - way) * 4;
        for (int i = 0; i < 40; ++i) { // a tail of light while it flies
            const float high = (Lot(i, 3) - 0.5f) * 80, length = (60 + 260 * Lot(i, 4)) * speed;
            sparks::AddStreak(light->triangles, ball + Vec2(-10, high), ball + Vec2(-10 - length, high), 2,
                              Chalk.WithAlpha(0.7f * speed * there), 0);
        }
    }

    void Burst(float age)
    {
        stage.shake = std::max(0.0f, 1 - age / 0.45f);
        const Vec2 middle = set.OnPage(Apex());
        const float left = engine::Clamp01(1 - age / 0.9f);
        stage.lamps.push_back({middle, 460, 1.5f, Color{0.7f, 0.9f, 1.2f} * (2.6f * left * left)});
        sparks::AddGlow(light->triangles, middle, 480, Chalk.WithAlpha(0.6f * left * left));
        if (age < 0.1f) sparks::AddGlow(light->triangles, middle, 520, engine::White.WithAlpha(1 - age / 0.1f));
        for (int i = 0; i < 200; ++i) {
            const float life = 0.5f + 0.8f * Lot(i, 5), angle = 2 * engine::Pi * Lot(i, 6);
            if (age > life) continue;
            // Two numbers multiplied make most sparks slow and a few fast: the average is 575, the
            // limit 1400.
            const float speed = 300 + 1100 * Lot(i, 7) * Lot(i, 8);
            const auto place = [&](float g) {
                return middle + Vec2(std::cos(angle), std::sin(angle)) * (speed * g / (1 + 1.4f * g)) -
                       Vec2(0, 330 * g * g);
            };
            // Every third spark is golden.
            const Color hue = i % 3 ? Chalk : Color{1, 0.85f, 0.45f};
            // A spark keeps its full light for half its life and then fades evenly. The longest
            // life is 1.3 seconds, so the last is gone by 4.31.
            sparks::AddStreak(light->triangles, place(age), place(std::max(age - 0.06f, 0.0f)), 2.2f,
                              hue.WithAlpha(std::min(1.0f, 2 * (1 - age / life))), 0.05f);
        }
    }

    FilmSet balls; // far from the black one: together they would take a picture of the whole page
    Ref<ui::Shape> light;
    Ref<Object> cue, cueBall, rack[6];
};

} // namespace

std::unique_ptr<Film> PoolShot(EffectStage& stage) { return std::make_unique<Shot>(stage); }
