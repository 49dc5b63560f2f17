#pragma once

#include "table/physics/shot.h"
#include "wire/watching.h"

#include <vector>

namespace server {

// How the balls of a stroke ran, as those get it who look on.
struct RollingBalls {
    static constexpr int PicturesPerSecond = 30;
    std::vector<std::vector<float>> frames;
    double seconds = 0; // until all rest
};

// The balls that lie there, by a stroke that was played on them. They lie as it leaves them afterwards.
RollingBalls Roll(std::vector<WatchedBall>& balls, const physics::Shot& shot);

} // namespace server
