#pragma once

#include "match/core/match_panel.h"

#include <vector>

// One pass a frame over everything that goes on at the table, in a fixed order. Who holds the input is asked anew each
// time; nothing of that is kept between frames.
class FramePass {
public:
    explicit FramePass(GameRebuildBootstrap& match) : match(match) {}

    void RunFramePass();
    bool IsCovered() const;                 // something lies over table and panels: the shop, a notice
    bool IsExclusiveGameplayUiOpen() const; // a panel over the table has the touches

private:
    friend class MatchPanel;
    bool IsAimHidden() const;
    bool HandlePanels();
    void PlayTurn(bool inputIsFree);
    GameRebuildBootstrap& match;
    std::vector<MatchPanel*> panels; // they live as long as the match
};
