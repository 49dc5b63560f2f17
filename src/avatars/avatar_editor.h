#pragma once

#include "avatars/layer_sliders.h"
#include "avatars/layer_stack.h"
#include "engine/ui/build.h"
#include "kit/sheet.h"

#include <array>

class VRXAvatarPlusShop;

// The profile's Avatar tab: the player drags, sizes and turns what the avatar wears. Nothing is kept until it is saved,
// and what isn't saved outlives a look into the shop.
class VRXAvatarPlusProfilePage final : public engine::Component {
public:
    static engine::Ref<VRXAvatarPlusProfilePage>
    Attach(engine::Ref<engine::Object> content); // as large as the profile's window

    void Awake() override;
    void Update() override;

    void Grab(engine::Vec2 screen); // the topmost layer there
    void Drag(engine::Vec2 screen);
    void Slide(layer_edit::Slider slider, float x);

private:
    void BuildStage(engine::Ref<engine::Object> panel, const ui::TopLeft& place);
    void BuildSliders(engine::Ref<engine::Object> panel, const kit::Sheet& at);
    void PlaceKnob(layer_edit::Slider slider, float along);
    void ReloadFromSaved();
    void SelectSeen();
    void ShowLayers();
    void Save();
    void SaveSelectedBase();

    engine::Ref<VRXAvatarPlusView> editView, previewView;
    engine::Ref<engine::Object> frame; // around the selected layer
    std::array<engine::Ref<engine::Object>, layer_edit::SliderCount> knobs;
    AvatarLayers working;
    size_t selected = 0;
    engine::Vec2 dragOffset{0, 0};
    int seenData = -1;
    engine::Ref<engine::Object> editPanel, selectPanel, selectKey, editKey;
    engine::Ref<VRXAvatarPlusShop> shop;
    bool isSelecting = false;
};
