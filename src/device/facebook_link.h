#pragma once

#include <optional>
#include <string>
#include <string_view>

// The number of the player's own profile on that network, kept for each account on this device and shown to opponents
// as a link.
struct PoolFacebookProfileLinkV1 {
    static constexpr const char* UrlPrefix = "https://www.facebook.com/profile.php?id=";
    static std::string UrlOf(const std::string& id) { return id.empty() ? "" : UrlPrefix + id; }
    static std::optional<std::string> Valid(std::string_view text); // without what stands around it
    static std::string GetOwnId();
    static bool WasCleared(); // on this device: what the server still knows is out of date
    static bool TrySaveOwnId(std::string_view text);
    static void ClearOwnId();
    static void NoteTold(); // the server knows that it was cleared: one that comes from there now is newer
};
