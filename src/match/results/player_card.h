#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_panel.h"
#include "match/results/report_dialog.h"

#include <array>
#include <vector>

// The page about one side of the match, which a tap on its name opens: face, country, and what the player has reached.
class PlayerCard final : public engine::Component, public MatchPanel {
public:
    explicit PlayerCard(GameRebuildBootstrap& match) : MatchPanel(match), match(match) {}

    void OpenMatchProfileModal(MatchTurn side);
    void CloseMatchProfileModal();
    bool IsOpen() const override { return bool(screen); }

    void Update() override;
    void OnDestroy() override;

private:
    void Build();
    void BuildHead(Ref<Object> card);
    void BuildRows(Ref<Object> card);
    void AddReportButton(Ref<Object> card);
    void OpenCurrentMatchProfileFacebook();
    void Refresh(); // the other side's profile may come, or change, while it is open
    void TurnLoadingDots();

    GameRebuildBootstrap& match;
    MatchTurn side = MatchTurn::Player;
    Ref<Object> screen, content, loading;
    std::vector<Ref<ui::Text>> values; // row by row
    Ref<ui::Text> name, gender, country, status, starLevel;
    Ref<ui::Image> flag;
    bool hasFlag = true; // the country's name stands beside it
    Ref<ReportDialog> report;
    float loadingUntil = 0, nextRefresh = 0, statusUntil = 0;
};
