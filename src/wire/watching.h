#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>
#include <vector>

// A match of a cup as others look on at it. Places are pixels of the table's own space, y down.

struct WatchedBall {
    int n = 0; // carom: its place in the list
    float x = 0, y = 0;
    bool alive = true;
    RECORD(WatchedBall, n, x, y, alive)
};

struct WatchedTable {
    std::string mode; // "carom", "miniSnooker" or "pool"
    int width = 1192, height = 697, level = 14;
    float radius = 0; // of a ball
    std::vector<WatchedBall> balls;
    RECORD(WatchedTable, mode, width, height, level, radius, balls)
};

struct WatchedShot {
    std::string matchID;
    int64_t sequence = 0, startsAt = 0; // by the server's clock in ms
    int fps = 15;
    WatchedTable state;                     // afterwards
    std::vector<std::vector<float>> frames; // x and y of each ball, one after the other
    RECORD(WatchedShot, matchID, sequence, startsAt, fps, state, frames)
};

struct WatchedMatch {
    WatchedTable state;
    std::optional<WatchedShot> shot; // while its balls roll
    RECORD(WatchedMatch, state, shot)
};
