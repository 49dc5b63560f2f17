#pragma once

#include "wire/tournaments.h"

#include <array>
#include <string>

// What counts at carom, in the order in which a summary lists it, during the match and after it.
struct CaromFigure {
    const char* caption;
    std::string (*value)(const RariviZavevivaraVtats& stats, int score);
};
extern const std::array<CaromFigure, 6> CaromFigures;
