#include "engine/ui/widgets.h"

#include "engine/core/time.h"

namespace ui {

void Button::OnEnable()
{
    if (!graphic) graphic = Owner().Get<Graphic>();
    pressed = inside = false;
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

void Button::RemoveAll() { listeners.clear(); }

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
    if (!graphic) return;
    const bool usable = IsInteractable(), held = pressed && inside && usable;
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
