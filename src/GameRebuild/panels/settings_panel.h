#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/core/object.h"

// The hamburger button at the upper right, and the settings behind it.
class OriginalSourceGameUtilityPanel final : public engine::Component {
public:
    explicit OriginalSourceGameUtilityPanel(GameRebuildBootstrap& match) : match(match) {}

    bool IsSettingsOpen() const { return settingsOpen; }
    bool HandlePointerPress(Vec2 onScreen); // true: nobody else gets it
    void Open(); // the table takes no touches until it is closed; a desk has a page of its own for it
    void Close();
    void OnGui() override;
    void OnDestroy() override;

private:
    GameRebuildBootstrap& match;
    Ref<Object> screen;
    bool settingsOpen = false;
};
