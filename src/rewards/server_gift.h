#pragma once

#include <functional>
#include <optional>
#include <string>

// When the next one comes of what the game server gives each account now and then. The server alone decides: the phone
// counts down by its clock, and asks anew when something was claimed. The claim itself is an errand.
class ServerGift {
public:
    // What every answer of the server says.
    struct Terms {
        bool canClaim = false;
        std::string now, next;
    };
    using Read = std::function<std::optional<Terms>(const std::string& json)>;
    ServerGift(std::string status, std::string claim, Read read)
        : status(std::move(status)), claim(std::move(claim)), read(std::move(read))
    {
    }

    void Follow(); // each frame while it is on the screen
    void AskAgain() { nextLook = 0; }

    bool IsKnown() const { return known; }
    bool IsLooking() const { return busy; }
    bool CanClaim() const { return known && canClaim; }
    const std::string& Trouble() const { return trouble; } // with the last look at the server
    std::string TimeLeft() const;                          // until the next one: 03:59:07

private:
    void Look();

    std::string status, claim;
    Read read;
    std::string account, trouble;
    bool known = false, busy = false, canClaim = false, isClaimed = false;
    double nextLook = 0, toldAt = 0, wait = 0; // real seconds
};
