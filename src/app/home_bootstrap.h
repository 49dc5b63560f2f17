#pragma once

#include "engine/core/component.h"

// Lives in every scene that is not a match: signs the player in and builds the home.
class PoolAppBootstrap final : public engine::Component {
public:
    // Opens a level's table; ignored while one is opening already.
    void StartLevel(int level);

private:
    bool levelLoadInProgressV10 = false;
};
