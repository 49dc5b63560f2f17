#pragma once

#include <functional>
#include <string>

// Questions to the game server's web address in the name of the signed-in account.
struct GameApi {
    struct Answer {
        std::string body;  // JSON; also of a refusal
        std::string error; // for the player, when there is no answer at all
        bool isSuccess = false;
        int status = 0; // of HTTP
    };
    static constexpr const char* NoAnswer = "Connection failed. Try again."; // the server may have acted all the same
    static constexpr const char *NotVerified = "Account verification failed", *NotSignedIn = "Log in first",
                                *OtherAccount = "ACCOUNT CHANGED - SYNC AGAIN";
    // The call comes later, on the main thread, unless the account changes meanwhile: then nobody wants the answer, and
    // `dropped` runs instead.
    static void Ask(
        const std::string& method, const std::string& path, const std::string& json,
        std::function<void(const Answer&)> done, std::function<void()> dropped = [] {});
};
