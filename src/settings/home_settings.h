#pragma once

#include "settings/dark_panel.h"

#include <functional>
#include <string>
#include <vector>

// The settings on the home: sound, controls, language, frame rate, and the way out of the account. It fills the object
// on which it stands. Every choice belongs to another service; after each press all keys ask again what holds.
class VRXMobileTopSettingsV355089 final : public engine::Component {
public:
    VRXMobileTopSettingsV355089(std::function<void()> close, std::function<void()> signOut)
        : close(std::move(close)), signOut(std::move(signOut))
    {
    }
    void Awake() override;
    void Update() override;

private:
    struct Choice {
        dark::Key key;
        std::function<std::string()> text;
        std::function<bool()> isChosen;
    };
    struct Row { // how a choice is asked for
        std::string name;
        ui::Centre place;
        float letters;
        std::function<std::string()> text;
        std::function<bool()> isChosen;
        std::function<void()> press;
    };
    dark::Key& Add(engine::Ref<engine::Object> parent, Row row);
    void AddControlModes();
    void AddFrameRates(engine::Ref<engine::Object> parent, float y, float apart, const ui::Centre& size,
                       const std::string& suffix);
    void AddLanguageKey();
    void Refresh();

    void OpenGraphicsSettingsV1();
    void OpenMatchLanguagePickerV90();
    void ConfirmLogout();
    void CloseSubPopup();

    std::function<void()> close, signOut;
    engine::Ref<engine::Object> panel, subPopup;
    engine::Ref<ui::Text> metrics, graphicsStatus;
    engine::Ref<ui::RawImage> flag;
    std::vector<Choice> choices;
};
