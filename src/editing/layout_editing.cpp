/*
 * Chooses, moves, sizes and turns the placed elements of a screen and keeps a list of what has
 * changed until it is saved. Pressed stores the grip, the pose and the box at the start of a
 * gesture, Dragged works out the new pose from these, and Released ends it. Moving, sizing and
 * turning all end in Give, which places the element, marks it changed and takes its companion
 * along. Several methods dereference Selected() without a test, so their callers must have made
 * sure that an element is chosen.
 */
#include "editing/layout_editing.h"

#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"
#include "match/layout/piece_keys.h"
#include "match/layout/piece_look.h"

#include <algorithm>
#include <cmath>

using engine::Input;

namespace {

constexpr float HandleReach = 10, TurnHandleAway = 28, LeastSize = 14;

} // namespace

// Walks up the parents of inner. An element does not count as above itself.
static bool IsAbove(const LayoutElement& outer, const LayoutElement& inner)
{
    for (auto at = inner.object->Parent(); at; at = at->Parent())
        if (at == outer.object) return true;
    return false;
}

static bool IsGround(const Rect& box)
{
    // A share of the screen's area: on 1920 x 1080 a box counts from 1,658,880 square pixels. Its
    // shape doesn't matter, and parts beyond the screen's edge count too.
    constexpr float Filled = 0.8f;
    return box.w * box.h >= float(engine::Screen::Width()) * float(engine::Screen::Height()) * Filled;
}

// A way on the screen, in the units in which the object's place counts.
Vec2 LayoutEditing::InUnitsOf(const Object& object, Vec2 pixels)
{
    Vec3 way(pixels, 0);
    const auto camera = engine::Camera::Main();
    // World units per pixel: with a halfHeight of 5 and a view 1000 pixels high, one pixel is
    // 0.01.
    if (!object.transform.IsRect() && camera) way *= 2 * camera->halfHeight / camera->PixelRect().h;
    const auto parent = object.Parent();
    if (!parent) return Vec2(way);
    // Taking away the parent's local origin cancels its position, so that its turn and scale alone
    // act on the way.
    return Vec2(parent->transform.PointToLocal(way) - parent->transform.PointToLocal({0, 0, 0}));
}

LayoutEditing::LayoutEditing(Words title, std::string lockPrefix)
    : EditorFrame(std::move(title)), lockPrefix(std::move(lockPrefix))
{
}

void LayoutEditing::Start()
{
    Collect();
    values = savedValues = Values();
}

void LayoutEditing::Collect()
{
    elements = Elements();
    // The index belonged to the old list. Pointers from Selected() are stale from here on too.
    selected = -1;
    const auto name = [](const LayoutElement& element) { return engine::ToLower(element.label.english); };
    std::ranges::stable_sort(elements, {}, name);
    // An element is noted at its first sight alone, by key. Collecting again after edits therefore
    // doesn't overwrite the pose that a reset returns to.
    for (const LayoutElement& element : elements)
        if (!Opened(element)) opened.push_back({element, LocalPose::Of(*element.object), LookToday(element)});
}

bool LayoutEditing::Save()
{
    // Goes first, so that Write never gets an element without an object. When Write fails, the
    // rest stays in the list for another try.
    std::erase_if(changed, [](const LayoutElement& element) { return !element.object; });
    if (!Write(changed)) {
        Say({"Not saved: the file can't be written. \"Last save\" lets the changes go", "تعذر الحفظ"}, Kind::Refused);
        return false;
    }
    changed.clear();
    sinceSave.clear();
    values = savedValues = Values();
    Say({"Saved", "تم الحفظ"});
    return true;
}

// Of what has gone nothing can be saved any more.
bool LayoutEditing::HasChanges() const
{
    return std::ranges::any_of(changed, [](const LayoutElement& element) { return bool(element.object); });
}

bool LayoutEditing::WorksOn(const Object& screen) const
{
    return std::ranges::any_of(
        changed, [&](const LayoutElement& element) { return element.object && element.object->IsBelow(screen); });
}

const LayoutElement* LayoutEditing::Selected() const
{
    // The index may outlive its object, so both are tested.
    if (selected < 0 || !elements[size_t(selected)].object) return nullptr;
    return &elements[size_t(selected)];
}

void LayoutEditing::Select(const std::string& key)
{
    // A key that isn't found gives the list's length, which the next line turns into -1.
    selected = int(std::ranges::find(elements, key, &LayoutElement::key) - elements.begin());
    if (selected == int(elements.size())) selected = -1;
}

const LayoutEditing::State* LayoutEditing::Opened(const LayoutElement& element) const
{
    for (const State& state : opened)
        if (state.element.key == element.key) return &state;
    return nullptr;
}

LocalPose LayoutEditing::Built(const LayoutElement& element) const
{
    const State* state = Opened(element);
    // Without a noted state the present pose is the answer, so a reset to it changes nothing.
    return state ? state->pose : LocalPose::Of(*element.object);
}

ElementLook LayoutEditing::BuiltLook(const LayoutElement& element) const
{
    const State* state = Opened(element);
    return state && state->look ? *state->look : ElementLook{};
}

Rect LayoutEditing::BoxOf(const LayoutElement& element) const { return ScreenBoxOf(*element.object); }

// What the author has hidden stays in the list.
bool LayoutEditing::IsSeen(const LayoutElement& element) const
{
    if (!element.object) return false;
    const auto renderer = element.object->Get<engine::Renderer>();
    return element.object->IsActiveInHierarchy() && (!renderer || renderer->Enabled());
}

bool LayoutEditing::IsLocked(const LayoutElement& element) const
{
    return IsPieceLocked(lockPrefix, element.key, IsLockedInFile(element));
}

void LayoutEditing::ToggleLock()
{
    const LayoutElement& element = *Selected();
    const bool locks = !IsLocked(element);
    LockPiece(lockPrefix, element.key, locks);
    MarkChanged(element);
    // Ends a drag under way, which would otherwise go on moving the element after it was locked.
    isHeld = false;
    if (locks)
        Say({"Element locked - it cannot move or change until unlocked", "تم قفل العنصر"});
    else
        Say({"Element unlocked - you can edit it now", "تم فتح قفل العنصر"});
}

void LayoutEditing::MarkChanged(const LayoutElement& element)
{
    // One entry for a key, however often it changes. It is a copy, so it outlasts a new Collect.
    if (std::ranges::find(changed, element.key, &LayoutElement::key) == changed.end()) changed.push_back(element);
}

// None while its middle is on the screen.
Vec2 LayoutEditing::WayBack(const LayoutElement& element) const
{
    const Vec2 middle = BoxOf(element).Center();
    // With a screen 1920 wide, a middle at x 1930 gives -10, and one at x 500 gives 0.
    return glm::clamp(middle, Vec2(0, 0), Vec2(engine::Screen::Width(), engine::Screen::Height())) - middle;
}

// What stands on the screen stays there, wherever it is typed or dragged to.
void LayoutEditing::Give(const LocalPose& pose)
{
    const LayoutElement& element = *Selected();
    const LocalPose before = LocalPose::Of(*element.object);
    // Has to be asked before Place. An element whose middle was already outside is not pulled in,
    // so it can be brought back in several steps.
    const bool wasSeen = WayBack(element) == Vec2(0, 0);
    Place(element, pose);
    if (const Vec2 back = WayBack(element); wasSeen && glm::length(back) > 0.5f) {
        LocalPose kept = LocalPose::Of(*element.object);
        kept.position += Vec3(InUnitsOf(*element.object, back), 0);
        Place(element, kept);
    }
    MarkChanged(element);
    const auto companion = CompanionOf(element);
    if (!companion) return;
    // The companion follows the pose that was really reached, after any push back onto the screen,
    // not the one asked for.
    Place(*companion, Follow(LocalPose::Of(*companion->object), before, LocalPose::Of(*element.object)));
    MarkChanged(*companion);
}

void LayoutEditing::Wear(const ElementLook& look)
{
    if (IsLocked(*Selected())) return;
    // Before Dress, so that undo gets the old look.
    Remember();
    Dress(*Selected(), look);
    MarkChanged(*Selected());
}

void LayoutEditing::MoveBy(Vec2 pixels)
{
    LocalPose pose = LocalPose::Of(*Selected()->object);
    pose.position += Vec3(InUnitsOf(*Selected()->object, pixels), 0);
    Give(pose);
}

void LayoutEditing::ScaleBy(Vec2 times)
{
    LocalPose pose = LocalPose::Of(*Selected()->object);
    // Scale acts along the element's own axes, while times is meant along the screen's. From about
    // 45 to 135 degrees of turn, either way, its width runs mostly up the screen, so the two
    // factors change places.
    if (std::abs(std::sin(pose.Turn() * engine::DegToRad)) > 0.7f) std::swap(times.x, times.y);
    pose.scale *= Vec3(times, 1);
    Give(pose);
}

void LayoutEditing::TurnBy(float degrees)
{
    LocalPose pose = LocalPose::Of(*Selected()->object);
    pose.rotation = pose.rotation * engine::TurnZ(degrees);
    // The middle is measured before GiveAround places the new pose.
    GiveAround(pose, BoxOf(*Selected()).Center());
}

// Many pieces of a page hang on a corner or an edge, and would swing out of their place.
void LayoutEditing::GiveAround(const LocalPose& pose, Vec2 middle)
{
    Give(pose);
    if (!Selected()->object->transform.IsRect()) return;
    // The turn or size was applied about the object's own pivot, so the box's middle may have
    // wandered; the difference is moved back.
    const Vec2 away = middle - BoxOf(*Selected()).Center();
    if (glm::length(away) > 0.01f) MoveBy(away);
}

// The edges under the finger go along; the opposite ones stay where they are.
void LayoutEditing::Pull(Vec2 pointer)
{
    // At least one pixel, since it is divided by below.
    const Vec2 size(std::max(boxAtGrip.w, 1.0f), std::max(boxAtGrip.h, 1.0f));
    // Multiplying by edges makes a pull outward count as growth on either side: a left edge (-1)
    // of a box 100 wide, dragged 30 to the left, gives 130 / 100 = 1.3.
    Vec2 wanted = glm::max(size + (pointer - grip) * edges, Vec2(LeastSize, LeastSize)) / size;
    if (edges.x == 0) wanted.x = 1;
    if (edges.y == 0) wanted.y = 1;
    if (Input::ShiftIsHeld()) {
        // With Shift the direction that changed more sets both factors, which keeps the
        // proportions.
        const float more = std::abs(wanted.x - 1) >= std::abs(wanted.y - 1) ? wanted.x : wanted.y;
        wanted = {more, more};
    }
    // Starts again from the grip's pose, as the factor is counted from there. Otherwise it would
    // multiply with each movement of the pointer.
    Give(poseAtGrip);
    ScaleBy(wanted);
    const Rect now = BoxOf(*Selected());
    const auto shift = [](float edge, float before, float lengthBefore, float after, float length) {
        // A box from 100 to 200, scaled by 1.3 about its middle, spans 85 to 215. For a pulled
        // left edge the shift is 200 - 85 - 130 = -15, which puts the right edge back at 200.
        return edge < 0 ? before + lengthBefore - after - length : edge > 0 ? before - after : 0;
    };
    MoveBy({shift(edges.x, boxAtGrip.x, boxAtGrip.w, now.x, now.w),
            shift(edges.y, boxAtGrip.y, boxAtGrip.h, now.y, now.h)});
}

// Above the box, or below one that reaches the game's upper edge.
Vec2 LayoutEditing::TurnHandle() const
{
    const Rect box = OnPage(BoxOf(*Selected())), whole = OnPage(Rect{0, 0, 1, float(engine::Screen::Height())});
    // Only the y of whole is used, so its width of 1 has no meaning.
    const bool hasRoom = box.y - TurnHandleAway > whole.y;
    return {box.x + box.w / 2, hasRoom ? box.y - TurnHandleAway : box.Top() + 2 * TurnHandleAway};
}

void LayoutEditing::TurnTo(Vec2 pointer)
{
    const auto angle = [&](Vec2 at) {
        const Vec2 way = at - boxAtGrip.Center();
        return std::atan2(way.y, way.x) * engine::RadToDeg;
    };
    constexpr float Quarter = 15;
    const float step = Input::ShiftIsHeld() ? Quarter : CanSnap() && snaps ? float(snapStep) : 0.1f;
    // The finished turn is rounded, not the way turned: from 10 degrees, a pointer that went round
    // by 31 makes 41, which with Shift becomes 45.
    const float turn = std::round((poseAtGrip.Turn() + angle(pointer) - angle(grip)) / step) * step;
    GiveAround({poseAtGrip.position, engine::TurnZ(turn), poseAtGrip.scale}, boxAtGrip.Center());
}

// Of all that lies there the smallest: a ground is never in the way of what stands on it, and one that fills the screen
// is chosen in the list alone. Of a piece and the pictures that fill it the whole piece, unless one of them was chosen.
bool LayoutEditing::PickAt(Vec2 pointer)
{
    constexpr float Alike = 1.05f;
    float least = 0;
    int found = -1;
    for (int i = 0; i < int(elements.size()); ++i) {
        if (!IsSeen(elements[size_t(i)]) || (elements[size_t(i)].isGroup && i != selected)) continue;
        const Rect box = BoxOf(elements[size_t(i)]);
        const float size = box.w * box.h;
        if (!box.Contains(pointer) || (i != selected && IsGround(box))) continue;
        // Sizes within 5 percent count as alike, such as 10000 and 10200.
        const bool isAlike = found >= 0 && size < least * Alike && size * Alike > least;
        if (found >= 0 && size >= least && !isAlike) continue;
        // Among alike boxes the chosen element wins, then the one that is an ancestor of the
        // other; failing both, the one found first stays.
        if (isAlike && (found == selected || (i != selected && !IsAbove(elements[size_t(i)], elements[size_t(found)]))))
            continue;
        least = size;
        found = i;
    }
    if (found >= 0) selected = found;
    return found >= 0;
}

// The chosen element is the one that is dragged, even where smaller ones lie. A ground isn't: see above.
bool LayoutEditing::HoldsChosen(Vec2 pointer) const
{
    if (!Selected() || !IsSeen(*Selected()) || IsLocked(*Selected())) return false;
    const Rect box = BoxOf(*Selected());
    return box.Contains(pointer) && !IsGround(box);
}

void LayoutEditing::PutNextTo(int other)
{
    // Cleared before the test, so a refused choice ends the mode too.
    const bool isAbove = std::exchange(nextTo, NextTo::None) == NextTo::Above;
    if (other == selected)
        return Say({"Choose a different element", "اختار حاجة تانية غير العنصر الحالي"}, Kind::Refused);
    MoveNextTo(*Selected(), elements[size_t(other)], isAbove);
}

void LayoutEditing::Pressed(Vec2 pointer)
{
    if (nextTo != NextTo::None && Selected()) {
        const int element = selected;
        // PickAt writes into selected, so the chosen index is put back while the picked one is
        // handed on. A press on nothing leaves selected as it was and is refused as the same
        // element.
        PickAt(pointer);
        return PutNextTo(std::exchange(selected, element));
    }
    edges = {0, 0};
    // Handles have their size on the page; this is the same reach in pixels of the game, whatever
    // the zoom.
    const float reach = HandleReach / PagePerPixel();
    bool isHit = isTurning = false; // a handle
    if (Selected() && !IsLocked(*Selected()) && !OnlyMoves()) {
        const Rect box = BoxOf(*Selected());
        isHit = isTurning = glm::length(OnPage(pointer) - TurnHandle()) <= HandleReach;
        // Goes through the corners and the middles of the sides, leaving out the centre. On a
        // small box several may be in reach, and the last one found wins.
        for (int across = -1; across <= 1; ++across)
            for (int up = -1; up <= 1; ++up) {
                const Vec2 middle(box.x + box.w * float(across + 1) / 2, box.y + box.h * float(up + 1) / 2);
                const Vec2 apart = glm::abs(pointer - middle);
                if ((across == 0 && up == 0) || std::max(apart.x, apart.y) > reach) continue;
                isHit = true;
                edges = {float(across), float(up)};
            }
    }
    // The order matters: PickAt may change the choice, so it is asked only when neither a handle
    // nor the chosen element was hit.
    if (!isHit && !HoldsChosen(pointer) && !PickAt(pointer)) return;
    if (IsLocked(*Selected()))
        return Say(
            {"Element is locked - unlock it from the panel to edit", "العنصر مقفل - افتح القفل من اللوحة لتعديله"},
            Kind::Refused);
    isHeld = true;
    isRemembered = false;
    grip = pointer;
    poseAtGrip = LocalPose::Of(*Selected()->object);
    boxAtGrip = BoxOf(*Selected());
}

// A press that moved nothing chooses what lies there.
void LayoutEditing::Released()
{
    // A click on the chosen element can thus reach a smaller one lying on it, which HoldsChosen
    // passed over at the press.
    if (std::exchange(isHeld, false) && !isRemembered && !isTurning && edges == Vec2(0, 0)) PickAt(grip);
}

void LayoutEditing::Dragged(Vec2 pointer)
{
    if (!isHeld || !Selected() || pointer == grip) return;
    // Once for each gesture, at its first movement, so that a whole drag is one step of undo.
    if (!std::exchange(isRemembered, true)) Remember();
    if (isTurning) return TurnTo(pointer);
    if (edges != Vec2(0, 0)) return Pull(pointer);
    // The way is counted from the grip, so the pose has to be put back there first, or the ways
    // would add up.
    Give(poseAtGrip);
    MoveBy(pointer - grip);
    if (!CanSnap() || !snaps) return;
    LocalPose pose = LocalPose::Of(*Selected()->object);
    const auto step = float(snapStep);
    // Rounds the place within the parent, not the way dragged: with a step of 5, 12.4 becomes 10.
    // Depth is left alone.
    pose.position = Vec3(glm::round(Vec2(pose.position) / step) * step, pose.position.z);
    Give(pose);
}
