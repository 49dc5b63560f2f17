#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_panel.h"

#include <vector>

// The table of both sides' figures. During play a tap on the score opens it, with "LIVE" under each name; at the end it
// opens by itself, names winner and reason, and its OK leads home.
class MatchSummary final : public MatchPanel {
public:
    explicit MatchSummary(GameRebuildBootstrap& match) : MatchPanel(match), match(match) {}

    void CreateOriginalMatchSummaryV1(); // hidden
    void OpenMatchStatisticsPopup();
    void CloseMatchStatisticsPopupImmediate(); // not at the end of the match
    void UpdateMatchStatisticsPopup();
    bool IsOpen() const override { return matchStatisticsVisible; }
    bool matchStatisticsVisible = false;
    float openedAt = -100;

    std::string CountryOf(MatchTurn side) const;
    bool HasMarker(MatchTurn side) const; // who decided the match with the black or the nine
    int PottedBesideMarker(MatchTurn side) const;
    void ShowLink(ui::Image& icon, MatchTurn side) const;

private:
    struct Column {
        std::vector<Ref<ui::Text>> values;
        Ref<ui::Image> flag;
        Ref<Object> badge, marker, balls;
        std::string shownBadge;
    };
    Column BuildColumn(MatchTurn side, Ref<Object> panel, float firstRow);
    void RefreshColumn(MatchTurn side);
    void ShowBadge(Column& column, MatchTurn side);
    void ShowSnookerBalls(Column& column, const std::vector<int>& pots);
    void Leave();

    GameRebuildBootstrap& match;
    Ref<Object> matchStatisticsModalRoot, backdrop;
    Ref<Object> okButton, replayButton;
    Ref<ui::Text> title, pointsRemaining;
    PerSide<Column> columns;
};
