#pragma once

#include "tournaments/cups/live_table.h"
#include "tournaments/cups/overlay.h"
#include "wire/tournaments.h"

#include <array>

// A match of the player's cup as somebody who looks on sees it: the table, both names, and how the match stands. The
// server tells every stroke.
class LiveMatchView final : public CupDialog {
public:
    LiveMatchView(const LegendTournamentCup& cup, std::string matchId) : cup(cup), watchedMatch(std::move(matchId)) {}
    void OnDestroy() override;

private:
    // One player's corner: his name and score, and what he has potted.
    struct Side {
        engine::Ref<ui::Text> line;
        engine::Ref<engine::Object> balls;
        std::vector<int> potted;
    };
    void Build() override;
    void Follow() override;
    void RequestWatchSnapshot();
    void ApplyWatchState(WatchedTable state);
    void UpdateWatchCaption();
    void ShowPotted(Side& side, const std::vector<int>& potted);
    void LayoutWatchForStage();

    LegendTournamentCup cup; // until the service has a newer one
    std::string watchedMatch, trouble;
    engine::Ref<LiveTable> watchTable;
    engine::Ref<ui::Image> room;
    engine::Ref<ui::Text> watchCaption;
    std::array<Side, 2> sides;
    float nextWatchPoll = 0;
    bool watchRequestBusy = false, isOver = false;
    engine::Subscription shots;
};
