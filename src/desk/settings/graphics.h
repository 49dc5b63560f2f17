#pragma once

#include "desk/settings/parts.h"

// Beside the settings: how the picture is drawn and how often, and what comes of it.
class VRXDesktopGraphicsFpsPanelV1 final : public engine::Component {
public:
    explicit VRXDesktopGraphicsFpsPanelV1(std::function<void()> changed) : changed(std::move(changed)) {}
    void Awake() override;
    void Update() override;

private:
    std::function<void()> changed;
    desk_settings::Choices choices;
    engine::Ref<engine::Object> counter;
    engine::Ref<ui::Text> status;
};
