#pragma once

#include "GameRebuild/match/match_types.h"

// The computer's turn: it looks, turns the cue like a person, and strikes.
class BotTurn {
public:
    explicit BotTurn(GameRebuildBootstrap& match) : match(match) {}

    void ResetBotTurn();
    void UpdateOpponentTurn();

private:
    GameRebuildBootstrap& match;
    float thinksUntil = -1;
};
