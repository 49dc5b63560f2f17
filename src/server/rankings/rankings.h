#pragma once

#include "server/history/history.h"
#include "server/sessions/sessions.h"
#include "wire/rankings.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct PoolOnlinePacket;

namespace server {

// Who gained how many winner points today, this week and in all. Bots play too, so that the lists live. Days and weeks
// follow UTC; a week begins on Thursday.
class Rankings {
public:
    Rankings(Database& database, Accounts& accounts, Sessions& sessions, History& history, Clock& clock);

    // Within the transaction that credits them.
    static void NoteGain(Database& database, std::string_view userId, int64_t nowMs, int64_t points);
    LeaderboardPayloadV86 Best(const std::string& period, bool previous, const std::string& asker);

    WeeklyState WeeklyRewards();

private:
    struct Span {
        int64_t firstDay = 0, days = 0;
        bool IsAllTime() const { return days == 0; }
    };
    Span SpanOf(const std::string& period, bool previous);
    std::vector<LeaderboardRowV86> FindBest(const Span& span, size_t count);
    const std::vector<LeaderboardRowV86>& Kept(const Span& span, size_t count); // for some seconds: everybody asks
    LeaderboardRowV86 Describe(const std::string& userId, const Span& span);
    int64_t Gained(std::string_view userId, const Span& span);

    std::vector<WeeklyLeader> TopThree(const std::vector<LeaderboardRowV86>& best, bool paid);
    void PayPastWeeks(); // once each, soon after they have ended
    void Pay(int64_t week);
    void SendBest(const std::string& userId, const PoolOnlinePacket& packet);
    void SendAvatars(const std::string& userId, const PoolOnlinePacket& packet);

    Database& database;
    Accounts& accounts;
    Sessions& sessions;
    History& history;
    Clock& clock;
    using List = std::pair<int64_t, std::vector<LeaderboardRowV86>>; // and when it was made
    std::map<std::array<int64_t, 3>, List> kept;
};

} // namespace server
