#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_panel.h"
#include "match/panels/exit_layout.h"

// "Are you sure you want to leave this match ?" The match goes on behind it, clock and opponent included; only the
// player's own input waits.
class ExitMatchPopupController final : public engine::Component, public MatchPanel {
public:
    explicit ExitMatchPopupController(GameRebuildBootstrap& match) : MatchPanel(match), match(match) {}

    bool IsOpen() const override { return open; }
    void OpenPopup();
    void ClosePopupAndResume();
    // For an author who arranges it: all is written at once, and neither keys nor buttons do anything. Gives the popup
    // with its pieces.
    Ref<Object> ShowForAuthor();
    void Update() override;
    void OnDestroy() override;

private:
    void Build(); // for the screen as it is now
    void FollowScreen();
    void StartLeaveMatch();
    void TypeTexts(float elapsed);

    GameRebuildBootstrap& match;
    Ref<Object> root;
    Ref<ui::Text> title, question, warning, leaveLabel;
    ExitPopupLayoutFile layout;
    Vec2 builtFor{0, 0};
    bool open = false, isArranged = false;
    float openedAt = 0, leaveStartedAt = -1;
};
