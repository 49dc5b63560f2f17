#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <string>

class PoolAppBootstrap;

// The player's avatar in a gold rim.
engine::Ref<engine::Object> AddAvatarButton(engine::Ref<engine::Object> parent, const ui::Centre& place,
                                            std::function<void()> click);

// TOP, PROFILE, HELP and SETTINGS on the home, and what they open. One thing is open at a time, and covers the home.
class HomeMenu final : public engine::Component {
public:
    explicit HomeMenu(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;

    const engine::Object& TopButton() const { return *top; }
    const engine::Object& SettingsButton() const { return *gear; }
    void CloseMobileMenuV355075();
    bool IsOpen() const { return bool(popupV355075); }

private:
    engine::Ref<engine::Object> AddPictureButton(const char* name, const char* picture, const ui::Centre& place,
                                                 const ui::Place& pictureAt, std::function<void()> click);
    engine::Ref<engine::Object> OpenPopup(const char* name);
    void OpenHelp();
    void OpenSettings();

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> top, gear, popupV355075;
};
