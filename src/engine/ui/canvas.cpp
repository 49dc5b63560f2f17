#include "engine/ui/canvas.h"

#include "engine/core/scenes.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"

#include <algorithm>

namespace ui {

using engine::Screen;

namespace {

int64_t stackCounter = 0;

} // namespace

void Canvas::SetScaling(Scaling how, Vec2 size)
{
    scaling = how;
    reference = size;
    LayOut();
}

void Canvas::SetSortingOrder(int value)
{
    value = std::clamp(value, -32768, 32767);
    if (order == value) return;
    order = value;
    stacked = ++stackCounter;
}

float Canvas::ScaleFactor() const
{
    const float w = float(Screen::Width()) / reference.x, h = float(Screen::Height()) / reference.y;
    switch (scaling) {
    case Scaling::MatchHeight:
        return h;
    case Scaling::MatchHalf:
        return std::sqrt(w * h);
    case Scaling::Expand:
        return std::min(w, h);
    default:
        return 1;
    }
}

Vec2 Canvas::Size() const { return Vec2(float(Screen::Width()), float(Screen::Height())) / ScaleFactor(); }

void Canvas::LayOut()
{
    engine::Transform& pose = Pose();
    pose.MakeRect();
    pose.SetPivot({0.5f, 0.5f});
    pose.SetSizeDelta(Size());
    pose.SetAnchoredPosition({float(Screen::Width()) / 2, float(Screen::Height()) / 2});
    pose.SetLocalScale(ScaleFactor());
}

void Canvas::OnEnable()
{
    stacked = ++stackCounter;
    LayOut();
}

std::vector<Ref<Canvas>> Canvas::Overlays()
{
    auto all = engine::FindAll<Canvas>();
    std::erase_if(all, [](const Ref<Canvas>& c) { return !c->Enabled(); });
    std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) {
        return a->order != b->order ? a->order < b->order : a->stacked < b->stacked;
    });
    return all;
}

void Canvas::LayOutAll()
{
    for (const auto& canvas : engine::FindAll<Canvas>()) canvas->LayOut();
}

void Canvas::DrawAll()
{
    const auto surface = engine::Surface();
    if (!surface) return;
    engine::Gpu::UseTarget(*surface);
    engine::Batch& batch = engine::Batch::Shared();
    engine::Mat4 pixels(1);
    pixels[0][0] = 2 / float(Screen::Width());
    pixels[1][1] = 2 / float(Screen::Height());
    pixels[3] = {-1, -1, 0, 1};
    batch.Begin(pixels);
    for (const auto& canvas : Overlays()) Painter(batch).PaintTree(canvas->Owner());
    batch.End();
}

Ref<Canvas> CreateCanvas(std::string name, Canvas::Scaling scaling, Vec2 reference, int order, bool kept)
{
    const auto object = Object::CreateRect(std::move(name));
    if (kept) object->KeepAcrossLoads();
    const auto canvas = object->Add<Canvas>();
    canvas->SetScaling(scaling, reference);
    canvas->SetSortingOrder(order);
    return canvas;
}

Vec2 ScreenToLocal(const Object& rect, Vec2 screen) { return Vec2(rect.transform.PointToLocal(Vec3(screen, 0))); }

bool RectContains(const Object& rect, Vec2 screen)
{
    return rect.transform.LocalRect().Contains(ScreenToLocal(rect, screen));
}

namespace {

// What is drawn last is hit first, so children and later siblings come before.
void CollectHits(const Object& object, Vec2 screen, std::vector<Ref<Object>>& hits)
{
    if (!object.IsActiveInHierarchy() || !object.transform.IsRect()) return;
    if (const auto group = object.Get<CanvasGroup>(); group && group->Enabled() && !group->blocksTouches) return;
    const bool clips = (object.Get<RectMask>() && object.Get<RectMask>()->Enabled()) || object.Get<ShapeMask>();
    const bool inside = RectContains(object, screen);
    if (!clips || inside)
        for (int i = object.ChildCount() - 1; i >= 0; --i) CollectHits(*object.Child(i), screen, hits);
    if (!inside) return;
    for (const auto& graphic : object.GetAll<Graphic>())
        if (graphic->Enabled() && graphic->isTarget && graphic->Hits(ScreenToLocal(object, screen))) {
            hits.push_back(const_cast<Object*>(&object));
            return;
        }
}

} // namespace

std::vector<Ref<Object>> HitsAt(Vec2 screen)
{
    std::vector<Ref<Object>> hits;
    const auto canvases = Canvas::Overlays();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
        if ((*canvas)->takesTouches) CollectHits((*canvas)->Owner(), screen, hits);
    return hits;
}

bool IsOverUi(int finger)
{
    const engine::Touch* touch = engine::Input::FindTouch(finger);
    return touch && !HitsAt(touch->position).empty();
}

} // namespace ui
