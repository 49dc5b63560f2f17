#pragma once

#include "table/physics/racks.h"
#include "table/physics/table_world.h"
#include "table/physics/white_in_hand.h"
#include "wire/table_layouts.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

int TableLevel(std::string_view cup, int level); // some cups have tables of their own, wherever a level is asked for

struct Rack {
    std::vector<physics::RackedBall> balls; // in the pixels of the table's picture, wherever that stands
    std::optional<physics::SnookerD> d;     // on the table itself
    physics::Vec2 PixelOf(int ball) const;
};

// How balls lie before the first stroke, as phones rack them: authors may have moved them, for all who play online.
class Racks {
public:
    explicit Racks(const std::string& assets);

    Rack Of(int level, std::string_view matchId, const physics::StandingTable& table) const;

private:
    NineBallRackLayoutV1169 nineBall;
    std::map<int, SnookerStarts> snooker; // by level; none: as printed
};

} // namespace server
