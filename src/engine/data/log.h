#pragma once

#include <functional>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };
const char* LogLevelName(LogLevel level); // "Log", "Warning", "Error", "Exception"

void LogInfo(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
void LogException(std::string_view text);

// Listeners are called inside the logging call, for every level. They live as long as the process unless removed.
int AddLogListener(std::function<void(std::string_view text, LogLevel level)> listener);
void RemoveLogListener(int listener);

} // namespace engine
