/*
 * Writes an inventory of controls, pointer targets, graphics, prototype balls and sprites to a
 * text file. A scan is set off by a timer, which starts when the component is enabled and again
 * with each scene load, or by F8. Dump then has AllLists gather five lists, and writes their
 * counts, the entries high on the screen and finally every list in full. Record makes the text of
 * one entry and asks ScreenRect for its place.
 */
#include "author/measure/controls_list.h"

#include "author/measure/report_text.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "match/core/prototype_ball.h"

#include <algorithm>
#include <optional>
#include <set>

using engine::Component;
using engine::Rect;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;
using report::Flag;
using report::Format;

namespace {

// Screen heights count from the bottom, so a share of 0.62 and above is the top 38%: on a screen
// 1000 pixels high, centers from 620 upward.
constexpr float ScanDelay = 2.5f, TopShare = 0.62f;

std::string N(float v) { return engine::UpToDecimals(v, 3); }
std::string V2(Vec2 v) { return "(" + N(v.x) + ", " + N(v.y) + ")"; }
std::string V3(Vec3 v) { return "(" + N(v.x) + ", " + N(v.y) + ", " + N(v.z) + ")"; }

// Pixels from the lower left.
std::optional<Rect> ScreenRect(const Component& component)
{
    // Components with a rectangular pose need no camera. The others get a rectangle only with a
    // main camera, and only if they are a renderer or a ball.
    if (component.Pose().IsRect()) return ui::ScreenBox(component.Owner());
    const auto camera = engine::Camera::Main();
    const auto* renderer = dynamic_cast<const engine::Renderer*>(&component);
    const auto* ball = dynamic_cast<const PrototypeBall*>(&component);
    if (!camera || (!renderer && !ball)) return {};
    // A ball that is no renderer gets its box from its position and its diameter: a radius of 0.5
    // gives sides of 1.
    const engine::Bounds bounds =
        renderer ? renderer->Bounds() : engine::Bounds{component.Pose().Position(), Vec3(2 * ball->Radius)};
    const Vec3 low = camera->WorldToScreen(bounds.Min()), high = camera->WorldToScreen(bounds.Max());
    if (low.z <= 0 && high.z <= 0) return {};
    // Only two opposite corners are projected. Either can come out further left or lower, so the
    // minimum and the absolute difference keep width and height from turning negative.
    return Rect{std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

// Builds the block of one component. The part for every component comes first; the type tests
// after it do not exclude one another, so one component can get the lines of several.
std::string Record(const Component& c, const std::string& kind)
{
    const engine::Object& object = c.Owner();
    const engine::Transform& pose = c.Pose();
    std::string text = "---\nKind=" + kind + "\nName=" + object.Name() + "\nPath=" + report::FullPath(&object) + "\n";
    text += Format("ActiveSelf=%s ActiveInHierarchy=%s\nLayer=%d\nComponentEnabled=%s\n", Flag(object.IsActive()),
                   Flag(object.IsActiveInHierarchy()), object.Layer(), Flag(c.Enabled()));
    // The mode is a fixed word here; only path and sorting order are read from the canvas.
    if (const auto canvas = object.GetAbove<ui::Canvas>())
        text += "Canvas=" + report::FullPath(&canvas->Owner()) +
                "\nCanvasMode=Overlay Sort=" + std::to_string(canvas->SortingOrder()) + "\n";
    else
        text += "Canvas=<none>\n";
    if (pose.IsRect())
        text += "AnchoredPosition=" + V2(pose.AnchoredPosition()) + "\nSizeDelta=" + V2(pose.SizeDelta()) +
                "\nAnchors=" + V2(pose.AnchorMin()) + " " + V2(pose.AnchorMax()) + " Pivot=" + V2(pose.Pivot()) + "\n";
    text += "LocalPosition=" + V3(pose.LocalPosition()) + " LocalScale=" + V3(pose.LocalScale()) +
            "\nWorldPosition=" + V3(pose.Position()) + "\n";
    if (const auto at = ScreenRect(c))
        text += "ScreenRect=(x=" + N(at->x) + ", y=" + N(at->y) + ", w=" + N(at->w) + ", h=" + N(at->h) +
                ") Center=" + V2(at->Center()) + "\n";
    else
        text += "ScreenRect=<unresolved>\n";
    if (const auto* sprite = dynamic_cast<const engine::SpriteRenderer*>(&c))
        text += "Sprite=" + (sprite->sprite ? sprite->sprite->name : "<null>") +
                "\nSortingLayer=" + std::to_string(sprite->sortingLayer) +
                " SortingOrder=" + std::to_string(sprite->SortingOrder()) +
                "\nRendererEnabled=" + Flag(sprite->Enabled()) + "\n";
    if (const auto* graphic = dynamic_cast<const ui::Graphic*>(&c))
        text += std::string("Graphic.raycastTarget=") + Flag(graphic->isTarget) + "\n";
    if (const auto* image = dynamic_cast<const ui::Image*>(&c))
        text += "Image.sprite=" + (image->sprite ? image->sprite->name : "<null>") + "\n";
    if (const auto* words = dynamic_cast<const ui::Text*>(&c)) text += "Text=" + report::OneLine(words->Value()) + "\n";
    if (const auto* button = dynamic_cast<const ui::Button*>(&c))
        text += std::string("Selectable.interactable=") + Flag(button->interactable) + "\n";
    return text;
}

struct List {
    const char *count, *header, *kind;
    bool namesType;
    std::vector<Ref<Component>> members;

    // With namesType the entry reads SELECTABLE, a colon and the name of the actual type; without
    // it the kind stands alone, as in EVENT_TRIGGER.
    std::string KindOf(const Component& c) const { return namesType ? kind + (":" + report::TypeName(c)) : kind; }
};

// Collects the components that pass the test, ordered by the path of their object without regard
// to case. The path is made once for each and kept beside it while sorting, and the stable sort
// leaves components of one object in the order in which they were found.
template <class Wanted>
std::vector<Ref<Component>> Gather(Wanted wanted)
{
    std::vector<std::pair<std::string, Ref<Component>>> found;
    for (Component* c : report::AllComponents(true))
        if (wanted(*c)) found.emplace_back(engine::ToLower(report::FullPath(&c->Owner())), c);
    std::ranges::stable_sort(found, {}, &std::pair<std::string, Ref<Component>>::first);
    std::vector<Ref<Component>> members;
    for (const auto& [path, c] : found) members.push_back(c);
    return members;
}

template <class T>
bool Is(const Component& c)
{
    return dynamic_cast<const T*>(&c) != nullptr;
}

std::vector<List> AllLists()
{
    // Used by the first two lists, so that a button or input field that is also a pointer target
    // stands only under the selectables.
    const auto isControl = [](const Component& c) { return Is<ui::Button>(c) || Is<ui::InputField>(c); };
    // The order matters: in the top section of the report an object is described by the first list
    // in which it qualifies.
    return {{"Selectable", "ALL SELECTABLES", "SELECTABLE", true, Gather(isControl)},
            {"EventTrigger", "ALL EVENT TRIGGERS", "EVENT_TRIGGER", false,
             Gather([&](const Component& c) { return Is<ui::PointerTarget>(c) && !isControl(c); })},
            {"RaycastGraphic", "ALL RAYCAST GRAPHICS", "RAYCAST_GRAPHIC", true, Gather([](const Component& c) {
                 const auto* graphic = dynamic_cast<const ui::Graphic*>(&c);
                 return graphic && graphic->isTarget;
             })},
            {"Collider2D", "ALL COLLIDER2D", "COLLIDER2D", true, Gather(Is<PrototypeBall>)},
            {"SpriteRenderer", "ALL SPRITE RENDERERS", "SPRITE_RENDERER", false, Gather(Is<engine::SpriteRenderer>)}};
}

std::string Header(const char* title) { return Format("\n================ %s ================\n", title); }

} // namespace

void VRXAllUiControlsDiagnosticV1::OnEnable()
{
    // Each call sets the time anew, so a second scene that loads within the delay postpones the
    // scan instead of adding another. The direct call below covers the scene that is open already.
    const auto soon = [this] { nextAutoScan = engine::Time::Unscaled() + ScanDelay; };
    loaded = engine::Scenes::Loaded.Subscribe(this, [soon](const engine::Scene&) { soon(); });
    soon();
}

void VRXAllUiControlsDiagnosticV1::Update()
{
    if (nextAutoScan > 0 && engine::Time::Unscaled() >= nextAutoScan) {
        // Marks the timer as idle, so that one load gives one automatic scan; F8 works apart from
        // it and leaves it running.
        nextAutoScan = -1;
        Dump("AUTO");
    }
    if (engine::Input::WentDown(engine::Key::F8)) Dump("F8_MANUAL");
}

void VRXAllUiControlsDiagnosticV1::Dump(const char* reason) const
{
    // Gathered once, so that the counts and both sections below speak of the same components.
    const std::vector<List> lists = AllLists();
    const auto camera = engine::Camera::Main();
    std::string text = std::string("VRX ALL UI CONTROLS DIAGNOSTIC V1\nReason=") + reason +
                       "\nTime=" + engine::LocalTime("%Y-%m-%dT%H:%M:%S%z") +
                       "\nScene=" + engine::Scenes::Active().name + "\n";
    text += Format("Screen=%dx%d\nMainCamera=%s\n\nCOUNTS\n", engine::Screen::Width(), engine::Screen::Height(),
                   report::FullPath(camera ? &camera->Owner() : nullptr).c_str());
    for (const List& list : lists) text += Format("%s=%zu\n", list.count, list.members.size());

    text += Header("TOP HUD CANDIDATES") +
            "Anything with a screen rectangle whose center is in the top 38% of the screen.\n\n";
    // Ids of the objects already described in the top section.
    std::set<int32_t> written;
    for (const List& list : lists)
        for (const auto& c : list.members) {
            const auto at = ScreenRect(*c);
            // The id is inserted only after the place has been checked. A component that lies
            // lower or has no rectangle thus does not keep another one of the same object out.
            if (at && at->Center().y >= TopShare * float(engine::Screen::Height()) &&
                written.insert(c->Owner().InstanceId()).second)
                text += Record(*c, list.KindOf(*c));
        }
    // Nothing is held back here: an object can appear in several lists, and again after its entry
    // in the top section.
    for (const List& list : lists) {
        text += Header(list.header);
        for (const auto& c : list.members) text += Record(*c, list.KindOf(*c));
    }

    const std::string name = "VRX_DIAGNOSTICS/ALL_UI_CONTROLS_RUNTIME_" + engine::LocalTime("%Y%m%d_%H%M%S");
    std::string file = name + ".txt";
    // The name is exact to the second. If it is taken, the endings _2, _3 and so on are tried
    // until one is free.
    for (int i = 2; engine::Files::Exists(file); ++i) file = name + "_" + std::to_string(i) + ".txt"; // in one second
    if (engine::Files::Write(file, text))
        engine::LogInfo("VRX_ALL_UI_CONTROLS_DIAGNOSTIC_V1_DONE=" + engine::Files::FullPath(file));
    else
        engine::LogError("VRX_ALL_UI_CONTROLS_DIAGNOSTIC_V1_FAILED: the list could not be written.");
}
