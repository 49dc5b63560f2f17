#pragma once

#include "GameRebuild/match/match_types.h"

#include <functional>
#include <string>
#include <vector>

// The hamburger button at the upper right and the settings behind it. Every control belongs to another service and is
// read anew at each drawing. Drawing and pressing walk the same list of controls.
class OriginalSourceGameUtilityPanel final : public engine::Component {
public:
    explicit OriginalSourceGameUtilityPanel(GameRebuildBootstrap& match) : match(match) {}

    bool IsSettingsOpen() const { return settingsOpen; }
    bool HandlePointerPress(Vec2 screen); // true: nobody else gets it
    void Close();
    void OnGui() override;
    void OnDestroy() override;

private:
    struct Control {
        Rect place;
        std::string text;
        float size = 0; // of the letters
        bool selected = false;
        std::function<void()> press;
    };
    std::vector<Control> Controls();
    std::vector<Control> Languages();
    void DrawPanel();
    void DrawLanguages();
    void Open();

    GameRebuildBootstrap& match;
    bool settingsOpen = false, classicLanguagePickerOpenV355015 = false;
};
