#include "engine/data/log_parts.h"

namespace engine {

namespace {

std::string Line(std::initializer_list<LogPart> parts)
{
    std::string line;
    for (const LogPart& part : parts) line += part.text;
    return line;
}

} // namespace

void LogInfo(std::initializer_list<LogPart> parts) { LogInfo(Line(parts)); }
void LogWarning(std::initializer_list<LogPart> parts) { LogWarning(Line(parts)); }

} // namespace engine
