#include "avatars/avatar_editor.h"

#include "avatars/avatar_shop.h"
#include "avatars/free_avatars.h"
#include "engine/graphics/shapes.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/follow.h"
#include "kit/looks.h"
#include "kit/surface.h"
#include "languages/reading_order.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;
using layer_edit::BarLength;
using layer_edit::Slider;
using Page = VRXAvatarPlusProfilePage;

namespace {

constexpr const char* Labels[] = {"Size", "Width", "Height", "Angle", "FlipX", "Depth"};
constexpr Color Gold = Color::Hex(0xecbe05);
constexpr float LabelWidth = 118;
constexpr float Knobs = 350 / BarLength; // pixels of the sheet for each step of a slider

class EditCanvas final : public engine::Component, public ui::PointerTarget {
public:
    explicit EditCanvas(Page& page) : page(page) {}
    bool TakesDrag() const override { return true; }
    void PointerDown(const ui::PointerEvent& event) override { page.Grab(event.position); }
    void Drag(const ui::PointerEvent& event) override { page.Drag(event.position); }

private:
    Page& page;
};

} // namespace

Ref<Page> Page::Attach(Ref<Object> content) { return content->Add<Page>(); }

void Page::Awake()
{
    const Ref<Object> content(&Owner());
    const kit::Sheet on{kit::SheetPixel(*content), 492, 22};
    content->Add<ReadingOrder>();
    const auto key = [&](const char* name, const char* caption, float x, std::function<void()> press) {
        return ui::Build(content, {name, kit::Button(caption, std::move(press), kit::Style::Plain, 38 * on.pixel),
                                   on(x, 183, 446, 84)});
    };
    selectKey = key("SELECT AVATAR", "Select avatar", 516, [this] {
        if (!selectPanel) selectPanel = FreeAvatarPanel::Open(&Owner(), [this] { SaveSelectedBase(); });
    });
    editKey = key("EDIT AVATAR", "Edit avatar", 977, [this] {
        if (selectPanel) engine::Destroy(selectPanel);
    });
    key("SHOP AVATAR", "Shop avatar", 1438, [this] { shop = VRXAvatarPlusShop::Open(); });
    kit::SetChosen(*editKey, true);

    editPanel = ui::Build(content, {"EDITING PANEL", ui::Empty{}, on(516, 283, 1368, 751)});
    const auto panel = editPanel;
    kit::Wear(*panel, FreeAvatarPanel::Ground)->isTarget = false;
    const kit::Sheet at{on.pixel, 516, 283};
    BuildStage(panel, at(536, 303, 540, 711));
    ui::Build(panel, {"EDIT TITLE", kit::Words("Edit your photo avatar", 42, engine::Anchor::MiddleLeft),
                      at(1104, 305, 740, 64)});
    BuildSliders(panel, at);

    const auto preview = ui::Build(panel, {"PREVIEW", ui::Box{Color::Hex(0x2a5bb0)}, at(1670, 399, 188, 188)});
    preview->Add<ui::RectMask>();
    previewView =
        ui::Build(preview, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
    previewView->Pose().SetLocalScale(188 * on.pixel / VRXAvatarPlusView::WindowSize);
    kit::AddRim(panel, at(1666, 395, 196, 196), 18, 5);
    ui::Build(panel, {"SAVE AVATAR",
                      kit::Button(
                          "Save", [this] { Save(); }, kit::Style::Go, 46 * on.pixel),
                      at(1662, 898, 204, 112)});
    ReloadFromSaved();
}

// What others see stands in its middle; above it there is room for crowns.
void Page::BuildStage(Ref<Object> panel, const ui::TopLeft& place)
{
    const auto shade = [](Vec2) { return Color(0.72f, 0.72f, 0.72f); };
    kit::AddSurface(panel, "STAGE", place,
                    {.picture = engine::Assets::Texture("AvatarPlus/Page/Stage"), .radius = 18, .light = shade});
    const auto canvas = ui::Build(panel, {"EDIT CANVAS", ui::Box{engine::Clear, ui::Touchable}, place});
    canvas->Add<ui::RectMask>();
    canvas->Add<EditCanvas>(*this);
    constexpr float PixelsPerUnit = 1.24f;
    const auto middle = ui::Build(canvas, {"WHAT OTHERS SEE", ui::Empty{}, ui::Centre{0, 0, 10, 10}});
    middle->transform.SetLocalScale(PixelsPerUnit * kit::SheetPixel(*canvas));
    editView =
        ui::Build(middle, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
    frame = ui::Build(middle, {"SELECTED LAYER", ui::Box{Gold}, ui::Centre{0, 0, 10, 10}});
    frame->Get<ui::Image>()->sprite = engine::RoundedBox(4);
    frame->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    frame->Get<ui::Image>()->fillsCenter = false;
    kit::AddRim(panel, place, 18, 4);
}

void Page::BuildSliders(Ref<Object> panel, const kit::Sheet& at)
{
    const kit::Look bar{.radius = 8,
                        .colors = {{0, Color::Hex(0x050b1a)}, {1, Color::Hex(0x0e1d40)}},
                        .rim = Color::Hex(0x4c84ce),
                        .rimWidth = 2};
    std::vector<Ref<ui::Text>> labels;
    for (int i = 0; i < layer_edit::SliderCount; ++i) {
        const float y = 429 + 107 * float(i);
        const auto row = ui::Build(panel, {"ROW", ui::Empty{}, at(1104, y - 52, 536, 104)});
        row->Add<ReadingOrder>();
        const kit::Sheet inRow{at.pixel, 1104, y - 52};
        const auto label = ui::Build(
            row, {"LABEL", kit::Words(Labels[i], 36, engine::Anchor::MiddleLeft), inRow(1104, y - 30, LabelWidth, 60)});
        labels.push_back(label->Get<ui::Text>());
        const auto hit = ui::Build(row, {std::string("SLIDER ") + Labels[i], ui::Box{engine::Clear, ui::Touchable},
                                         inRow(1220, y - 52, 414, 104)});
        hit->Add<kit::Following>([this, i, step = Knobs * at.pixel, &place = hit->transform](Vec2 finger) {
            Slide(Slider(i), (finger.x - place.LocalRect().Center().x) / step + BarLength / 2);
        });
        const auto line = ui::Build(hit, {"BAR", ui::Empty{}, ui::Centre{0, 0, 366 * at.pixel, 16 * at.pixel}});
        kit::Wear(*line, bar)->isTarget = false;
        knobs[size_t(i)] = ui::Build(
            hit, {"TRIANGLE", ui::Picture{"AvatarPlus/Page/Knob"}, ui::Centre{0, 0, 64 * at.pixel, 64 * at.pixel}});
    }
    // None in smaller letters than its neighbours.
    float widest = LabelWidth * at.pixel;
    for (const auto& label : labels) widest = std::max(widest, label->PreferredWidth());
    for (const auto& label : labels)
        label->bestFitMax = std::max(int(float(label->fontSize) * LabelWidth * at.pixel / widest), label->bestFitMin);
}

void Page::PlaceKnob(Slider slider, float along)
{
    const auto& knob = knobs[size_t(slider)];
    knob->transform.SetAnchoredPosition({(along - BarLength / 2) * Knobs * kit::SheetPixel(*knob), 0});
}

// The saved layers as they stand in the editor, as long as both know of them.
void Page::ReloadFromSaved()
{
    seenData = VRXAvatarPlusData::Revision();
    const AvatarLayers saved = VRXAvatarPlusData::Shown();
    if (working.empty()) working = saved;
    const auto isIn = [](const AvatarLayers& all, const VRXAvatarPlusLayer& one) {
        return std::any_of(all.begin(), all.end(), [&](const auto& layer) { return layer.n == one.n; });
    };
    std::erase_if(working, [&](const auto& layer) { return !isIn(saved, layer); });
    for (const auto& layer : saved)
        if (!isIn(working, layer)) selected = VRXAvatarPlusData::PutOn(working, layer); // a new one waits to be placed
    selected = std::min(selected, working.size() - 1);
    SelectSeen();
    ShowLayers();
}

// A face below a head stays as it was placed.
void Page::SelectSeen()
{
    while (!VRXAvatarPlusData::IsSeen(working, selected)) ++selected;
}

void Page::ShowLayers()
{
    for (const auto& view : {editView, previewView}) view->Show(working, VRXAvatarPlusData::LocalPhoto);
    for (int i = 0; i < layer_edit::SliderCount; ++i)
        PlaceKnob(Slider(i), layer_edit::KnobOf(Slider(i), working, selected));

    const VRXAvatarPlusLayer& layer = working[selected];
    const Vec2 size = editView->SizeOf(selected);
    constexpr Vec2 Center = VRXAvatarPlusView::WindowCenter;
    frame->transform.SetAnchoredPosition({layer.X() - Center.x, Center.y - layer.Y()});
    frame->transform.SetLocalRotation(engine::TurnZ(-layer.a));
    frame->transform.SetSizeDelta({size.x * layer.sX, size.y * layer.sY});
}

void Page::Update()
{
    if (seenData != VRXAvatarPlusData::Revision()) ReloadFromSaved();
    editPanel->SetActive(!selectPanel && !(shop && shop->CoversAll()));
    if (isSelecting == bool(selectPanel)) return;
    isSelecting = !isSelecting;
    kit::SetChosen(*selectKey, isSelecting);
    kit::SetChosen(*editKey, !isSelecting);
}

void Page::Grab(Vec2 screen)
{
    SelectSeen();
    if (const int hit = editView->LayerAt(screen); hit >= 0) selected = size_t(hit);
    dragOffset = Vec2(working[selected].X(), working[selected].Y()) - editView->ToCanvas(screen);
    ShowLayers();
}

void Page::Drag(Vec2 screen)
{
    layer_edit::MoveTo(working[selected], editView->ToCanvas(screen) + dragOffset, editView->SizeOf(selected));
    ShowLayers();
}

void Page::Slide(Slider slider, float x)
{
    if (slider != layer_edit::Depth) SelectSeen(); // the finger may still move it through the others
    selected = layer_edit::Slide(slider, x, working, selected);
    ShowLayers();
    VRXAvatarPlusLayer& layer = working[selected];
    layer_edit::MoveTo(layer, {layer.X(), layer.Y()}, editView->SizeOf(selected));
    ShowLayers();
    if (slider != layer_edit::FlipX) // stays under the finger
        PlaceKnob(slider, std::clamp(x, 0.0f, BarLength));
}

void Page::Save() { VRXAvatarPlusData::SaveLocal(working); }

// The new picture shows at once, so what was done to the layers is kept with it.
void Page::SaveSelectedBase()
{
    if (std::none_of(working.begin(), working.end(), [](const auto& layer) { return layer.IsBase(); }))
        working.insert(working.begin(), VRXAvatarPlusData::DefaultLayers().front());
    Save();
    VRXAvatarPlusData::ShowOwnFace();
}
