#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/ui/widgets.h"

#include <functional>
#include <string>
#include <vector>

// The settings of a match at a desk. Each row acts at once, and what it shows is asked for anew after each press. The
// table behind is darkened and takes no touches; the clock runs on.
class DeskSettingsPage final : public engine::Component {
public:
    explicit DeskSettingsPage(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    struct Option { // of a row: one of the buttons at its right
        std::string caption;
        std::function<bool()> isChosen;
        std::function<void()> choose;
        Ref<Object> button;
    };
    void AddRow(int row, const char* caption, std::vector<Option> choices);
    void Refresh();

    GameRebuildBootstrap& match;
    Ref<Object> screen, panel;
    std::vector<Option> options;
    float openedAt = 0;
};
