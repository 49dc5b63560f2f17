#pragma once

#include <cstdint>
#include <iterator>

// The server plays each stroke once more, so both ends must roll balls, rack them, judge and count a turn's seconds
// alike. What many strokes have come to by each of the rules so far: whatever makes one end otherwise, be it a last
// digit, adds a line here. `table/physics`, `table/rules`, a rack, a table's measures: the test of the rules' number
// tells the line.
inline constexpr uint32_t StrokesCameTo[] = {0x03807a2b, 0xc74e291c};

// Games that tell a lower number are asked to update.
inline constexpr int RulesNumber = std::size(StrokesCameTo);

// Matches that were under way by other rules can't be played on, and their players read why.
inline constexpr const char* CalledOffForUpdate = "An update has ended your match. It has cost you nothing.";
