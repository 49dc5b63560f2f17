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

constexpr size_t UndoSteps = 40;
constexpr float HandleReach = 10, TurnHandleAway = 28, LeastSize = 14;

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
    if (!object.transform.IsRect() && camera) way *= 2 * camera->halfHeight / camera->PixelRect().h;
    const auto parent = object.Parent();
    if (!parent) return Vec2(way);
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
    for (const LayoutElement& element : elements)
        if (!Opened(element)) opened.push_back({element, LocalPose::Of(*element.object), LookToday(element)});
}

void LayoutEditing::OnDestroy()
{
    if (!changed.empty()) Save();
}

void LayoutEditing::Save()
{
    std::erase_if(changed, [](const LayoutElement& element) { return !element.object; });
    if (!Write(changed)) return Say({"Not saved: the file can't be written", "تعذر الحفظ"}, Kind::Refused);
    changed.clear();
    sinceSave.clear();
    Say({"Saved", "تم الحفظ"});
}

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

const LayoutEditing::Step* LayoutEditing::Opened(const LayoutElement& element) const
{
    for (const Step& step : opened)
        if (step.element.key == element.key) return &step;
    return nullptr;
}

LocalPose LayoutEditing::Built(const LayoutElement& element) const
{
    const Step* step = Opened(element);
    return step ? step->pose : LocalPose::Of(*element.object);
}

ElementLook LayoutEditing::BuiltLook(const LayoutElement& element) const
{
    const Step* step = Opened(element);
    return step && step->look ? *step->look : ElementLook{};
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

void LayoutEditing::Remember()
{
    undo.push_back(AsItIs(*Selected()));
    const auto isIt = [&](const Step& step) { return step.element.key == undo.back().element.key; };
    if (std::ranges::none_of(sinceSave, isIt)) sinceSave.push_back(undo.back());
    if (undo.size() > UndoSteps) undo.pop_front();
    redo.clear();
}

LayoutEditing::Step LayoutEditing::AsItIs(const LayoutElement& element) const
{
    return {element, LocalPose::Of(*element.object), LookOf(element)};
}

void LayoutEditing::Restore(const Step& step)
{
    Place(step.element, step.pose);
    if (step.look) Dress(step.element, *step.look);
    MarkChanged(step.element);
}

// Elements are known by their keys: a page may have been built anew since.
void LayoutEditing::GoBack(std::deque<Step>& from, std::deque<Step>& to)
{
    if (from.empty()) return;
    const Step step = from.back();
    from.pop_back();
    Select(step.element.key);
    if (!Selected()) return;
    to.push_back(AsItIs(*Selected()));
    Restore({*Selected(), step.pose, step.look});
}

void LayoutEditing::GoBackToLastSave()
{
    const std::string chosen = Selected() ? Selected()->key : "";
    for (const Step& step : std::exchange(sinceSave, {})) {
        Select(step.element.key);
        if (Selected()) Restore({*Selected(), step.pose, step.look});
    }
    Select(chosen);
    changed.clear();
    undo.clear();
    redo.clear();
    Say({"As last saved", "تم تحميل آخر حفظ"});
}

// Locked ones stay.
void LayoutEditing::ResetAll()
{
    for (const LayoutElement& element : std::vector(elements)) {
        if (!element.object || IsLocked(element)) continue;
        const Step built{element, Built(element), LookOf(element) ? std::optional(BuiltLook(element)) : std::nullopt};
        if (AsItIs(element) == built) continue;
        Select(element.key);
        Remember();
        Restore(built);
    }
    selected = -1;
    Say({"All as built; Ctrl S keeps it", "تم إرجاع الكل للأصل"});
}

void LayoutEditing::Give(const LocalPose& pose)
{
    Place(*Selected(), pose);
    MarkChanged(*Selected());
}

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
    GiveAround(pose, BoxOf(*Selected()).Center());
}

// Many pieces of a page hang on a corner or an edge, and would swing out of their place.
void LayoutEditing::GiveAround(const LocalPose& pose, Vec2 middle)
{
    Give(pose);
    if (!Selected()->object->transform.IsRect()) return;
    const Vec2 away = middle - BoxOf(*Selected()).Center();
    if (glm::length(away) > 0.01f) MoveBy(away);
}

// The edges under the finger go along; the opposite ones stay where they are.
void LayoutEditing::Pull(Vec2 pointer)
{
    const Vec2 size(std::max(boxAtGrip.w, 1.0f), std::max(boxAtGrip.h, 1.0f));
    Vec2 wanted = glm::max(size + (pointer - grip) * edges, Vec2(LeastSize, LeastSize)) / size;
    if (edges.x == 0) wanted.x = 1;
    if (edges.y == 0) wanted.y = 1;
    if (Input::ShiftIsHeld()) {
        const float more = std::abs(wanted.x - 1) >= std::abs(wanted.y - 1) ? wanted.x : wanted.y;
        wanted = {more, more};
    }
    Give(poseAtGrip);
    ScaleBy(wanted);
    const Rect now = BoxOf(*Selected());
    const auto shift = [](float edge, float before, float lengthBefore, float after, float length) {
        return edge < 0 ? before + lengthBefore - after - length : edge > 0 ? before - after : 0;
    };
    MoveBy({shift(edges.x, boxAtGrip.x, boxAtGrip.w, now.x, now.w),
            shift(edges.y, boxAtGrip.y, boxAtGrip.h, now.y, now.h)});
}

// Above the box, or below one that reaches the game's upper edge.
Vec2 LayoutEditing::TurnHandle() const
{
    const Rect box = OnPage(BoxOf(*Selected())), whole = OnPage(Rect{0, 0, 1, float(engine::Screen::Height())});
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
    const float turn = std::round((poseAtGrip.Turn() + angle(pointer) - angle(grip)) / step) * step;
    GiveAround({poseAtGrip.position, engine::TurnZ(turn), poseAtGrip.scale}, boxAtGrip.Center());
}

// Of all that lies there the smallest: a ground is never in the way of what stands on it, and one that fills the screen
// is chosen in the list alone. Of a piece and the pictures that fill it the whole piece, unless one of them was chosen.
bool LayoutEditing::PickAt(Vec2 pointer)
{
    constexpr float Alike = 1.05f, Filled = 0.8f;
    const float ground = float(engine::Screen::Width()) * float(engine::Screen::Height()) * Filled;
    float least = 0;
    int found = -1;
    for (int i = 0; i < int(elements.size()); ++i) {
        if (!IsSeen(elements[size_t(i)])) continue;
        const Rect box = BoxOf(elements[size_t(i)]);
        const float size = box.w * box.h;
        if (!box.Contains(pointer) || (i != selected && size >= ground)) continue;
        const bool isAlike = found >= 0 && size < least * Alike && size * Alike > least;
        if (found >= 0 && size >= least && !isAlike) continue;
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
    bool isHit = isTurning = false; // a handle
    if (Selected() && !IsLocked(*Selected()) && !OnlyMoves()) {
        const Rect box = BoxOf(*Selected());
        isHit = isTurning = glm::length(OnPage(pointer) - TurnHandle()) <= HandleReach;
        for (int across = -1; across <= 1; ++across)
            for (int up = -1; up <= 1; ++up) {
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
    if (!std::exchange(isRemembered, true)) Remember();
    if (isTurning) return TurnTo(pointer);
    if (edges != Vec2(0, 0)) return Pull(pointer);
    Give(poseAtGrip);
    MoveBy(pointer - grip);
    if (!CanSnap() || !snaps) return;
    LocalPose pose = LocalPose::Of(*Selected()->object);
    const auto step = float(snapStep);
    pose.position = Vec3(glm::round(Vec2(pose.position) / step) * step, pose.position.z);
    Give(pose);
}
