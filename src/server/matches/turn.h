#pragma once

#include "server/matches/racks.h"
#include "table/physics/shot.h"
#include "table/rules/judge.h"
#include "wire/messages.h"
#include "wire/table_state.h"

#include <optional>
#include <string>
#include <vector>

namespace server {

// A turn, whoever has it: a person, the computer that he plays, or a bot of a cup.
struct Turn {
    int level = 1;                         // whose table and rules it has
    Rack rack;                             // how its balls lay at first: some come back there
    uint32_t luck = 1;                     // of the match
    PoolOnlineTableState table;            // as the turn finds it; tells, too, whose it is
    std::optional<physics::Stroke> stroke; // none: time has run out
    int namedPocket = -1;                  // for the black, where its player says
};

struct TurnEnd {
    PoolOnlineTableState table;            // as the next turn finds it; tells, too, whose that is
    int winnerSeat = -1;                   // less than 0: the match goes on
    std::string reason = reason::Finished; // of its end, as phones tell it
    bool isWhiteFree = false;              // somebody has it in hand, or had: it lies where he says
    physics::Shot shot;                    // how the balls have run
};

// The table after a turn. Nothing else on this server works it out.
TurnEnd EndOf(Turn turn);

rules::TableView ViewOf(const PoolOnlineTableState& table, int level);  // by whoever's turn it is
physics::StandingTable StandOf(const PoolOnlineTableState& table);      // in the world in which its balls are told
physics::Stroke StrokeOn(const PoolOnlineTableState& table, int level); // has yet to get its aim

// Where the white may be laid, or another ball that comes back.
physics::WhiteInHand PlacesFor(int ball, const Turn& turn);
void Lay(PoolOnlineTableState& table, int ball, physics::Vec2 place);

} // namespace server
