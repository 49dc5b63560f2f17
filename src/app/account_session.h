#pragma once

#include <string>

// The signed-in account, as the rest of the game asks for it.
class VantrelSocialAuthRuntime {
public:
    static bool IsSignedIn() { return !userId.empty(); }
    static const std::string& UserId() { return userId; } // empty when signed out
    static void SetUserId(std::string id) { userId = std::move(id); }

private:
    static inline std::string userId;
};
