#pragma once

#include <string>

// Which build of the game this is: the game server plays only with those that it knows.
struct VRXClientBuildV204 {
    static constexpr const char* Platform = "android";
    static const std::string& BuildId(); // 32 hex digits, or "unpublished" for one that nobody has released
    static bool IsPublished(const std::string& id);
};
