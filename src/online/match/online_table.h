#pragma once

#include <string>

struct PoolOnlinePacket;

// The table that an online match is played on, as the wire sees it. Seats are the server's, 0 and 1.
class OnlineTable {
public:
    virtual ~OnlineTable() = default;
    virtual std::string Describe() = 0; // as it lies
    virtual bool AreBallsRolling() = 0;
    // Moves the balls a frame's step to where `table` has them. True when they lie so.
    virtual bool GlideTo(const std::string& table) = 0;
    virtual void ApplyRemoteAim(const PoolOnlinePacket& packet) = 0;
    virtual void ApplyRemoteShot(const PoolOnlinePacket& packet) = 0;
    // How his table looks while the balls of that stroke roll, and how it looked when they had come to rest. That one
    // is told frame after frame, until the answer is true: all has been shown.
    virtual void ApplyRemoteMotion(const std::string& table) = 0;
    virtual bool FinishRemoteMotion(const std::string& table, double secondsAgo) = 0;
    // A turn began `secondsAgo`; `table` is how the balls lie then, or empty.
    virtual void ApplyTurn(int seat, double secondsAgo, const std::string& table) = 0;
    virtual void RebaseClock(double secondsAgo) = 0; // the turn that is under way began then
    virtual void ApplyResult(int winnerSeat, const std::string& reason, const std::string& table) = 0;
};
