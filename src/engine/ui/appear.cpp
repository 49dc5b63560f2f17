#include "engine/ui/appear.h"

#include "engine/core/easing.h"
#include "engine/core/frame.h"
#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <vector>

namespace ui {

namespace {

constexpr float CoverSeconds = 0.12f, PanelSeconds = 0.18f, LeaveSeconds = 0.1f;
constexpr float SizeBefore = 0.92f, SizeAfter = 0.96f, Overshoot = 0.03f / (1 - SizeBefore);

constexpr int FramesAfterClosing = 2;
// Goes with its window at once, while the cover's picture still fades.
class Covering final : public engine::Component {};
std::vector<Ref<Covering>> covers;
int64_t lastCovered = -1; // the frame
const engine::PerRun run(lastCovered);

// Building a window takes a while, and its motion is seen from the start all the same.
float Step() { return std::min(engine::Time::UnscaledDelta(), 1 / 30.0f); }

// On the panel, and there for as long as the window: by it the panel is known when the window goes.
class Arrival final : public engine::Component {
public:
    explicit Arrival(Ref<Graphic> cover) : cover(cover), darkness(cover ? cover->color.a : 0) {}
    void Awake() override
    {
        size = Pose().LocalScale().x;
        group = Owner().GetOrAdd<CanvasGroup>();
        Show();
    }
    void LateUpdate() override
    {
        age += Step();
        Show();
        if (age >= PanelSeconds) SetEnabled(false);
    }
    void Again()
    {
        age = 0;
        SetEnabled(true);
        Show();
    }

private:
    void Show()
    {
        if (cover) cover->color.a = darkness * engine::Clamp01(age / CoverSeconds);
        group->alpha = engine::EaseOutCubic(age / PanelSeconds);
        const float way = engine::EaseOutBack(age / PanelSeconds, Overshoot);
        Pose().SetLocalScale(size * (SizeBefore + (1 - SizeBefore) * way));
    }
    Ref<Graphic> cover;
    Ref<CanvasGroup> group;
    float darkness, age = 0, size = 1;
};

class Departure final : public engine::Component {
public:
    explicit Departure(Ref<Object> panel) : panel(panel), size(panel ? panel->transform.LocalScale().x : 1) {}
    void LateUpdate() override
    {
        age += Step();
        const float left = engine::Clamp01(1 - age / LeaveSeconds);
        Owner().Get<CanvasGroup>()->alpha = left;
        if (panel) panel->transform.SetLocalScale(size * engine::Lerp(SizeAfter, 1, left));
        if (left <= 0) engine::Destroy(Ref<Object>(&Owner()));
    }

private:
    Ref<Object> panel;
    float size, age = 0;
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

void Cover(Object& cover)
{
    if (!cover.Get<Covering>()) covers.push_back(cover.Add<Covering>());
}

bool IsScreenCovered()
{
    std::erase_if(covers, [](const Ref<Covering>& cover) { return !cover; });
    const int64_t now = engine::Time::Frame();
    if (std::ranges::any_of(covers, [](const Ref<Covering>& cover) {
            return cover->Owner().IsActiveInHierarchy() && cover->Owner().GetAbove<Canvas>()->Enabled();
        }))
        lastCovered = now;
    return lastCovered >= 0 && now <= lastCovered + FramesAfterClosing;
}

void Appear(Object& cover, Object& panel, bool takesAll)
{
    if (takesAll) Cover(cover);
    if (const auto before = panel.Get<Arrival>())
        before->Again();
    else
        panel.Add<Arrival>(cover.Get<Graphic>());
}

void Appear(Object& panel) { panel.Add<Arrival>(Ref<Graphic>{}); }

void Vanish(Ref<Object> screen)
{
    if (!screen || !screen->IsActiveInHierarchy()) return engine::Destroy(screen);
    engine::FrameEvents::Destroying.Raise(*screen); // its pieces leave it first
    const auto picture = EmptyPicture(*screen);
    for (const auto& child : screen->Children()) child->SetParent(picture, Object::Keep::LocalPose);
    engine::Destroy(screen);
    const auto panels = picture->GetBelow<Arrival>(true); // first the window's own, then those of windows in it
    const Ref<Object> panel = panels.empty() ? Ref<Object>{} : &panels.front()->Owner();
    for (const auto& component : picture->GetBelow<Component>(true))
        if (component && !IsPartOfThePicture(*component)) engine::Destroy(component);
    const auto group = picture->Add<CanvasGroup>();
    group->interactable = group->blocksTouches = false;
    picture->Add<Departure>(panel);
}

} // namespace ui
