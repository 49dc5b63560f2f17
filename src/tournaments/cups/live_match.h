#pragma once

#include "Online/wire/tournaments.h"
#include "Online/wire/watching.h"
#include "tournaments/cups/overlay.h"

// A match of the player's cup as somebody who looks on sees it: the table, both names, and how the match stands. The
// server tells every stroke; its balls roll here by the server's clock.
class LiveMatchView final : public CupDialog {
public:
    LiveMatchView(const LegendTournamentCup& cup, std::string matchId) : cup(cup), watchedMatch(std::move(matchId)) {}
    void OnDestroy() override;

private:
    void Build() override;
    void Follow() override;
    void RequestWatchSnapshot();
    void ReceiveWatchShot(WatchedShot shot);
    void ApplyWatchState(WatchedTable state);
    void BuildTable();
    void PlaceWatchBall(size_t ball, engine::Vec2 at, bool isAlive);
    void ShowRunningShot();
    void UpdateWatchCaption();
    void LayoutWatchForStage();

    LegendTournamentCup cup; // until the service has a newer one
    std::string watchedMatch, trouble;
    WatchedTable watchState;
    std::optional<WatchedShot> watchShot;
    engine::Ref<engine::Object> watchTable;
    engine::Ref<ui::Text> watchCaption, watchLeft, watchRight;
    std::vector<engine::Ref<engine::Object>> watchBalls, watchShadows;
    float nextWatchPoll = 0;
    bool watchRequestBusy = false;
    engine::Subscription shots;
};
