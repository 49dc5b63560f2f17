#pragma once

#include "table/physics/cue_stats.h"
#include "wire/shop.h"

#include <string>
#include <string_view>

// The ratings of every cue. One that nobody knows plays as the starter cue.
class VantrelGlobalCueDatabase {
public:
    static constexpr const char* StarterCue = ::StarterCue;
    static CueStats GetOrDefault(std::string_view cueId);
};
