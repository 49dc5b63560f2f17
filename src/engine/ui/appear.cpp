#include "engine/ui/appear.h"

#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/ui/widgets.h"

#include <algorithm>

namespace ui {

namespace {

constexpr float CoverSeconds = 0.12f, PanelSeconds = 0.18f, LeaveSeconds = 0.1f;
constexpr float SizeBefore = 0.92f, SizeAfter = 0.96f, Overshoot = 0.03f / (1 - SizeBefore);

// Building a window takes a while, and its motion is seen from the start all the same.
float Step() { return std::min(engine::Time::UnscaledDelta(), 1 / 30.0f); }

class Arrival final : public engine::Component {
public:
    void Awake() override
    {
        cover = Owner().Child(0)->Get<Graphic>();
        panel = Owner().Child(1);
        darkness = cover->color.a;
        size = panel->transform.LocalScale().x;
        group = panel->GetOrAdd<CanvasGroup>();
        Show();
    }
    void LateUpdate() override
    {
        age += Step();
        Show();
        if (age >= PanelSeconds) engine::Destroy(Ref<Component>(this));
    }

private:
    void Show()
    {
        cover->color.a = darkness * engine::Clamp01(age / CoverSeconds);
        group->alpha = engine::EaseOutCubic(age / PanelSeconds);
        const float way = engine::EaseOutBack(age / PanelSeconds, Overshoot);
        panel->transform.SetLocalScale(size * (SizeBefore + (1 - SizeBefore) * way));
    }
    Ref<Graphic> cover;
    Ref<Object> panel;
    Ref<CanvasGroup> group;
    float age = 0, darkness = 1, size = 1;
};

class Departure final : public engine::Component {
public:
    void LateUpdate() override
    {
        age += Step();
        const float left = engine::Clamp01(1 - age / LeaveSeconds);
        Owner().Get<CanvasGroup>()->alpha = left;
        if (Owner().ChildCount() > 1)
            Owner().Child(1)->transform.SetLocalScale(size * engine::Lerp(SizeAfter, 1, left));
        if (left <= 0) engine::Destroy(Ref<Object>(&Owner()));
    }
    float size = 1;

private:
    float age = 0;
};

bool IsPartOfThePicture(const Component& c)
{
    return dynamic_cast<const Graphic*>(&c) || dynamic_cast<const CanvasGroup*>(&c) ||
           dynamic_cast<const Shadow*>(&c) || dynamic_cast<const RectMask*>(&c) || dynamic_cast<const ShapeMask*>(&c) ||
           dynamic_cast<const Canvas*>(&c);
}

Ref<Object> EmptyPicture(const Object& screen)
{
    if (const auto canvas = screen.Get<Canvas>()) return &canvas->Another("LEAVING")->Owner();
    const auto picture = Object::CreateRect("LEAVING", screen.Parent());
    const engine::Transform& from = screen.transform;
    picture->transform.SetAnchors(from.AnchorMin(), from.AnchorMax());
    picture->transform.SetPivot(from.Pivot());
    picture->transform.SetSizeDelta(from.SizeDelta());
    picture->transform.SetAnchoredPosition(from.AnchoredPosition());
    picture->SetSiblingIndex(screen.SiblingIndex() + 1);
    return picture;
}

} // namespace

void Appear(Object& screen) { screen.Add<Arrival>(); }

void Vanish(Ref<Object> screen)
{
    if (!screen || !screen->IsActiveInHierarchy()) return engine::Destroy(screen);
    const auto picture = EmptyPicture(*screen);
    for (const auto& child : screen->Children()) child->SetParent(picture, Object::Keep::LocalPose);
    engine::Destroy(screen);
    for (const auto& component : picture->GetBelow<Component>(true))
        if (component && !IsPartOfThePicture(*component)) engine::Destroy(component);
    const auto group = picture->Add<CanvasGroup>();
    group->interactable = group->blocksTouches = false;
    const auto departure = picture->Add<Departure>();
    if (picture->ChildCount() > 1) departure->size = picture->Child(1)->transform.LocalScale().x;
}

} // namespace ui
