/*
 * Edits how balls drop into the six pockets and shows the result over the table. DrawFields and
 * Reset change the match's PhysicsLayoutFile in place and leave saving to the caller. ShapeOf
 * turns the settings of one pocket into points in the table's world, and DrawOverTable and
 * DrawBall bring these to the page through toPage. The tables of names have to keep the order of
 * the layout's settings, as both are read with one index.
 */
#include "author/match/pocket_drops.h"

#include "engine/core/time.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/table_physics.h"
#include "match/presentation/ball_sizes.h"
#include "table/physics/table_world.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using Layout = PhysicsLayoutFile;

namespace {

// The pause separates two runs of the previewed ball. The least approach keeps DrawBall from
// dividing by zero when the entry takes no time.
constexpr float PauseSeconds = 0.25f, LeastApproach = 0.08f;
constexpr Color LineColor{1, 0.18f, 0.1f, 0.98f}, TickColor{1, 0.75f, 0.12f, 0.98f}, CircleColor{0.1f, 0.95f, 1, 0.98f},
    CaptureColor{0.1f, 0.95f, 1, 0.72f}, ChosenCapture{1, 0.86f, 0.18f, 0.98f}, BallColor{0.86f, 0.1f, 0.12f, 0.92f};

// How a setting is labelled and stepped; its range and usual value come from the layout's Limits.
struct Name {
    Words words;
    float step = 0.01f;
    const char* unit = "";
};
// In the order of the layout's settings.
const Name DropNames[]{{{"Way in", "مسافة الدخول"}},
                       {{"Approach", "مدة الدخول"}, 0.01f, " s"},
                       {{"Rest on the rim", "التوقف على الحافة"}, 0.01f, " s"},
                       {{"Drop", "مدة النزول"}, 0.01f, " s"},
                       {{"Way while dropping", "مسافة النزول"}, 0.005f},
                       {{"Size at the end", "الحجم في النهاية"}},
                       {{"Fades from", "بداية الاختفاء"}},
                       {{"Spin", "سرعة اللف"}},
                       {{"Darkness at the end", "الإضاءة في النهاية"}}};
constexpr size_t Captures = 6; // where the circle that takes a ball begins among them
// Entries 0 to 5 describe the line and the circle of the drop, 6 to 8 the capture circle.
// DrawFields splits its two groups at Captures, so an entry added before that point moves the
// border.
const Name PocketNames[]{{{"Line: into the table", "الخط: داخل الطربيزة"}},
                         {{"Line: length", "الخط: الطول"}},
                         {{"Line: turn", "الخط: الدوران"}, 1, "°"},
                         {{"Circle X", "الدائرة X"}},
                         {{"Circle Y", "الدائرة Y"}},
                         {{"Circle: radius", "الدائرة: نصف القطر"}},
                         {{"Capture X", "الالتقاط X"}},
                         {{"Capture Y", "الالتقاط Y"}},
                         {{"Capture: radius", "الالتقاط: نصف القطر"}}};

bool Value(Column& column, const Name& name, float& value, const Layout::Limits& limits)
{
    // Only a value that was changed goes through Fit, so a stored one is not altered by merely
    // being shown.
    if (!column.Value(name.words, value, {limits.least, limits.most, limits.usual, name.step, name.unit})) return false;
    value = limits.Fit(value);
    return true;
}

bool DrawNet(Column& column, SnookerPocketNetState& net)
{
    bool isChanged = false;
    column.Heading({"Net", "الشبكة"});
    // Pointers into net, so the fields write straight to the layout.
    const std::pair<Words, float*> places[]{
        {{"Across X", "أفقي X"}, &net.offsetX},          {{"Up Y", "رأسي Y"}, &net.offsetY},
        {{"Left edge", "الحافة اليسرى"}, &net.edgeLeft}, {{"Right edge", "الحافة اليمنى"}, &net.edgeRight},
        {{"Upper edge", "الحافة العليا"}, &net.edgeTop}, {{"Lower edge", "الحافة السفلى"}, &net.edgeBottom}};
    for (const auto& [words, value] : places) isChanged |= Value(column, {words}, *value, Layout::NetPlace);
    isChanged |= Value(column, {{"Width", "العرض"}}, net.scaleX, Layout::NetScale);
    isChanged |= Value(column, {{"Height", "الطول"}}, net.scaleY, Layout::NetScale);
    isChanged |= Value(column, {{"Turn", "الدوران"}, 1, "°"}, net.rotation, Layout::NetTurn);
    static float order; // a slider knows its value by the address
    // The layer is a whole number while the field works on a float, so the copy is filled anew
    // each frame from the net being shown.
    order = float(net.sortingOrder);
    if (!Value(column, {{"Layer", "الطبقة"}, 1}, order, Layout::NetOrder)) return isChanged;
    // Rounded to the nearest layer, so 2.6 becomes 3 and doesn't fall to 2.
    net.sortingOrder = int(std::lround(order));
    // Assigns and returns true in one: the layer now counts as set, and the caller learns of a
    // change.
    return net.sortingOrderSet = true;
}

void ResetPocket(Layout& layout, size_t pocket)
{
    // Each setting is a pointer to a member that holds one value per pocket, so only this pocket's
    // slot is touched.
    for (const auto& [values, limits] : Layout::PocketSettings) (layout.*values)[pocket] = limits.usual;
    // Replaces the whole net by its defaults. The layer is marked as set, just as after a change
    // in DrawNet.
    layout.snookerPocketNetVisuals[pocket] = {.sortingOrderSet = true};
}
void ResetDrop(Layout& layout)
{
    // These are single values shared by all pockets, so resetting them for one resets them for the
    // rest.
    for (const auto& [value, limits] : Layout::DropSettings) layout.*value = limits.usual;
}

} // namespace

// The position here is the pocket's number, 0 for top left to 5 for bottom right, and serves as
// the index into the layout's arrays. The names must equal those of the objects, since the layout
// editor compares them.
const PocketDrops::Pocket PocketDrops::Pockets[6]{{"POCKET - Top Left", {"Top left", "أعلى يسار"}},
                                                  {"POCKET - Top Middle", {"Top middle", "أعلى وسط"}},
                                                  {"POCKET - Top Right", {"Top right", "أعلى يمين"}},
                                                  {"POCKET - Bottom Left", {"Bottom left", "أسفل يسار"}},
                                                  {"POCKET - Bottom Middle", {"Bottom middle", "أسفل وسط"}},
                                                  {"POCKET - Bottom Right", {"Bottom right", "أسفل يمين"}}};

bool PocketDrops::DrawFields(Column& column, int pocket)
{
    Layout& layout = match.manualTablePhysics->File();
    // Returns a reference, so the fields and the buttons below write directly into the layout's
    // slot for this pocket.
    const auto setting = [&](size_t i) -> float& { return (layout.*Layout::PocketSettings[i].values)[size_t(pocket)]; };
    bool isChanged = false;
    // The two toggles only concern the drawing, so they don't count as a change and cause no save.
    column.Toggle({"Show a ball dropping", "معاينة نزول الكرة"}, isPreviewed);
    column.Toggle({"Show capture circles", "إظهار دوائر الالتقاط"}, areShown);
    column.Heading({"Capture circle", "دائرة التقاط الجيب"});
    for (size_t i = Captures; i < std::size(PocketNames); ++i)
        isChanged |= Value(column, PocketNames[i], setting(i), Layout::PocketSettings[i].limits);
    if (const int pressed = column.Buttons({{"Reset", "إرجاع"}, {"On the pocket", "توسيط"}}); pressed >= 0) {
        // Reset covers 6 to 8, both offsets and the radius. "On the pocket" stops before 8: the
        // offsets go back to their usual values and the radius stays as it was set.
        for (size_t i = Captures; i < (pressed == 0 ? std::size(PocketNames) : Captures + 2); ++i)
            setting(i) = Layout::PocketSettings[i].limits.usual;
        isChanged = true;
    }
    column.Heading({"This pocket", "البوكة المحددة"});
    for (size_t i = 0; i < Captures; ++i)
        isChanged |= Value(column, PocketNames[i], setting(i), Layout::PocketSettings[i].limits);
    isChanged |= DrawNet(column, layout.snookerPocketNetVisuals[size_t(pocket)]);
    if (column.Button({"Reset this pocket", "إرجاع البوكة للأصل"})) {
        ResetPocket(layout, size_t(pocket));
        isChanged = true;
    }
    column.Heading({"All pockets", "كل البوكات"});
    for (size_t i = 0; i < std::size(DropNames); ++i)
        isChanged |= Value(column, DropNames[i], layout.*Layout::DropSettings[i].value, Layout::DropSettings[i].limits);
    if (!column.Button({"Reset the drop", "إرجاع النزول للأصل"})) return isChanged;
    // True is returned even if no field was moved, because the reset itself has to be saved.
    ResetDrop(layout);
    return true;
}

void PocketDrops::Reset(const std::vector<LayoutElement>& elements)
{
    Layout& layout = match.manualTablePhysics->File();
    for (const LayoutElement& element : elements)
        if (const auto mark = element.object->Get<VRXPocketAnchor>(); mark && mark->pocketIndex >= 0)
            ResetPocket(layout, size_t(mark->pocketIndex));
    ResetDrop(layout);
}

PocketDrops::Shape PocketDrops::ShapeOf(int pocket) const
{
    const auto i = size_t(pocket);
    const Layout& layout = match.manualTablePhysics->File();
    const physics::VRXTableWorld& table = *match.manualTablePhysics->TableWorld();
    Shape shape;
    shape.middle = ToEngine(table.Capture[i]);
    // A direction of length 1 from the pocket to the middle of the table. With the pocket at (-3,
    // 4) and the middle at (0, 0) it is (0.6, -0.8).
    shape.inward = glm::normalize(ToEngine(table.Middle()) - shape.middle);
    shape.circle = layout.snookerPocketDropCircleRadii[i];
    // With an angle of 0 the line stands square to the way in; the angle turns it from there.
    shape.lineNormal = Vec2(engine::TurnZ(layout.snookerPocketDropLineAngles[i]) * Vec3(shape.inward, 0));
    // The offset runs along inward, not along the turned normal, so turning the line leaves its
    // middle in place. For a pocket at (0, 0), inward (1, 0), offset 0.1, length 0.4 and no turn,
    // on is (0.1, 0) and half is (0, 0.2): the line runs from (0.1, -0.2) to (0.1, 0.2).
    const Vec2 on = shape.middle + layout.snookerPocketDropLineOffsets[i] * shape.inward,
               half = Vec2(-shape.lineNormal.y, shape.lineNormal.x) * layout.snookerPocketDropLineLengths[i] / 2.0f;
    shape.lineFrom = on - half;
    shape.lineTo = on + half;
    return shape;
}

void PocketDrops::DrawOverTable(int pocket, const ToPage& toPage) const
{
    const Shape shape = ShapeOf(pocket);
    // The length of one world unit on the page, needed because radii are given in world units
    // while gui draws in those of the page.
    const float unit = glm::length(toPage({1, 0}) - toPage({0, 0}));
    const Vec2 on = (shape.lineFrom + shape.lineTo) / 2.0f;
    gui::Ring(toPage(shape.middle), shape.circle * unit, 2, CircleColor);
    gui::Line(toPage(shape.lineFrom), toPage(shape.lineTo), 4, LineColor);
    // The tick leaves the line against its normal, which with no turn is the side of the pocket.
    gui::Line(toPage(on), toPage(on - 0.18f * shape.lineNormal), 3, TickColor);
    const Vec2 label = toPage(on) + Vec2(8, -24);
    tool::Pair({label.x, label.y, 210, 24}, {"The ball begins to drop here", "بداية نزول الكرة"}, 13, engine::White);
    if (isPreviewed) DrawBall(shape, toPage);
    const Layout& layout = match.manualTablePhysics->File();
    // areShown is part of the condition, so with the toggle off the loop doesn't run at all.
    for (size_t i = 0; i < std::size(Pockets) && areShown; ++i) {
        const Vec2 away(layout.snookerPocketCaptureOffsetX[i], layout.snookerPocketCaptureOffsetY[i]);
        gui::Ring(toPage(match.manualTablePhysics->PocketMiddle(int(i)) + away),
                  layout.snookerPocketCaptureRadii[i] * unit, 3, int(i) == pocket ? ChosenCapture : CaptureColor);
    }
}

// It rolls to the rim, rests there, and sinks: smaller, darker, and gone at the end.
void PocketDrops::DrawBall(const Shape& shape, const ToPage& toPage) const
{
    const Layout& layout = match.manualTablePhysics->File();
    const float radius = match.ballSizes.GameplayBallRadius(),
                approach = std::max(layout.snookerPocketEntryDuration, LeastApproach),
                hold = layout.snookerPocketHoldDuration, drop = layout.snookerPocketDropDuration;
    // One run is approach, hold, drop and pause, then it starts over. With 0.3, 0.1 and 0.4
    // seconds a run takes 1.05, and from 0.8 on the ball is not drawn.
    const float now = std::fmod(engine::Time::Unscaled(), approach + hold + drop + PauseSeconds);
    if (now > approach + hold + drop) return;
    // The ball starts outside the circle by 2.2 radii, but at least 0.22. For a radius of 0.1 and
    // a circle of 0.15 it starts 0.37 from the middle and rests at 0.144. The lower bound of 0
    // keeps the rim from passing to the far side of the pocket.
    const Vec2 start = shape.middle + shape.inward * (std::max(2.2f * radius, 0.22f) + shape.circle),
               rim = shape.middle + shape.inward * std::max(shape.circle - 0.06f * radius, 0.0f);
    // Clamping orders the phases without any branches: t stays 0 through the roll and the rest,
    // and rolled stays 1 once the rim is reached.
    const float rolled = engine::Clamp01(now / approach), t = engine::Clamp01((now - approach - hold) / drop),
                sunk = engine::SmoothStep(0, 1, t);
    // While sinking the ball is carried on against inward, further into the pocket.
    const Vec2 at = engine::Lerp(start, rim, rolled) - shape.inward * layout.snookerPocketDropCarryDistance * sunk;
    const float size =
        radius * engine::Lerp(1, layout.snookerPocketFinalScale, sunk) * glm::length(toPage({1, 0}) - toPage({0, 0}));
    // Opaque up to the start of the fade, then down to 0 at the end of the drop: with a start of
    // 0.6, t at 0.8 leaves 0.5. A start of 1 would divide by zero, so from there on the ball
    // doesn't fade.
    const float left =
        layout.snookerPocketFadeStart < 1
            ? 1 - engine::Clamp01((t - layout.snookerPocketFadeStart) / (1 - layout.snookerPocketFadeStart))
            : 1;
    // The setting is the share of light left at the end, so 0.3 keeps 30 percent and a smaller
    // value is darker.
    const float light = engine::Lerp(1, layout.snookerPocketFinalDarkness, sunk);
    const Color color{BallColor.r * light, BallColor.g * light, BallColor.b * light, BallColor.a * left};
    const Vec2 middle = toPage(at);
    const auto disc = [](Vec2 at, float r, const Color& tint) {
        // A square whose corners are rounded by its half side is a disc; rounding up keeps the
        // corners from being cut short.
        gui::Rounded({at.x - r, at.y - r, 2 * r, 2 * r}, tint, int(std::ceil(r)));
    };
    disc(middle, size, color);
    // Degrees turned so far: 180 a second while rolling, none during the rest, 220 a second while
    // dropping. With an approach of 0.3 and a drop of 0.4 that is 54 and 88, so 142 at the end
    // before the multiplier.
    const float turned = (180 * std::min(now, approach) + 220 * t * drop) * layout.snookerPocketSpinMultiplier;
    // An even disc would not show any spin, so a light spot circles at 0.55 of the radius. Both
    // scale with size, so the spot stays inside as the ball shrinks, and it fades along with the
    // ball.
    const Vec2 mark = size * 0.55f * Vec2(std::cos(turned * engine::DegToRad), -std::sin(turned * engine::DegToRad));
    disc(middle + mark, size * 0.2f, engine::White.WithAlpha(0.8f * left));
}
