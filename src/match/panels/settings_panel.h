#pragma once

#include "engine/core/object.h"
#include "match/core/match_panel.h"

// The hamburger button at the upper right, and the settings behind it.
class OriginalSourceGameUtilityPanel final : public engine::Component, public MatchPanel {
public:
    explicit OriginalSourceGameUtilityPanel(GameRebuildBootstrap& match) : MatchPanel(match), match(match) {}

    bool IsSettingsOpen() const { return settingsOpen; }
    bool IsOpen() const override { return settingsOpen; }
    bool HandlePointerPress(Vec2 onScreen) override;
    void Open(); // the table takes no touches until it is closed; a desk has a page of its own for it
    void Close();
    void OnGui() override;

private:
    bool HasHamburger() const;

    GameRebuildBootstrap& match;
    Ref<Object> screen;
    bool settingsOpen = false;
};
