#pragma once

#include "match/core/match_types.h"

#include <string>
#include <vector>

// Brings the balls from where this device has them to where the shooter's device has them: they glide there, appear or
// fade away, in less than half a second. After a stroke that both saw there is nothing to do.
class TableGlide {
public:
    explicit TableGlide(GameRebuildBootstrap& match) : match(match) {}

    bool GlideTo(const std::string& table); // a frame's step; true when they are there

private:
    struct Way {
        Ref<PrototypeBall> ball;
        Vec2 from{0, 0}, to{0, 0};
        float fromAlpha = 1, toAlpha = 1;
    };
    void Begin(const std::string& table);

    GameRebuildBootstrap& match;
    std::string goal;
    std::vector<Way> ways;
    float startedAt = 0, seconds = 0;
};
