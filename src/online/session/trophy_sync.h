#pragma once

#include "engine/core/event.h"

#include <string>

class PoolOnlineRuntime;
struct PoolOnlinePacket;

// Brings newly earned trophies to the server, which pays for them, and those of other devices to this one.
class TrophySync {
public:
    explicit TrophySync(PoolOnlineRuntime& online);

    void UpdateTrophySync();
    bool HandleTrophyMessage(const PoolOnlinePacket& packet); // false: not only for trophies

private:
    PoolOnlineRuntime& online;
    engine::Subscription changed;
    bool serverKeepsTrophies = false;
    std::string sent, known; // known: to both sides
    double nextAt = 0;
};
