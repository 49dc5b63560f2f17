#include "engine/ui/widgets.h"

#include "engine/core/time.h"
#include "engine/gui/controls.h"
#include "engine/input/input.h"

#include <algorithm>

namespace ui {

namespace {

// How far the content may be moved, and how far it is.
struct Travel {
    Vec2 low, high, now; // anchored positions
};

Travel TravelOf(const Object& view, const Object& content)
{
    const Vec2 room = view.transform.LocalRect().Size(), size = content.transform.LocalRect().Size();
    const Vec2 spare = glm::max(size - room, Vec2(0, 0));
    return {{-spare.x, 0}, {0, spare.y}, content.transform.AnchoredPosition()};
}

} // namespace

// The content hangs from its upper left corner: scrolled down means moved up.
Vec2 ScrollView::Normalized() const
{
    if (!content) return {0, 1};
    const Travel t = TravelOf(Owner(), *content);
    return {t.low.x == 0 ? 0 : t.now.x / t.low.x, t.high.y == 0 ? 1 : 1 - t.now.y / t.high.y};
}

void ScrollView::SetNormalized(Vec2 position)
{
    if (!content) return;
    const Travel t = TravelOf(Owner(), *content);
    const Vec2 to(horizontal ? t.low.x * position.x : t.now.x, vertical ? t.high.y * (1 - position.y) : t.now.y);
    if (to == t.now) return;
    content->transform.SetAnchoredPosition(to);
    Changed.Raise(Normalized());
}

void ScrollView::BeginDrag(const PointerEvent& event)
{
    dragged = true;
    velocity = {0, 0};
    pointerStart = ScreenToLocal(Owner(), event.position);
    if (content) contentStart = last = content->transform.AnchoredPosition();
}

void ScrollView::Drag(const PointerEvent& event)
{
    if (!content) return;
    const Travel t = TravelOf(Owner(), *content);
    Vec2 to = contentStart + ScreenToLocal(Owner(), event.position) - pointerStart;
    const Vec2 inside = glm::clamp(to, t.low, t.high);
    to = edge == Edge::Clamped ? inside : inside + (to - inside) * 0.4f; // gives way beyond the end, less and less
    if (!horizontal) to.x = t.now.x;
    if (!vertical) to.y = t.now.y;
    content->transform.SetAnchoredPosition(to);
    Changed.Raise(Normalized());
}

void ScrollView::EndDrag(const PointerEvent&) { dragged = false; }

Vec2 WheelOver(const Object& view)
{
    const Vec2 mouse = engine::Input::MousePosition(), notches = engine::Input::Wheel();
    if (notches == Vec2(0, 0) || !RectContains(view, mouse) || gui::IsUnderWindow(mouse)) return {0, 0};
    const auto hits = HitsAt(mouse);
    const bool isInFront = !hits.empty() && (hits.front()->IsBelow(view) || view.IsBelow(*hits.front()));
    return isInFront ? notches : Vec2(0, 0);
}

void ScrollView::FollowWheel()
{
    const Vec2 notches = WheelOver(Owner());
    if (notches == Vec2(0, 0)) return;
    const Travel t = TravelOf(Owner(), *content);
    const float way = notches.y * wheelStep;
    const Vec2 to = glm::clamp(t.now + (vertical ? Vec2(0, -way) : Vec2(way, 0)), t.low, t.high);
    velocity = {0, 0};
    if (to == t.now) return;
    content->transform.SetAnchoredPosition(to);
    Changed.Raise(Normalized());
}

void ScrollView::LateUpdate()
{
    if (wheelStep > 0 && content) FollowWheel();
    const float dt = engine::Time::UnscaledDelta();
    if (!content || dt <= 0) return;
    const Vec2 now = content->transform.AnchoredPosition();
    if (dragged) {
        velocity = engine::Lerp(velocity, (now - last) / dt, 0.4f);
        last = now;
        return;
    }
    const Travel t = TravelOf(Owner(), *content);
    Vec2 to = now;
    if (inertia && glm::length(velocity) > 1) {
        to += velocity * dt;
        velocity *= std::pow(deceleration, dt);
    }
    const Vec2 inside = glm::clamp(to, t.low, t.high);
    if (inside != to) {
        to = edge == Edge::Clamped ? inside : engine::Lerp(to, inside, dt * 12);
        velocity = {0, 0};
        if (glm::length(to - inside) < 0.5f) to = inside;
    }
    if (to == now) return;
    content->transform.SetAnchoredPosition(to);
    Changed.Raise(Normalized());
}

} // namespace ui
