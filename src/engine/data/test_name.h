#pragma once

#include "engine/data/text.h"

namespace engine {

// On a server for tests a name is the whole sign-in. Both ends ask here which ones there are, so that none can be typed
// that the server refuses.
struct TestName {
    static constexpr int Longest = 24; // characters: a mark over a letter is one, too
    static bool Takes(char32_t c)
    {
        const bool isJoiner = c == 0x200C || c == 0x200D; // whether two letters are written as one, in Persian or Hindi
        return IsLetter(c) || isJoiner || (c >= '0' && c <= '9') || c == ' ' || c == '-' || c == '\'' || c == '.' ||
               c == U'\u2019';
    }
};

} // namespace engine
