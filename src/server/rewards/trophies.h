#pragma once

#include "server/history/history.h"

struct PoolOnlinePacket;

namespace server {

// A phone sends all trophies that it knows of. What the account didn't have yet is paid, once; the answer is what the
// account has earned on all devices.
class Trophies {
public:
    Trophies(Accounts& accounts, Sessions& sessions, History& history, Clock& clock);

private:
    void Sync(const std::string& userId, const PoolOnlinePacket& packet);

    Accounts& accounts;
    Sessions& sessions;
    History& history;
    Clock& clock;
};

} // namespace server
