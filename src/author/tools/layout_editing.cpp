/*
 * Lets an author pick, move, scale, turn, hide and lock the elements of a page by mouse and keys.
 * Pressed chooses an element or one of its handles and notes where it stood; Dragged then places
 * it anew from that start, and HandleKeys does single steps. Both change it through Give or Wear,
 * which note the element for Save, while Remember has to run before a change so that GoBack can
 * return to it. The selection is an index into the sorted list and holds only until the next
 * Collect.
 */
#include "author/tools/layout_editing.h"

#include "GameRebuild/layout/piece_keys.h"
#include "GameRebuild/layout/piece_look.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"

#include <algorithm>
#include <cmath>

using engine::Input;
using engine::Key;

namespace {

constexpr size_t UndoSteps = 40;
constexpr float HandleSize = 12, HandleReach = 10, LeastSize = 14, WheelFactor = 1.05f, TurnStep = 2.5f;

} // namespace

static bool IsAbove(const LayoutElement& outer, const LayoutElement& inner)
{
    for (auto at = inner.object->Parent(); at; at = at->Parent())
        if (at == outer.object) return true;
    return false;
}

// A way on the screen, in the units in which the object's place counts.
Vec2 LayoutEditing::InUnitsOf(const Object& object, Vec2 pixels)
{
    Vec3 way(pixels, 0);
    const auto camera = engine::Camera::Main();
    // For an object without a rect, pixels first become world units: with a half height of 5 and a
    // view 1000 pixels high, 100 pixels make 100 * 2 * 5 / 1000 = 1.
    if (!object.transform.IsRect() && camera) way *= 2 * camera->halfHeight / camera->PixelRect().h;
    const auto parent = object.Parent();
    if (!parent) return Vec2(way);
    // Taking one point from the other leaves the parent's turn and scale in the result but drops
    // its position, which a way must not contain.
    return Vec2(parent->transform.PointToLocal(way) - parent->transform.PointToLocal({0, 0, 0}));
}

LayoutEditing::LayoutEditing(Words title, std::string lockPrefix)
    : EditorFrame(std::move(title)), lockPrefix(std::move(lockPrefix))
{
}

void LayoutEditing::Start() { Collect(); }

void LayoutEditing::Collect()
{
    elements = Elements();
    selected = -1;
    const auto name = [](const LayoutElement& element) { return engine::ToLower(element.label.english); };
    std::ranges::stable_sort(elements, {}, name);
    // Only the first pose seen for a key is kept, so collecting again after a change doesn't alter
    // what Built returns.
    for (const LayoutElement& element : elements)
        if (std::ranges::find(opened, element.key, &std::pair<std::string, LocalPose>::first) == opened.end())
            opened.emplace_back(element.key, LocalPose::Of(*element.object));
}

void LayoutEditing::OnDestroy()
{
    if (!changed.empty()) Save();
}

void LayoutEditing::Save()
{
    std::erase_if(changed, [](const LayoutElement& element) { return !element.object; });
    // On failure the list stays, and the next Save or the closing of the editor tries again.
    if (!Write(changed)) return Say({"Not saved: the file can't be written", "تعذر الحفظ"}, Kind::Refused);
    changed.clear();
    Say({"Saved", "تم الحفظ"});
}

// Null when nothing is chosen or the object has gone since. The methods that change an element use
// it without asking, so their callers must have a selection.
const LayoutElement* LayoutEditing::Selected() const
{
    if (selected < 0 || !elements[size_t(selected)].object) return nullptr;
    return &elements[size_t(selected)];
}

void LayoutEditing::Select(const std::string& key)
{
    selected = int(std::ranges::find(elements, key, &LayoutElement::key) - elements.begin());
    if (selected == int(elements.size())) selected = -1;
}

LocalPose LayoutEditing::Built(const LayoutElement& element) const
{
    const auto found = std::ranges::find(opened, element.key, &std::pair<std::string, LocalPose>::first);
    return found == opened.end() ? LocalPose::Of(*element.object) : found->second;
}

Rect LayoutEditing::BoxOf(const LayoutElement& element) const { return ScreenBoxOf(*element.object); }

// What the author has hidden stays in the list.
bool LayoutEditing::IsSeen(const LayoutElement& element) const
{
    if (!element.object) return false;
    const auto renderer = element.object->Get<engine::Renderer>();
    return element.object->IsActiveInHierarchy() && (!renderer || renderer->Enabled());
}

bool LayoutEditing::IsLocked(const LayoutElement& element) const { return IsPieceLocked(lockPrefix, element.key); }

void LayoutEditing::ToggleLock()
{
    const LayoutElement& element = *Selected();
    const bool locks = !IsLocked(element);
    LockPiece(lockPrefix, element.key, locks);
    isHeld = false;
    if (locks)
        Say({"Element locked - it cannot move or change until unlocked", "تم قفل العنصر"});
    else
        Say({"Element unlocked - you can edit it now", "تم فتح قفل العنصر"});
}

void LayoutEditing::MarkChanged(const LayoutElement& element)
{
    if (std::ranges::find(changed, element.key, &LayoutElement::key) == changed.end()) changed.push_back(element);
}

// Stores pose and look as they are now, so it must run before the change. Beyond 40 steps the
// oldest goes, and a new change discards the steps that could be redone.
void LayoutEditing::Remember()
{
    undo.push_back({*Selected(), LocalPose::Of(*Selected()->object), LookOf(*Selected())});
    if (undo.size() > UndoSteps) undo.pop_front();
    redo.clear();
}

// Elements are known by their keys: a page may have been built anew since.
void LayoutEditing::GoBack(std::deque<Step>& from, std::deque<Step>& to)
{
    if (from.empty()) return;
    const Step step = from.back();
    from.pop_back();
    Select(step.element.key);
    // The step is already taken out: one whose element is no longer on the page is dropped.
    if (!Selected()) return;
    const LayoutElement element = *Selected();
    // The present state goes to the other list, so the same method serves undo and redo.
    to.push_back({element, LocalPose::Of(*element.object), LookOf(element)});
    Place(element, step.pose);
    if (step.look) Dress(element, *step.look);
    MarkChanged(element);
}

void LayoutEditing::Give(const LocalPose& pose)
{
    Place(*Selected(), pose);
    MarkChanged(*Selected());
}

// Checks the lock and stores the undo step itself, unlike Give, which leaves both to its callers.
void LayoutEditing::Wear(const ElementLook& look)
{
    if (IsLocked(*Selected())) return;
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

// The factors are meant along the screen, but scale counts along the element's own axes. From
// about 45 to 135 degrees of turn, and likewise on the other side, the two swap: at 90 degrees {2,
// 1} is applied as {1, 2}.
void LayoutEditing::ScaleBy(Vec2 times)
{
    LocalPose pose = LocalPose::Of(*Selected()->object);
    if (std::abs(std::sin(pose.Turn() * engine::DegToRad)) > 0.7f) std::swap(times.x, times.y);
    pose.scale *= Vec3(times, 1);
    Give(pose);
}

void LayoutEditing::TurnBy(float degrees)
{
    LocalPose pose = LocalPose::Of(*Selected()->object);
    pose.rotation = pose.rotation * engine::TurnZ(degrees);
    Give(pose);
}

// The edges under the finger go along; the opposite ones stay where they are.
void LayoutEditing::Pull(Vec2 pointer)
{
    // A box without width or height counts as one pixel, or the division below would be by zero.
    const Vec2 size(std::max(boxAtGrip.w, 1.0f), std::max(boxAtGrip.h, 1.0f));
    // The factor for each side: with the right edge held, a box 200 wide and a pointer 50 further
    // right give 250 / 200 = 1.25. On the left edge the sign in edges turns the way round. No side
    // is pulled below 14 pixels.
    Vec2 wanted = glm::max(size + (pointer - grip) * edges, Vec2(LeastSize, LeastSize)) / size;
    if (edges.x == 0) wanted.x = 1;
    if (edges.y == 0) wanted.y = 1;
    if (Input::ShiftIsHeld()) {
        const float more = std::abs(wanted.x - 1) >= std::abs(wanted.y - 1) ? wanted.x : wanted.y;
        wanted = {more, more};
    }
    // Each call starts from the pose at the grip; otherwise the factors, which count from there,
    // would multiply from call to call.
    Give(poseAtGrip);
    ScaleBy(wanted);
    // Scaling may move the far edge, so the new box is measured and the element moved back by the
    // difference. A box from 100 to 300 pulled right by 50 and scaled about its middle lies at 75
    // to 325; 100 - 75 = 25 brings it to 100 to 350.
    const Rect now = BoxOf(*Selected());
    const auto shift = [](float edge, float before, float lengthBefore, float after, float length) {
        return edge < 0 ? before + lengthBefore - after - length : edge > 0 ? before - after : 0;
    };
    MoveBy({shift(edges.x, boxAtGrip.x, boxAtGrip.w, now.x, now.w),
            shift(edges.y, boxAtGrip.y, boxAtGrip.h, now.y, now.h)});
}

// Of all that lies there the smallest: a ground is never in the way of what stands on it, and one that fills the screen
// is chosen in the list alone. Of a piece and the pictures that fill it the whole piece, unless one of them was chosen.
bool LayoutEditing::PickAt(Vec2 pointer)
{
    // Sizes within five percent count as alike: against 10000 those from roughly 9524 to 10500.
    constexpr float Alike = 1.05f;
    const float half = float(engine::Screen::Width()) * float(engine::Screen::Height()) / 2;
    float least = 0;
    int found = -1;
    for (int i = 0; i < int(elements.size()); ++i) {
        if (!IsSeen(elements[size_t(i)])) continue;
        const Rect box = BoxOf(elements[size_t(i)]);
        const float size = box.w * box.h;
        // The element already chosen is exempt from the limit of half the screen, so a large one
        // picked in the list can still be dragged here.
        if (!box.Contains(pointer) || (i != selected && size >= half)) continue;
        const bool isAlike = found >= 0 && size < least * Alike && size * Alike > least;
        if (found >= 0 && size >= least && !isAlike) continue;
        // Among alike ones the chosen element wins; without it an element replaces the one found
        // only if it is its ancestor.
        if (isAlike && (found == selected || (i != selected && !IsAbove(elements[size_t(i)], elements[size_t(found)]))))
            continue;
        least = size;
        found = i;
    }
    if (found >= 0) selected = found;
    return found >= 0;
}

void LayoutEditing::Pressed(Vec2 pointer)
{
    // Here the press names a second element, next to which the first is to go. nextTo is cleared
    // before the pick, so a miss ends the waiting too.
    if (nextTo != NextTo::None && Selected()) {
        const LayoutElement element = *Selected();
        const bool isAbove = std::exchange(nextTo, NextTo::None) == NextTo::Above;
        if (!PickAt(pointer) || Selected()->key == element.key)
            return Say({"Choose a different element", "اختار حاجة تانية غير العنصر الحالي"}, Kind::Refused);
        const LayoutElement other = *Selected();
        Select(element.key);
        return MoveNextTo(element, other, isAbove);
    }
    edges = {0, 0};
    const float reach = HandleReach / PagePerPixel();
    bool isHit = false; // a handle
    if (Selected() && !IsLocked(*Selected()) && !OnlyMoves()) {
        const Rect box = BoxOf(*Selected());
        for (int across = -1; across <= 1; ++across)
            for (int up = -1; up <= 1; ++up) {
                // -1, 0 and 1 become the near edge, the middle and the far edge. Where the handles
                // of a small box overlap, the last one within reach wins, so the right and upper
                // ones.
                const Vec2 middle(box.x + box.w * float(across + 1) / 2, box.y + box.h * float(up + 1) / 2);
                const Vec2 apart = glm::abs(pointer - middle);
                if ((across == 0 && up == 0) || std::max(apart.x, apart.y) > reach) continue;
                isHit = true;
                edges = {float(across), float(up)};
            }
    }
    if (!isHit && !PickAt(pointer)) return;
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

void LayoutEditing::Dragged(Vec2 pointer)
{
    if (!isHeld || !Selected() || pointer == grip) return;
    // One undo step serves the whole drag, taken at its first movement.
    if (!std::exchange(isRemembered, true)) Remember();
    if (edges != Vec2(0, 0)) return Pull(pointer);
    // The whole way since the grip is applied to the pose at the grip, so the rounding by the snap
    // below doesn't add up.
    Give(poseAtGrip);
    MoveBy(pointer - grip);
    if (!CanSnap() || !snaps) return;
    LocalPose pose = LocalPose::Of(*Selected()->object);
    const auto step = float(snapStep);
    // With a step of 10 a position of 47 becomes 50; depth isn't rounded.
    pose.position = Vec3(glm::round(Vec2(pose.position) / step) * step, pose.position.z);
    Give(pose);
}

float LayoutEditing::ArrowStep(bool isFar) const
{
    // On a screen 2160 high a step is 2 pixels, or 20 when far, so it covers the same share of the
    // height on other screens.
    return float(engine::Screen::Height()) / 1080 * (isFar ? 10.0f : 1.0f);
}

void LayoutEditing::HandleKeys()
{
    if (Input::CtrlIsHeld() && Input::WentDown(Key::Z)) return Undo();
    if (Input::CtrlIsHeld() && Input::WentDown(Key::Y)) return GoBack(redo, undo);
    if (!Selected()) return;
    if (Input::WentDown(Key::L)) return ToggleLock();
    if (IsLocked(*Selected())) return;
    const auto pressed = [](Key key) { return float(Input::WentDown(key)); };
    const Vec2 by(pressed(Key::Right) - pressed(Key::Left), pressed(Key::Up) - pressed(Key::Down));
    if (by != Vec2(0, 0)) {
        Remember();
        MoveBy(by * ArrowStep(Input::ShiftIsHeld()));
    }
    if (OnlyMoves()) return;
    if (const float turns = pressed(Key::E) - pressed(Key::Q); turns != 0) {
        Remember();
        TurnBy(turns * TurnStep);
    }
    if (auto look = LookOf(*Selected()); look && Input::WentDown(Key::H)) {
        look->isHidden = !look->isHidden;
        Wear(*look);
    }
    if (const float notches = Input::Wheel().y; notches != 0 && IsMouseOverGame()) {
        const float times = notches > 0 ? WheelFactor : 1 / WheelFactor;
        Remember();
        ScaleBy({Input::ShiftIsHeld() ? 1 : times, Input::CtrlIsHeld() ? 1 : times});
    }
}

void LayoutEditing::Update()
{
    if (Input::RightButtonWentDown() && IsMouseOverGame() && !OnlyMoves() && PickAt(MouseInGame()))
        OpenMenu(OnPage(MouseInGame()));
    // Otherwise an L or H typed into a field would lock or hide the element.
    if (!Input::SomebodyTypes()) HandleKeys();
}

EditorFrame::Keys LayoutEditing::OwnKeys() const
{
    if (OnlyMoves()) return {{"Arrows", "move, Shift further"}, {"L", "lock"}, {"Ctrl Z", "undo"}};
    return {{"Arrows", "move, Shift further"},
            {"Wheel", "size, Ctrl width, Shift height"},
            {"Q E", "turn"},
            {"Right button", "menu"},
            {"L", "lock"},
            {"H", "hide"},
            {"Ctrl Z Y", "undo, redo"}};
}

void LayoutEditing::DrawOverGame()
{
    if (showsGrid) DrawGrid();
    const LayoutElement* element = Selected();
    if (!element) return;
    const Rect box = OnPage(BoxOf(*element));
    const bool locked = IsLocked(*element);
    const float middle = box.y + box.h / 2;
    if (isHeld && edges == Vec2(0, 0)) {
        const Rect whole = OnPage(Rect{0, 0, float(engine::Screen::Width()), float(engine::Screen::Height())});
        for (float at = whole.x; at < whole.Right(); at += 9)
            gui::Fill({at, middle, 5, 1}, gui::tone::Accent.WithAlpha(0.55f));
    }
    if (!locked) gui::Fill(box, gui::tone::Accent.WithAlpha(0.1f));
    const Vec2 corners[]{{box.x, box.y}, {box.Right(), box.y}, {box.Right(), box.Top()}, {box.x, box.Top()}};
    for (const auto& [line, color] :
         {std::pair(3.4f, engine::Color(0, 0, 0, 1)), std::pair(1.8f, locked ? gui::tone::Faint : gui::tone::Accent)})
        for (int i = 0; i < 4; ++i) gui::Line(corners[i], corners[(i + 1) % 4], line, color);
    // Nine points in rows of three from the lower left; 4 is the centre and has no handle. So 5 is
    // column 2, row 1: the middle of the right edge.
    for (int i = 0; i < 9 && !locked; ++i) {
        if (i == 4) continue;
        const Vec2 at(box.x + box.w * float(i % 3) / 2, box.y + box.h * float(i / 3) / 2);
        const float half = HandleSize / 2;
        gui::Rounded({at.x - half - 1, at.y - half - 1, HandleSize + 2, HandleSize + 2}, gui::tone::OnAccent, 3);
        gui::Rounded({at.x - half, at.y - half, HandleSize, HandleSize}, engine::White, 2);
    }
    const Rect pixels = BoxOf(*element);
    const std::string size = std::to_string(int(pixels.w)) + " x " + std::to_string(int(pixels.h)) + " px";
    const Rect plate{box.x + box.w / 2 - 62, box.Top() + 14, 124, 24};
    gui::Rounded(plate, gui::tone::Ground, 5);
    tool::Label(plate, size, 13, 0, engine::Color::Hex(0xbff2ff));
}
