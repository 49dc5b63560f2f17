#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_types.h"
#include "wire/trophies.h"

// The trophies that one side has earned in this match. A tap on one shows its picture and name.
class TrophyList {
public:
    explicit TrophyList(GameRebuildBootstrap& match) : match(match) {}

    void Open(MatchTurn side); // not over another window
    void Close();
    bool IsOpen() const { return bool(canvas); }

private:
    void ShowInfo(const VRXTrophyDefV12& trophy);

    GameRebuildBootstrap& match;
    Ref<Object> canvas, info;
};
