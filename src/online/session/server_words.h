#pragma once

#include <string>
#include <string_view>

// The server gives its reasons as one word ("match_session_active"); players read a sentence. What no sentence is known
// for comes back as `otherwise`.
std::string InWords(std::string_view reason, std::string_view otherwise);
inline constexpr const char* ElsewhereText = "You are signed in on another device.";
