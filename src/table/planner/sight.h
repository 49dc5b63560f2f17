#pragma once

#include "table/physics/shot.h"

#include <functional>
#include <vector>

namespace bot {

// What the computer finds when it comes to a table, and what it plays with. The balls lie in the world where they roll.
struct Sight {
    using Place = physics::Vec2;
    int level = 1;
    rules::TableView asked;
    physics::VRXTableWorld table;
    float pixelWorld = 1, radius = 1;             // of a ball
    std::function<Place(Place)> toPixel, toWorld; // from one to the other
    std::vector<physics::PlacedBall> balls;       // the white first
    int accountLevel = 1, cuePower = 8, cueSpin = 4;
};

} // namespace bot
