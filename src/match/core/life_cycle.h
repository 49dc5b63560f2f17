#pragma once

#include "match/core/match_types.h"

// A match comes to life: its level is found, room, table, balls and controls are made, and the first turn begins.
class LifeCycle {
public:
    explicit LifeCycle(GameRebuildBootstrap& match) : match(match) {}

    void CreateMatch();

private:
    void LoadTurnProfileData();
    GameRebuildBootstrap& match;
};
