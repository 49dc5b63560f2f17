#pragma once

#include "table/planner/planner.h"
#include "table/planner/shot_probe.h"
#include "table/planner/sight.h"

#include <optional>

namespace bot {

// How the computer plays its turn, on a phone as at the server. It looks at the table, once more when it has put down a
// white that it had in hand, and plans its stroke.
class Mind {
public:
    VantrelBotPlannerV23 planner;

    void BeginTurn(uint32_t luck);
    bool Look(Sight sight); // false: there is nothing to play
    Vec2 PlaceWhite();      // where it wants it, in the table's pixels; snooker has a way of its own
    ShotPlan Plan(float aimError, float startAngle, float preDelayMs); // its hand will be off by that much
    Vec2 WayOf(const ShotPlan& plan) const;                            // of the cue, in the world, by that hand
    int PocketOf(const ShotPlan& plan) const;                          // less than 0: it plays for none

private:
    bool LiesWhereItWasPlaced() const;

    std::optional<Sight> seen; // the copy on which it tries its strokes
    VantrelBotShotProbeV63 probe;
    std::optional<Ghost> placedFor; // the pot for which the white was put down
};

} // namespace bot
