/*
 * Shows the coming stroke below the table: its power as an arc and a percentage, and the spin as a
 * point on a ball with a dashed circle for how far the cue lets it go. Awake builds the parts
 * once. LateUpdate then reads the match in each frame, but the arc and the circle are made anew
 * only when the value they were drawn from has changed.
 */
#include "desk/match/shot_gauge.h"

#include "engine/graphics/shapes.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/cues/cue_ratings.h"

#include <algorithm>

namespace {

constexpr Vec2 Middle{960, 968};
constexpr float Inner = 44, Outer = 59, BallSize = 82, PointSize = 13, Reach = 0.42f; // of the ball's width
constexpr Color Rest{0.05f, 0.06f, 0.08f, 0.85f}, Rim = Color::Hex(0xc9a24a), Dot = Color::Hex(0xd21c1c),
                                                  Dash{0.1f, 0.12f, 0.16f, 0.6f};

// Green over yellow to red, as the stroke gets harder.
Color ColorAt(float share)
{
    const Color green = Color::Hex(0x3fb54a), yellow = Color::Hex(0xf2d02c), red = Color::Hex(0xf0431c);
    // Each half of the range has its own blend: 0.25 lies midway between green and yellow, 0.75
    // midway between yellow and red.
    return share < 0.5f ? engine::Lerp(green, yellow, 2 * share) : engine::Lerp(yellow, red, 2 * share - 1);
}

// Of a ring around the middle: from an angle on, over another one.
void AddPiece(ui::Shape& shape, Vec2 radii, float from, float over, const Color& color)
{
    const auto at = [&](float angle, float radius) {
        return ui::Shape::Vertex{radius * Vec2(std::cos(angle), std::sin(angle)), color};
    };
    // Two triangles with straight edges, so the piece looks round only when `over` is small.
    const auto a = at(from, radii.x), b = at(from + over, radii.x), c = at(from + over, radii.y), d = at(from, radii.y);
    shape.triangles.insert(shape.triangles.end(), {a, b, c, a, c, d});
}

void MakeRound(ui::Image& point)
{
    static const auto disc = engine::RoundedGradient(64, 64, 32, Dot, Dot);
    point.sprite = disc;
    // The disc is already red; the box's own red would be multiplied with it.
    point.color = engine::White;
}

} // namespace

void DeskShotGauge::Awake()
{
    root = ui::Build(page, {"SHOT GAUGE", ui::Empty{}, ui::TopLeft{Middle.x - 200, Middle.y - 60, 400, 120}});
    const auto made = ui::Build(
        root, {{"POWER ARC", ui::Empty{}, ui::Centre{0, 0, 0, 0}},
               {"SPIN BALL", ui::Fitted("vantrelglobal/Texture2D/Spin"), ui::Centre{0, 0, BallSize, BallSize}},
               {"POWER", ui::Label{"", 25, ui::Bold, Color::Hex(0xf5dc7a), engine::Anchor::MiddleLeft},
                ui::Centre{118, 12, 100, 36}},
               {"KEY", ui::Box{}, ui::Centre{-98, 12, 62, 30}}});
    arc = made[0]->Add<ui::Shape>();
    reach = ui::Build(made[1], {"SPIN REACH", ui::Empty{}, ui::Centre{0, 0, 0, 0}})->Add<ui::Shape>();
    arc->isTarget = reach->isTarget = false;
    point = ui::Build(made[1], {"SPIN POINT", ui::Box{Dot}, ui::Centre{0, 0, PointSize, PointSize}});
    MakeRound(*point->Get<ui::Image>());
    percent = made[2]->Get<ui::Text>();
    // While that key is held, the mouse moves the point.
    made[3]->Get<ui::Image>()->sprite = engine::RoundedGradient(62, 30, 7, Color::Hex(0x4a515c), Color::Hex(0x23282f));
    ui::Build(made[3], {"SHIFT", ui::Label{"Shift", 18, ui::Bold, Color::Hex(0xd4dae2)}, ui::Fill{}});
}

void DeskShotGauge::DrawArc()
{
    const float power = engine::Clamp01(match.shotPower);
    // Compares and remembers in one go. The value is clamped first, so changes beyond 0 or 1 cause
    // no new drawing.
    if (std::exchange(drawnPower, power) == power) return;
    arc->triangles.clear();
    constexpr int Steps = 60;
    const auto band = [&](float inner, float outer, float upTo, auto colorAt) {
        // Starts at the left (Pi) and goes over the top to the right in pieces of 3 degrees. A
        // power of 0.5 gives 30 pieces and ends at the top; below about 0.008 none is drawn. The
        // colour follows the place on the arc, so the beginning stays green at full power.
        for (int i = 0; i < int(std::nearbyint(upTo * Steps)); ++i)
            AddPiece(*arc, {inner, outer}, engine::Pi * (1 - float(i) / Steps), -engine::Pi / Steps,
                     colorAt(float(i) / Steps));
    };
    // The order matters, as later bands cover earlier ones: of the rim from 42 to 61, the next
    // band leaves 2 units visible on either side. That band is made opaque, or the rim would shine
    // through.
    band(Inner - 2, Outer + 2, 1, [](float) { return Rim; });
    band(Inner, Outer, 1, [](float) { return Rest.WithAlpha(1); });
    band(Inner, Outer, power, ColorAt);
}

void DeskShotGauge::DrawReach()
{
    constexpr float HalfWidth = 0.9f, Least = PointSize / 2 + 3; // around the point that a poor cue leaves where it is
    // A limit of 1 gives 82 * 0.42 = 34.44. The least radius is 6.5 + 3 = 9.5, so the circle does
    // not vanish beneath the point.
    const float radius = std::max(match.cueRatings.SpinLimit() * BallSize * Reach, Least);
    if (std::exchange(drawnReach, radius) == radius) return;
    reach->triangles.clear();
    // Longer circles get more dashes, which keeps their length alike: 27 at 34.44, and the minimum
    // of 8 at 9.5. Each fills 0.55 of its step.
    const int dashes = std::max(int(radius * 0.8f), 8);
    const float step = 2 * engine::Pi / float(dashes);
    for (int i = 0; i < dashes; ++i)
        AddPiece(*reach, {radius - HalfWidth, radius + HalfWidth}, step * float(i), step * 0.55f, Dash);
}

void DeskShotGauge::LateUpdate()
{
    DrawArc();
    DrawReach();
    percent->SetValue(std::to_string(int(std::nearbyint(100 * match.shotPower))) + " %");
    // Tests the power itself and not the rounded number: 0.004 reads "0 %" but is fully opaque.
    percent->color.a = match.shotPower > 0 ? 1 : 0.5f;
    // With a spin rating below 1 the point stays in the middle, whatever spinValue holds.
    // Otherwise it uses the same scale as DrawReach, so a spin as long as the limit lands on the
    // dashes.
    const Vec2 spin = match.cueRatings.CueInPlay().spin < 1 ? Vec2(0, 0) : match.spinValue;
    point->transform.SetAnchoredPosition(spin * BallSize * Reach);
}
