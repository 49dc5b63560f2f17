#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_types.h"

#include <functional>

// The moment between the last ball and the table of figures: the room dims, and the winner's face grows before turning
// rays. Whoever lost sees his own face in grey. A tap ends it early.
class VictoryMoment final : public engine::Component {
public:
    VictoryMoment(GameRebuildBootstrap& match, MatchTurn winner, std::function<void()> then)
        : match(match), winner(winner), then(std::move(then))
    {
    }
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void BuildFace(MatchTurn side, const Ref<Object>& root);

    GameRebuildBootstrap& match;
    MatchTurn winner;
    std::function<void()> then;
    Ref<Object> canvas, face, rays;
    Ref<ui::Image> dimmer;
    float beganAt = 0, madeAt = 0;
};
