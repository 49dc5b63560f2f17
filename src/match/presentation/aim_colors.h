#pragma once

#include "match/core/match_types.h"

#include <map>
#include <optional>
#include <vector>

// The colour in which an object ball's way is drawn: the ball's own, lightened where it would drown in the cloth.
Color AimColorOf(const PrototypeBall& ball, int level);

// Art may give other colours, in a packaged record: for the pool balls of some levels, and for those of snooker.
class AimColors {
public:
    explicit AimColors(const std::string& json);
    std::optional<Color> Find(int level, int ballNumber, int snookerIndex) const; // none: the usual one

private:
    std::map<int, std::map<int, Color>> pool; // by level and number
    std::vector<Color> snooker;               // white, red, then by value
};
