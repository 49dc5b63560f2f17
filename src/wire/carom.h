#pragma once

#include "engine/data/record.h"

#include <string>
#include <vector>

// Carom is played by the server: phones send their strokes and show its pictures of the balls. All places are on a bed
// of 1000 x 500, y down; the four balls always stand in the same order, the cue ball first.

struct LegendTournamentVector {
    float x = 0, y = 0;
    RECORD(LegendTournamentVector, x, y)
};

// What one seat has done in a match.
struct RariviZavevivaraVtats {
    int maxShot = 0, accurate = 0, shots = 0, triples = 0, cushions = 0;
    int run = -1, longestRun = -1; // strokes in a row that scored; less than 0: not told
    int64_t elapsed = 0;           // ms that he took over his turns
    RECORD(RariviZavevivaraVtats, maxShot, accurate, shots, triples, cushions, run, longestRun, elapsed)
};

struct LegendTournamentCaromEvent {
    float time = 0, x = 0, y = 0; // seconds since the stroke
    float speed = 0;              // units a sixtieth of a second
    std::string type;             // "table": a cushion; else "ball"
    int ball = 0, other = -1, points = 0, colour = 0;
    RECORD(LegendTournamentCaromEvent, time, x, y, speed, type, ball, other, points, colour)
};

struct LegendTournamentCaromShot {
    static constexpr int PicturesPerSecond = 30;
    std::string matchID, shooter, active; // `active` plays next
    int64_t sequence = 0;
    std::vector<int> scores;
    int points = 0;
    std::vector<std::vector<LegendTournamentVector>> frames;
    std::vector<LegendTournamentCaromEvent> events;
    RECORD(LegendTournamentCaromShot, matchID, shooter, active, sequence, scores, points, frames, events)
};
