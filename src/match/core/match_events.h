#pragma once

#include "engine/core/event.h"
#include "match/core/match_types.h"

// What happens at the table, told in the moment in which it happens. The table doesn't know who shows it, sounds it or
// sends it: they all stand in `match/core/listeners.cpp`.
struct MatchEvents {
    engine::Event<MatchTurn> turnBegan; // names the side that had the turn before, which may be the same
    engine::Event<> turnRuns;           // each frame in which its clock counts
    engine::Event<> strokeBegan;
    engine::Event<PrototypeBall&, PrototypeBall&> ballsTouched;
    engine::Event<PrototypeBall&> cushionTouched;
    engine::Event<PrototypeBall&, int> ballPotted;   // into which pocket
    engine::Event<> groupsGiven;                     // 8-ball: who plays which colour
    engine::Event<> pointsScored;                    // snooker, by pots and fouls
    engine::Event<MatchTurn, std::string> matchOver; // who won, and why the other side lost; empty: beaten
};
