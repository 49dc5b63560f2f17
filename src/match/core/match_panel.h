#pragma once

#include "match/core/match_types.h"

// What stands beside or over the table and wants touches. It signs on by being made; who came last is asked first.
class MatchPanel {
public:
    virtual bool IsOpen() const { return false; }           // over the table: nothing else is touched
    virtual bool HasInput() const { return false; }         // beside it: other panels' buttons can still be pressed
    virtual bool HandlePointerPress(Vec2) { return false; } // true: nobody else gets it

protected:
    explicit MatchPanel(GameRebuildBootstrap& match);
    virtual ~MatchPanel() = default;
};
