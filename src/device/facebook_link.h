#pragma once

#include <optional>
#include <string>
#include <string_view>

// The number of the player's own profile on that network. Opponents are shown a link to it.
struct PoolFacebookProfileLinkV1 {
    static constexpr const char* UrlPrefix = "https://www.facebook.com/profile.php?id=";
    static std::string UrlOf(const std::string& id);                // empty unless it is one: others may tell anything
    static std::optional<std::string> Valid(std::string_view text); // without what stands around it
    static std::string GetOwnId();
    static bool TrySaveOwnId(std::string_view text);
    static void ClearOwnId();
    static void TakeUpOlder(); // devices once kept one for each account, an empty one where it was cleared
};
