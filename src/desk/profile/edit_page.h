#pragma once

#include "avatars/layer_stack.h"
#include "desk/profile/avatar_page.h"
#include "desk/slider.h"
#include "engine/ui/build.h"

#include <array>
#include <string>

// Where the player places what his avatar wears: a part is picked on the avatar or by the arrows, then dragged, sized,
// turned, mirrored, and put above or below the others. A drag and a step up or down are kept at once, all else with
// "Save" or when another part is chosen.
class EditPage final : public engine::Component {
public:
    explicit EditPage(AvatarPage& page) : page(page) {}
    void Awake() override;
    void OnEnable() override; // with what is worn by now
    void Update() override;

    void Grab(engine::Vec2 screen); // the topmost part there
    void Drag(engine::Vec2 screen);
    void Release();
    void Pick(const std::string& part);

private:
    enum Row { Size, Width, Height, Angle, Depth, RowCount };
    enum class Quick : uint8_t { Size, Width, Height, Rotate };
    void BuildPreview();
    void BuildRows();
    void BuildQuickEdit();
    void Reload();
    void Show();
    void ShowFrame();
    void Change(Row row, float share);
    void Choose(size_t part);        // what was done to the last one is kept
    void Step(int direction);        // to the next part
    void MoveUp(int steps);          // -1 is down
    void MoveLayer(size_t to);       // through the others
    void MoveBy(engine::Vec2 units); // y up
    void Resize(const VRXAvatarPlusLayer& from, float times);
    void Reset();
    void Save(const std::string& said);
    void SetQuick(Quick mode);
    void ShowQuick();
    void ChangeQuickly(float value); // percent, or degrees
    std::pair<float, float> QuickRange() const
    {
        return quick == Quick::Rotate  ? std::pair(-360.0f, 360.0f)
               : quick == Quick::Width ? std::pair(-200.0f, 200.0f)
                                       : std::pair(-80.0f, 200.0f);
    }
    void AddOwnPicture();
    // What is seen of the chosen part, clear margins aside: from its middle, as large as it is drawn, y up.
    engine::Rect SeenOfChosen() const;
    void KeepOnStage();
    VRXAvatarPlusLayer& Chosen() { return layers[selected]; }
    std::string NameOfChosen() const;

    AvatarPage& page;
    AvatarLayers layers;
    size_t selected = 0;
    VRXAvatarPlusLayer quickFrom; // as it was when the quick slider stood in its middle
    Quick quick = Quick::Size;
    float quickValue = 0;
    engine::Vec2 dragOffset{0, 0};
    int seenData = -1;

    engine::Ref<VRXAvatarPlusView> view;
    engine::Ref<ui::Shape> frame;
    engine::Ref<engine::Object> flip, flipKnob, removePicture;
    engine::Ref<ui::Image> chosenPicture;
    engine::Ref<ui::Text> chosenName, title, wearing, flipWord, quickWords, quickNumber;
    std::array<engine::Ref<DeskSlider>, RowCount> sliders;
    std::array<engine::Ref<ui::Text>, RowCount> values;
    engine::Ref<DeskSlider> quickSlider;
};
