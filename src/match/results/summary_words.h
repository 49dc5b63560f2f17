#pragma once

#include <string>
#include <string_view>

struct SideStats;

// What translators read for a word of the match summary, where the rest of the game says it otherwise: Arabic has its
// own table, and elsewhere "GIVE UP" is no button here but the reason of a loss. Empty for all other words.
std::string MeaningInSummary(std::string_view words);

// Arabic writes these figures from the right, with signs of its own.
std::string ShotsInSummary(const SideStats& side);
