#pragma once

#include "legacy/prototype/table_bodies.h"

#include <optional>
#include <string_view>

// A table as it stands when the game begins.
struct TableSetup {
    struct Ball {
        int number;
        engine::Vec2 place;
    };
    std::string name;
    TableBodies bodies;
    int picture = 1; // 1 to 8, one for each venue
    engine::Vec2 pictureScale{1, 1};
    std::vector<Ball> balls; // the cue ball first

    static TableSetup InCode(int level);
    // As authors placed it in the packaged scene file; in code when that has no whole table for the level.
    static TableSetup Placed(int level);
    // "Cue Ball" is 0, "Ball 7" is 7; none when a name tells no number.
    static std::optional<int> NumberOfBall(std::string_view name);
};
