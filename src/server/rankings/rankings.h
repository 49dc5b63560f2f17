#pragma once

#include "Online/wire/rankings.h"
#include "server/sessions/sessions.h"

#include <string>
#include <string_view>

namespace server {

// Who gained how many winner points today, this week and in all. Bots play too, so that the lists live. Days and weeks
// follow UTC; a week begins on Thursday.
class Rankings {
public:
    Rankings(Database& database, Accounts& accounts, Sessions& sessions, Clock& clock);

    // Within the transaction that credits them.
    static void NoteGain(Database& database, std::string_view userId, int64_t nowMs, int64_t points);
    LeaderboardPayloadV86 Best(const std::string& period, bool previous, const std::string& asker);

    WeeklyState WeeklyRewards();

private:
    std::vector<WeeklyLeader> TopThree(bool previous);
    void PayLastWeek(); // once, soon after it has ended
    void SendBest(const std::string& userId, const PoolOnlinePacket& packet);
    void SendAvatars(const std::string& userId, const PoolOnlinePacket& packet);
    int64_t Gained(std::string_view userId, int64_t firstDay, int64_t days);

    Database& database;
    Accounts& accounts;
    Sessions& sessions;
    Clock& clock;
};

} // namespace server
