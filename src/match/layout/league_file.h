#pragma once

#include "match/layout/unified_layout.h"

// The layout of the league's page: each of its thirty pieces has a place of its own in the record, by name. What an
// author has changed of others stands in a list behind them, as in files from before.
namespace league_file {

std::string Write(const UnifiedLayout::LayoutFile& file);
engine::Result<UnifiedLayout::LayoutFile> Read(std::string_view text);

} // namespace league_file
