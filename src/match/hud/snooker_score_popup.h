#pragma once

#include "match/core/match_types.h"

// Every change of a snooker score shows for a moment in the middle of the table: "+ 7", or "- 4" for a foul.
class VantrelPlusSnookerScorePopupV11611 final : public engine::Component {
public:
    static constexpr int Order = 32720;
    explicit VantrelPlusSnookerScorePopupV11611(GameRebuildBootstrap& match) : match(match) {}
    void Update() override;
    void OnGui() override;

    static int FoulPenalty(const std::string& event); // 0: the event is no foul

private:
    GameRebuildBootstrap& match;
    PerSide<int> lastScore;
    std::string popupTextV11611;
    float popupHideAtV11611 = -100;
};
