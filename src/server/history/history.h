#pragma once

#include "server/sessions/sessions.h"
#include "wire/transaction.h"

#include <string>
#include <vector>

struct PoolOnlinePacket;

namespace server {

// The players' ledgers, so that they outlive a phone. A phone tells the rows that it has written and is told those that
// it doesn't know yet; what is bought, given or paid for a cup only the server sees, and writes it down by itself.
class History {
public:
    History(Database& database, Sessions& sessions, Clock& clock);

    void Add(const std::string& userId, std::string_view currency, int64_t amount, const std::string& message);
    void AddChange(const std::string& what, const Account& before, const Account& now);

private:
    void Sync(const std::string& userId, const PoolOnlinePacket& packet);
    void Keep(const std::string& userId, const TransactionRow& row);
    void DropOldest(const std::string& userId);

    Database& database;
    Sessions& sessions;
    Clock& clock;
};

} // namespace server
