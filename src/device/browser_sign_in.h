#pragma once

#include <functional>
#include <string>
#include <string_view>

// Signs in through the system's browser, for devices whose own picker isn't there. The browser comes back by a link to
// the game. What the link must fit stands on the disk meanwhile: the system may have ended the game, and the link then
// starts it anew.
class VRXAndroidBrowserGoogleLoginV1 {
public:
    using Token = std::function<void(const std::string& idToken, const std::string& nonce)>;
    using Failure = std::function<void(const std::string& reason)>;
    static void Begin(Token onToken, Failure onFailure);

    // A link that nobody waits for any more goes to `unawaited`, if it is sound. One of another attempt changes
    // nothing.
    static bool IsDeepLink(std::string_view url);
    static void OnDeepLink(const std::string& url, const Token& unawaited);

    static std::string RandomUrlSafe(int bytes);
    static std::string Param(std::string_view url, std::string_view name); // from the query or the fragment
};
