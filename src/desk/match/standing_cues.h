#pragma once

#include "engine/ui/build.h"
#include "match/core/match_types.h"

// At a desk there is room on both sides of the table: whoever doesn't play has his cue standing at his side.
class DeskStandingCues final : public engine::Component {
public:
    DeskStandingCues(GameRebuildBootstrap& match, Ref<Object> page) : match(match), page(page) {}
    void Awake() override;
    void LateUpdate() override;

private:
    GameRebuildBootstrap& match;
    Ref<Object> page;
    PerSide<Ref<ui::Image>> cues;
};
