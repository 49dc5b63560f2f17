#pragma once

#include "engine/ui/build.h"
#include "match/core/match_types.h"

// At the frame's foot at a desk: a large cue ball with the point that will be struck, and around it how far the cue is
// drawn. A dashed ring on the ball tells how far from its middle this cue takes the point. The aim guide shows the same
// point on the cue ball on the table.
class DeskShotGauge final : public engine::Component {
public:
    DeskShotGauge(GameRebuildBootstrap& match, Ref<Object> page) : match(match), page(page) {}
    void Awake() override;
    void LateUpdate() override;

private:
    void DrawArc();
    void DrawReach();

    GameRebuildBootstrap& match;
    Ref<Object> page, root, point;
    Ref<ui::Shape> arc, reach;
    Ref<ui::Text> percent;
    float drawnPower = -1, drawnReach = -1;
};
