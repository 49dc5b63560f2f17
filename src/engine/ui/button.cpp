#include "engine/ui/widgets.h"

#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/ui/painter.h"

namespace ui {

namespace {

constexpr float SunkSize = 0.96f, SinkSeconds = 0.06f;
std::vector<Ref<Button>> sunk; // those that are not at their full size

} // namespace

float Button::ShownSize(const Object& object)
{
    for (const Ref<Button>& button : sunk)
        if (button && &button->Owner() == &object) return engine::Lerp(1, SunkSize, button->depth);
    return 1;
}

void Button::Sink(bool held)
{
    const engine::Rect place = ScreenBox(Owner());
    if (place.w * place.h > 0.6f * float(engine::Screen::Width() * engine::Screen::Height())) return; // a whole page
    const float before = depth, step = engine::Time::UnscaledDelta() / SinkSeconds;
    depth = engine::Clamp01(depth + (held ? step : -step));
    if (before == 0 && depth > 0) sunk.push_back(this);
    if (depth == 0 && before > 0) std::erase_if(sunk, [this](const Ref<Button>& b) { return !b || b.Get() == this; });
}

void Button::OnEnable()
{
    if (!graphic) graphic = Owner().Get<Graphic>();
    pressed = inside = false;
    depth = 0;
    std::erase_if(sunk, [this](const Ref<Button>& b) { return !b || b.Get() == this; });
}

bool Button::IsInteractable() const
{
    if (!interactable || !IsActiveAndEnabled()) return false;
    for (Ref<Object> object = &Owner(); object; object = object->Parent())
        if (const auto group = object->Get<CanvasGroup>(); group && group->Enabled()) {
            if (!group->interactable) return false;
            if (group->ignoresParents) break;
        }
    return true;
}

int Button::OnClick(std::function<void()> call)
{
    listeners.push_back({nextId, std::make_shared<std::function<void()>>(std::move(call))});
    return nextId++;
}

void Button::Remove(int listener)
{
    std::erase_if(listeners, [=](const Listener& l) { return l.id == listener; });
}

void Button::Click()
{
    if (!IsInteractable()) return;
    const auto now = listeners; // a listener may take over the button, or destroy it
    for (const Listener& listener : now) (*listener.call)();
}

void Button::PointerDown(const PointerEvent&) { pressed = true; }
void Button::PointerUp(const PointerEvent&) { pressed = false; }
void Button::PointerEnter(const PointerEvent&) { inside = true; }
void Button::PointerExit(const PointerEvent&) { inside = false; }
void Button::PointerClick(const PointerEvent&) { Click(); }

void Button::LateUpdate()
{
    const bool usable = IsInteractable(), held = pressed && inside && usable;
    if (held || depth > 0) Sink(held);
    if (!graphic) return;
    if (transition == Transition::Tint) {
        const Color wanted = (!usable ? tints.disabled
                              : held  ? tints.pressed
                                      : tints.normal) *
                             Color(tints.multiplier, tints.multiplier, tints.multiplier);
        shownTint =
            tints.fade <= 0 ? wanted : engine::Lerp(shownTint, wanted, engine::Time::UnscaledDelta() / tints.fade * 3);
        graphic->stateTint = shownTint;
    } else if (transition == Transition::Swap) {
        auto* image = dynamic_cast<Image*>(graphic.Get());
        if (!image) return;
        if (!normalSprite) normalSprite = image->sprite;
        image->sprite = !usable && disabledSprite ? disabledSprite
                        : held && pressedSprite   ? pressedSprite
                                                  : normalSprite;
    }
}

} // namespace ui
