#pragma once

#include "engine/core/event.h"

#include <functional>
#include <string>

// Who is signed in. Nothing of this is written among the preferences: after a restart the account comes back by the
// refresh token in the platform's secure store. The ID token is renewed before every request that needs it.
struct GameAccount {
    std::string userId, displayName, email, photoUrl, idToken;
};

class VantrelSocialAuthRuntime {
public:
    static bool HasAuthenticatedSession();
    static const GameAccount& Current();

    static void RestoreSession(); // raises LoginSucceeded like a sign-in; a failure is only logged
    static void BeginLogin();     // ignored while one is running
    static void BeginBrowserLogin();
    static bool IsExpired; // the server takes the session no more: only a new sign-in helps
    static void AcceptFromBrowser(const struct ResponseBody& session); // signed in elsewhere on the player's behalf
    // False when there is no fresh token for the account that asked. Whoever asks meanwhile shares the answer.
    static void RefreshIdToken(std::function<void(bool fresh)> done);
    static void SignOut(); // of this device, and at the server

    // What is kept for each account changes hands, before anybody else hears of the sign-in.
    static engine::Event<const std::string&> Switched; // the account that comes
    static engine::Event<> SignedOut;
    static engine::Event<> LoginSucceeded;
    static engine::Event<std::string> LoginFailed; // the reason, for the player
};
