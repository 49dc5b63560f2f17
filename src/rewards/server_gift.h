#pragma once

#include <string>

// Something that the game server gives each account now and then. The server alone decides and pays. A claim carries an
// id that is on the disk before the claim leaves: when its answer gets lost, the next look at the server settles it,
// and nothing is given twice.
class ServerGift {
public:
    ServerGift(std::string address, std::string claim, std::string pendingKey)
        : address(std::move(address)), claim(std::move(claim)), pendingKey(std::move(pendingKey))
    {
    }
    virtual ~ServerGift() = default;

    void Follow(); // each frame while it is on the screen
    void Claim();
    void AskAgain() { nextLook = 0; }

    bool IsKnown() const { return known; }
    bool IsBusy() const { return busy; }
    bool IsClaiming() const { return claiming; }
    bool CanClaim() const { return canClaim; }
    double SecondsLeft() const;   // until the next one
    std::string TimeLeft() const; // 03:59:07

protected:
    // What every answer of the server says.
    struct Terms {
        bool isAnswer = false, ok = false, canClaim = false;
        std::string trouble, now, next, coins, gold, lastRequest;
        bool isTooEarly = false;
        bool namesPrize = true; // a claim's answer that doesn't is none: the next look settles it
    };
    virtual Terms Read(const std::string& json) = 0;
    virtual void Won() = 0;
    virtual void Failed(const std::string& trouble) = 0;
    virtual void CouldNotLook(const std::string&) {}
    virtual void FoundGiven() {} // by a claim whose answer got lost
    virtual void Forget() {}     // another account plays

private:
    std::string PendingKey() const;
    void Look();
    void SendClaim(const std::string& requestId);
    void Apply(const Terms& terms);

    std::string address, claim, pendingKey;
    std::string account;
    bool known = false, busy = false, claiming = false, canClaim = false;
    int failures = 0;
    double nextLook = 0, toldAt = 0, wait = 0; // real seconds
};
