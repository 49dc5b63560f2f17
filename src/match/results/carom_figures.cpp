#include "match/results/carom_figures.h"

#include <cstdio>

namespace {

using Stats = RariviZavevivaraVtats;

std::string Clock(int64_t ms)
{
    char text[24];
    std::snprintf(text, sizeof text, "%lld:%02lld", static_cast<long long>(ms / 60'000),
                  static_cast<long long>(ms / 1000 % 60));
    return text;
}

} // namespace

const std::array<CaromFigure, 6> CaromFigures{{
    {"Score", [](const Stats&, int score) { return std::to_string(score); }},
    {"Best score in one shot", [](const Stats& s, int) { return std::to_string(s.maxShot); }},
    {"Accurate shots",
     [](const Stats& s, int) { return std::to_string(s.accurate) + " / " + std::to_string(s.shots); }},
    {"Three-ball shots", [](const Stats& s, int) { return std::to_string(s.triples); }},
    {"Cushion hits", [](const Stats& s, int) { return std::to_string(s.cushions); }},
    {"Time elapsed", [](const Stats& s, int) { return Clock(s.elapsed); }},
}};
