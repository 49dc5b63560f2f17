#pragma once

#include <string_view>

// The cups that aren't played on a level's own table, by their definitions' ids.
inline constexpr std::string_view CaromCup = "carom8", MiniSnookerCup = "master8";
