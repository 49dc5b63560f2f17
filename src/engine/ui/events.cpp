#include "engine/ui/events.h"

#include "engine/core/object.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"

#include <map>

namespace ui {

using engine::Input;
using engine::Touch;
using engine::TouchPhase;

namespace {

constexpr float DragPixels = 10;

struct Press {
    PointerEvent event;
    Ref<Object> dragTarget;
    bool isInside = true;
};
std::map<int, Press> presses; // by finger

// All components of the object hear it; one of them may destroy the object, which the others survive until the frame's
// end.
template <class Call>
void Tell(const Ref<Object>& object, Call call)
{
    if (!object) return;
    for (const auto& component : object->GetAll<Component>())
        if (auto* target = component ? dynamic_cast<PointerTarget*>(component.Get()) : nullptr;
            target && component->IsActiveAndEnabled())
            call(*target);
}

template <class Wants>
Ref<Object> NearestTarget(Object* from, Wants wants)
{
    for (Ref<Object> object = from; object; object = object->Parent()) {
        bool takes = false;
        Tell(object, [&](PointerTarget& target) { takes = takes || wants(target); });
        if (takes) return object;
    }
    return {};
}

Object* TopAt(Vec2 screen)
{
    const auto hits = HitsAt(screen);
    return hits.empty() ? nullptr : hits.front().Get();
}

void Begin(const Touch& touch)
{
    Object* top = TopAt(touch.position);
    if (!top) return;
    Press press;
    press.event.finger = touch.id;
    press.event.position = press.event.pressPosition = touch.position;
    press.event.pressed = NearestTarget(top, [](PointerTarget& t) { return t.TakesPress(); });
    press.dragTarget = NearestTarget(top, [](PointerTarget& t) { return t.TakesDrag(); });
    presses[touch.id] = press;
    Tell(press.event.pressed, [&](PointerTarget& t) { t.PointerEnter(press.event); });
    Tell(press.event.pressed, [&](PointerTarget& t) { t.PointerDown(press.event); });
}

void Release(Press& press)
{
    const Ref<Object> pressed = std::exchange(press.event.pressed, {});
    if (press.isInside) Tell(pressed, [&](PointerTarget& t) { t.PointerExit(press.event); });
    Tell(pressed, [&](PointerTarget& t) { t.PointerUp(press.event); });
}

void Move(Press& press, const Touch& touch)
{
    press.event.position = touch.position;
    press.event.delta = touch.delta;
    if (!press.event.dragging && press.dragTarget &&
        glm::length(touch.position - press.event.pressPosition) > DragPixels) {
        press.event.dragging = true;
        if (press.event.pressed != press.dragTarget)
            Release(press); // the list scrolls, the card below is not pressed any more
        Tell(press.dragTarget, [&](PointerTarget& t) { t.BeginDrag(press.event); });
    }
    if (press.event.dragging && touch.delta != Vec2(0, 0))
        Tell(press.dragTarget, [&](PointerTarget& t) { t.Drag(press.event); });
    if (!press.event.pressed) return;
    const bool inside = RectContains(*press.event.pressed, touch.position);
    if (inside == press.isInside) return;
    press.isInside = inside;
    Tell(press.event.pressed,
         [&](PointerTarget& t) { inside ? t.PointerEnter(press.event) : t.PointerExit(press.event); });
}

void End(int finger, const Touch* touch, bool mayClick)
{
    const auto found = presses.find(finger);
    if (found == presses.end()) return;
    Press press = found->second;
    presses.erase(found);
    const Ref<Object> pressed = press.event.pressed;
    // A click needs the finger to leave where it came down, on the same thing.
    bool click = mayClick && pressed && touch && !press.event.dragging;
    if (click) {
        Object* top = TopAt(touch->position);
        click = top && NearestTarget(top, [](PointerTarget& t) { return t.TakesPress(); }) == pressed;
    }
    Release(press);
    if (press.event.dragging) Tell(press.dragTarget, [&](PointerTarget& t) { t.EndDrag(press.event); });
    if (click) Tell(pressed, [&](PointerTarget& t) { t.PointerClick(press.event); });
}

} // namespace

engine::Ref<EventSystem> EventSystem::Current()
{
    if (auto found = engine::FindFirst<EventSystem>(true)) return found;
    const auto object = Object::Create("EventSystem");
    object->KeepAcrossLoads();
    return object->Add<EventSystem>();
}

void EventSystem::Update()
{
    const std::vector<Touch> touches(Input::Touches().begin(), Input::Touches().end());
    for (const Touch& touch : touches) {
        if (touch.phase == TouchPhase::Began) {
            Begin(touch);
            continue;
        }
        if (const auto press = presses.find(touch.id); press != presses.end()) Move(press->second, touch);
        if (touch.phase == TouchPhase::Ended) End(touch.id, &touch, true);
        if (touch.phase == TouchPhase::Cancelled) End(touch.id, &touch, false);
    }
}

void EventSystem::CancelPress(int finger) { End(finger, nullptr, false); }

bool EventSystem::Click(engine::Object& object)
{
    const auto target = NearestTarget(&object, [](PointerTarget& t) { return t.TakesPress(); });
    if (!target) return false;
    PointerEvent event;
    event.pressed = target;
    Tell(target, [&](PointerTarget& t) { t.PointerClick(event); });
    return true;
}

} // namespace ui
