#pragma once

#include "engine/data/log.h"

#include <concepts>
#include <initializer_list>
#include <string>

namespace engine {

// A piece of a line: LogInfo({"shots=", count, " bot=", isBot}) writes "shots=3 bot=True". What has decimals is given
// as text, with as many of them as the line wants.
struct LogPart {
    LogPart(std::string text) : text(std::move(text)) {}
    LogPart(const char* text) : text(text) {}
    LogPart(bool yes) : text(yes ? "True" : "False") {}
    template <std::integral Number>
    LogPart(Number number) : text(std::to_string(number))
    {
    }
    std::string text;
};

void LogInfo(std::initializer_list<LogPart> parts);
void LogWarning(std::initializer_list<LogPart> parts);

} // namespace engine
