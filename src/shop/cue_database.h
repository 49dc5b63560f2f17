#pragma once

#include "wire/shop.h"

#include <string>
#include <string_view>

// What a cue is worth, each from 0 to 8.
struct CueStats {
    int power = 4, spin = 0, aim = 2;
    bool operator==(const CueStats&) const = default;
};

// The ratings of every cue. One that nobody knows plays as the starter cue.
class VantrelGlobalCueDatabase {
public:
    static constexpr const char* StarterCue = ::StarterCue;
    static CueStats GetOrDefault(std::string_view cueId);
};
