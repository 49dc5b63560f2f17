#include "table/rules/levels.h"

namespace rules {

namespace {

using enum Game;
using enum BlackPocket;
using enum Rack;

// Levels 7 to 10 use the tables of each other's art on purpose.
constexpr Level Levels[CaromLevel]{{EightBall, Any, 60, LooseAroundBlack, Table::Venue1, true},
                                   {EightBall, Any, 60, LooseAroundBlack, Table::Venue1, true},
                                   {EightBall, Any, 60, LooseAroundBlack, Table::Venue3},
                                   {EightBall, Any, 60, LooseAroundBlack, Table::Venue3},
                                   {EightBall, Called, 30, LooseAroundBlack, Table::Venue5},
                                   {EightBall, Called, 30, LooseAroundBlack, Table::Venue5},
                                   {EightBall, Called, 30, TightAroundBlack, Table::Venue9},
                                   {EightBall, Called, 30, TightAroundBlack, Table::Venue9},
                                   {EightBall, Opposite, 30, TightAroundBlack, Table::Venue7},
                                   {EightBall, Opposite, 30, TightAroundBlack, Table::Venue7},
                                   {NineBall, Any, 30, Diamond, Table::Venue11},
                                   {NineBall, Any, 30, Diamond, Table::Venue11},
                                   {EightBall, Called, 30, TightFromApex, Table::Royal},
                                   {EightBall, Called, 30, TightFromApex, Table::Royal},
                                   {Snooker, Any, 30, Triangle, Table::Venue13},
                                   {Snooker, Any, 30, Triangle, Table::Venue13},
                                   {Snooker, Any, 30, Triangle, Table::Mini},
                                   {Carom, Any, 30, Line, Table::Carom}};

} // namespace

const Level& OfLevel(int level)
{
    const bool isOfCup = level == MiniSnookerLevel || level == CaromLevel;
    return Levels[isOfCup ? level - 1 : NearestVenue(level) - 1];
}

} // namespace rules
