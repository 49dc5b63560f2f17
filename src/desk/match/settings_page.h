#pragma once

#include "desk/settings/volumes.h"
#include "match/core/match_types.h"

// The settings of a match at a desk. Each row acts at once. The table behind is darkened and takes no touches; the
// clock runs on.
class DeskSettingsPage final : public engine::Component {
public:
    explicit DeskSettingsPage(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void BuildRows(const Ref<Object>& panel);
    void ToggleGraphics();

    GameRebuildBootstrap& match;
    Ref<Object> screen, page, frame, graphics;
    desk_settings::Volumes volumes;
    desk_settings::Choices choices;
    float openedAt = 0;
};
