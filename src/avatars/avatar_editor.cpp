#include "avatars/avatar_editor.h"

#include "avatars/avatar_shop.h"
#include "avatars/free_avatars.h"
#include "engine/graphics/shapes.h"
#include "kit/button.h"
#include "kit/follow.h"
#include "kit/window.h"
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

const std::string Art = "vantrelglobal/Texture2D/";
constexpr const char* Labels[] = {"Size", "Width", "Height", "Angle", "FlipX", "Depth"};
constexpr Color Gold = Color::Hex(0xecbe05);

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
    const auto key = [&](const char* name, const char* caption, float x, std::function<void()> press) {
        kit::AddKey(content, name, caption, {x, 270, 220, 48}, 20, std::move(press));
    };
    key("SELECT AVATAR", "Select avatar", -420, [this] {
        if (!selectPanel) selectPanel = FreeAvatarPanel::Open(&Owner(), [this] { SaveSelectedBase(); });
    });
    key("EDIT AVATAR", "Edit avatar", -180, [this] {
        if (selectPanel) engine::Destroy(selectPanel);
    });
    key("SHOP AVATAR", "Shop avatar", 60, [] { VRXAvatarPlusShop::Open(); });

    const auto panel =
        ui::Build(content, {"EDITING PANEL", ui::Picture{Art + "Editing Panel"}, ui::Centre{0, -36, 1106, 536}});
    panel->transform.SetLocalScale(0.969f);
    const auto canvas = ui::Build(panel, {"EDIT CANVAS", ui::Box{engine::Clear, true}, ui::Centre{-312, -1, 423, 493}});
    canvas->Add<ui::RectMask>();
    canvas->Add<EditCanvas>(*this);
    const ui::Centre middle{-11.5f, -41.5f, 10, 10}; // of what others see
    editView = ui::Build(canvas, {"AVATAR PLUS LAYERS", ui::Empty{}, middle})->Add<VRXAvatarPlusView>();
    frame = ui::Build(canvas, {"SELECTED LAYER", ui::Box{Gold}, middle});
    frame->Get<ui::Image>()->sprite = engine::RoundedBox(3);
    frame->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    frame->Get<ui::Image>()->fillsCenter = false;

    ui::Build(panel,
              {"EDIT TITLE",
               ui::Label{"Edit your photo avatar", 28, ui::Bold, engine::White, engine::Anchor::MiddleLeft, {}, 16},
               ui::Centre{215, 205, 590, 40}});
    BuildSliders(panel);

    kit::Board(panel, "PREVIEW RIM", {441, 66, 174, 174}, Color::Hex(0x6a6b6e));
    const auto preview = ui::Build(panel, {"PREVIEW", ui::Box{Color::Hex(0x16305c)}, ui::Centre{441, 66, 166, 166}});
    preview->Add<ui::RectMask>();
    previewView =
        ui::Build(preview, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
    previewView->Pose().SetLocalScale(166 / VRXAvatarPlusView::WindowSize);
    ui::Build(panel, {"SAVE AVATAR",
                      kit::Button(
                          "Save", [this] { Save(); }, kit::Style::Go),
                      ui::Centre{441, -70, 174, 58}});
    ReloadFromSaved();
}

void Page::BuildSliders(Ref<Object> panel)
{
    constexpr float First = 130, Step = 62, Left = -80, LabelWidth = 88, BarWidth = BarLength + 36, Gap = 7;
    constexpr float Width = LabelWidth + Gap + BarWidth;
    for (int i = 0; i < layer_edit::SliderCount; ++i) {
        const auto row =
            ui::Build(panel, {"ROW", ui::Empty{}, ui::Centre{Left + Width / 2, First - Step * float(i), Width, 56}});
        row->Add<ReadingOrder>();
        ui::Build(row, {"LABEL", ui::Label{Labels[i], 24, ui::Bold, engine::White, engine::Anchor::MiddleLeft, {}, 12},
                        ui::Centre{(LabelWidth - Width) / 2, 0, LabelWidth, 40}});
        const auto hit = ui::Build(row, {std::string("SLIDER ") + Labels[i], ui::Box{engine::Clear, true},
                                         ui::Centre{(Width - BarWidth) / 2, 0, BarWidth, 56}});
        hit->Add<kit::Following>([this, i](engine::Vec2 finger) { Slide(Slider(i), finger.x + BarLength / 2); });
        ui::Build(hit, {"BAR", ui::Picture{Art + "Resizing and Rotating Bar"}, ui::Centre{0, 0, BarLength + 14, 8}});
        knobs[size_t(i)] = ui::Build(hit, {"TRIANGLE", ui::Picture{Art + "Triangle"}, ui::Centre{0, 0, 30, 30}});
    }
}

// The saved layers as they stand in the editor, as long as both know of them.
void Page::ReloadFromSaved()
{
    seenData = VRXAvatarPlusData::Revision();
    const bool wasOpen = !working.empty();
    const AvatarLayers saved = VRXAvatarPlusData::Shown();
    const auto isIn = [](const AvatarLayers& all, const VRXAvatarPlusLayer& one) {
        return std::any_of(all.begin(), all.end(), [&](const auto& layer) { return layer.n == one.n; });
    };
    std::erase_if(working, [&](const auto& layer) { return !isIn(saved, layer); });
    for (const auto& layer : saved)
        if (!isIn(working, layer)) {
            working.push_back(layer);
            if (wasOpen) selected = working.size() - 1; // a new one waits to be placed
        }
    selected = std::min(selected, working.size() - 1);
    ShowLayers();
}

void Page::ShowLayers()
{
    for (const auto& view : {editView, previewView}) view->Show(working, VRXAvatarPlusData::LocalPhoto);
    for (int i = 0; i < layer_edit::SliderCount; ++i)
        knobs[size_t(i)]->transform.SetAnchoredPosition(
            {layer_edit::KnobOf(Slider(i), working, selected) - BarLength / 2, 0});

    const VRXAvatarPlusLayer& layer = working[selected];
    const Vec2 size = editView->SizeOf(selected), middle = editView->Pose().AnchoredPosition();
    constexpr Vec2 Center = VRXAvatarPlusView::WindowCenter;
    frame->transform.SetAnchoredPosition(middle + Vec2(layer.X() - Center.x, Center.y - layer.Y()));
    frame->transform.SetLocalRotation(engine::TurnZ(-layer.a));
    frame->transform.SetSizeDelta({size.x * layer.sX, size.y * layer.sY});
}

void Page::Update()
{
    if (seenData != VRXAvatarPlusData::Revision()) ReloadFromSaved();
}

void Page::Grab(Vec2 screen)
{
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
    selected = layer_edit::Slide(slider, x, working, selected);
    ShowLayers();
    VRXAvatarPlusLayer& layer = working[selected];
    layer_edit::MoveTo(layer, {layer.X(), layer.Y()}, editView->SizeOf(selected));
    ShowLayers();
    if (slider != layer_edit::FlipX) // stays under the finger
        knobs[size_t(slider)]->transform.SetAnchoredPosition({std::clamp(x, 0.0f, BarLength) - BarLength / 2, 0});
}

void Page::Save() { VRXAvatarPlusData::SaveLocal(working); }

// The new picture shows at once, so what was done to the layers is kept with it.
void Page::SaveSelectedBase()
{
    if (std::none_of(working.begin(), working.end(), [](const auto& layer) { return layer.IsBase(); }))
        working.insert(working.begin(), VRXAvatarPlusData::DefaultLayers().front());
    Save();
}
