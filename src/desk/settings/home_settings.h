#pragma once

#include "desk/settings/parts.h"
#include "desk/slider.h"

#include <array>

class PoolAppBootstrap;

// The settings of the home at a desk, above the gear that opens them: sound and music with their volumes, the picture,
// and the way out of the account.
class DeskHomeSettings final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(PoolAppBootstrap& app);

    explicit DeskHomeSettings(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    struct Volume { // a row: whether it is heard, and how loud
        engine::Ref<DeskSlider> slider;
        engine::Ref<ui::Text> percent, state;
        engine::Ref<ui::Image> icon;
    };
    void BuildVolumes();
    void BuildPicture();
    void ShowVolumes();
    void OpenGraphics();
    void Close();

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> stage, panel, graphics;
    std::array<Volume, 2> volumes;
    desk_settings::Choices choices;
};
