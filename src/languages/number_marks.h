#pragma once

#include <string>

// The game writes all numbers as in English: 1,234,567 and 1.5K. Readers of some languages would take the first comma
// for that of a fraction, so they see the marks they are used to. Versions, times and addresses stay as they are.
std::string WithNumberMarksOf(int language, std::string text);
