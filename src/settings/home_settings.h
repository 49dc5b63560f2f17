#pragma once

#include "settings/settings_window.h"

// On the home the settings have the picture's quality and frame rate too, and the way out of the account.
class VRXMobileTopSettingsV355089 final : public SettingsWindow {
public:
    VRXMobileTopSettingsV355089(std::function<void()> close, std::function<void()> signOut)
        : SettingsWindow(std::move(close), {.cross = {32, 84},
                                            .switches = {132, 84},
                                            .fastStop = {232, 70},
                                            .setControls = {313, 40},
                                            .modes = {364, 104},
                                            .aims = {484, 74},
                                            .language = {573, 74},
                                            .metrics = {663, 54}}),
          signOut(std::move(signOut))
    {
    }
    void Update() override;

private:
    void AddLastRows() override;
    void AddFrameRates(engine::Ref<engine::Object> parent, const Line& line, const std::string& suffix);
    void OpenGraphicsSettingsV1();
    void ConfirmLogout();

    std::function<void()> signOut;
    engine::Ref<ui::Text> graphicsStatus;
};
