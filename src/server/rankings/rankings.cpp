#include "server/rankings/rankings.h"

#include "Online/wire/level_economy.h"
#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "server/accounts/avatars.h"
#include "server/bots/bots.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

constexpr int64_t DayMs = 86'400'000, DaysInWeek = 7; // day 0 was a Thursday
constexpr int64_t BotsSinceDay = 20'454;              // the first of January 2026
constexpr size_t LongestList = 500, MostAvatars = 6;

// What a bot gains on a whole day: most play a little, a few a lot.
int64_t BotDay(int bot, int64_t day)
{
    const auto most = uint32_t(8 * std::pow(1.045, BotLuck(bot, 0) % 100));
    return 4 + int64_t(BotLuck(bot, day) % most);
}

int64_t BotGained(int bot, int64_t firstDay, int64_t days, int64_t nowMs)
{
    int64_t points = 0;
    for (int64_t day = firstDay; day < firstDay + days; ++day)
        points += BotDay(bot, day) * std::clamp(nowMs - day * DayMs, int64_t(0), DayMs) / DayMs;
    return points;
}

const std::string& BotId(int bot)
{
    static const std::vector<std::string> ids = [] {
        std::vector<std::string> all;
        for (int i = 0; i < BotCount; ++i)
            all.push_back("bot-" + engine::Sha256::HexOf(BotNumber(i).name).substr(0, 16));
        return all;
    }();
    return ids[size_t(bot)];
}

} // namespace

Rankings::Rankings(Database& database, Accounts& accounts, Sessions& sessions, Clock& clock)
    : database(database), accounts(accounts), sessions(sessions), clock(clock)
{
    sessions.On("leaderboardRequest", [this](const auto& userId, const auto& packet) { SendBest(userId, packet); });
    sessions.On("topAvatarRequest", [this](const auto& userId, const auto& packet) { SendAvatars(userId, packet); });
    PayLastWeek();
}

void Rankings::NoteGain(Database& database, std::string_view userId, int64_t nowMs, int64_t points)
{
    database.Run("INSERT INTO gains (user_id, day, points) VALUES (?1, ?2, ?3) "
                 "ON CONFLICT (user_id, day) DO UPDATE SET points = points + excluded.points",
                 userId, nowMs / DayMs, points);
}

int64_t Rankings::Gained(std::string_view userId, int64_t firstDay, int64_t days)
{
    auto rows = database.Select("SELECT SUM(points) FROM gains WHERE user_id = ?1 AND day >= ?2 AND day < ?3", userId,
                                firstDay, firstDay + days);
    return rows.Next() ? rows.Whole(0) : 0;
}

LeaderboardPayloadV86 Rankings::Best(const std::string& period, bool previous, const std::string& asker)
{
    const int64_t now = clock.Now(), today = now / DayMs;
    const bool isAllTime = period == "alltime";
    const int64_t days = period == "daily" ? 1 : DaysInWeek;
    const int64_t firstDay = today / days * days - (previous ? days : 0);

    LeaderboardPayloadV86 list{period, previous, {}};
    for (const Account& a : accounts.All())
        list.rows.push_back({a.userId, a.displayName, a.country, AccountLevelOf(a.winner, a.coins),
                             isAllTime ? a.winner : Gained(a.userId, firstDay, days),
                             a.matchesWon + a.matchesLost + a.matchesDrawn, 1, a.winner});
    for (int bot = 0; bot < BotCount; ++bot) {
        const int64_t all = 25 + BotGained(bot, BotsSinceDay, std::max<int64_t>(today - BotsSinceDay, 0) + 1, now);
        list.rows.push_back({BotId(bot), BotNumber(bot).name, BotNumber(bot).country, AccountLevelOf(all, all * 100),
                             isAllTime ? all : BotGained(bot, firstDay, days, now), int(all / 3), 1, all});
    }
    std::stable_sort(list.rows.begin(), list.rows.end(),
                     [](const auto& a, const auto& b) { return a.winnerCount > b.winnerCount; });
    if (list.rows.size() > LongestList) {
        const auto own = std::find_if(list.rows.begin() + LongestList, list.rows.end(),
                                      [&](const LeaderboardRowV86& row) { return row.userId == asker; });
        if (own != list.rows.end()) list.rows[LongestList - 1] = *own;
        list.rows.resize(LongestList);
    }
    return list;
}

std::vector<WeeklyLeader> Rankings::TopThree(bool previous)
{
    constexpr int64_t Coins[] = {10'000, 5'000, 2'500}, Gold[] = {100, 50, 25};
    std::vector<WeeklyLeader> leaders;
    for (const LeaderboardRowV86& row : Best("weekly", previous, "").rows) {
        if (leaders.size() == std::size(Coins)) break;
        const auto account = accounts.Find(row.userId);
        const size_t place = leaders.size();
        leaders.push_back({int(place) + 1, account ? account->publicId : "", row.displayName,
                           PublicAvatarKey(row.userId), row.winnerCount, row.matchesPlayed, Coins[place], Gold[place],
                           previous});
    }
    return leaders;
}

WeeklyState Rankings::WeeklyRewards()
{
    constexpr int64_t WeekMs = DaysInWeek * DayMs, LockedMs = 5 * 60'000;
    const int64_t now = clock.Now(), start = now / WeekMs * WeekMs, lock = start + WeekMs - LockedMs;
    return {true,
            WeekPeriod{engine::UtcText(start).substr(0, 10), start, start + WeekMs, lock, now, "UTC"},
            now >= lock,
            true,
            TopThree(false),
            TopThree(true)};
}

void Rankings::PayLastWeek()
{
    clock.In(60, [this] { PayLastWeek(); });
    const int64_t week = clock.Now() / DayMs / DaysInWeek - 1;
    Transaction transaction(database);
    if (database.Select("SELECT 1 FROM weekly_awards WHERE week = ?1", week).Next()) return;
    database.Run("INSERT INTO weekly_awards (week) VALUES (?1)", week);
    std::vector<std::string> paid;
    for (const WeeklyLeader& leader : TopThree(true)) {
        const auto account = accounts.FindPublic(leader.publicId); // bots have none
        if (!account || leader.weeklyWinner <= 0) continue;
        accounts.Change(account->userId, [&](Account& a) {
            a.coins += leader.coins;
            a.gold += leader.gold;
        });
        paid.push_back(account->userId);
    }
    transaction.Commit();
    for (const std::string& userId : paid) sessions.PushAccount(userId);
}

void Rankings::SendBest(const std::string& userId, const PoolOnlinePacket& packet)
{
    const size_t colon = packet.status.find(':');
    const std::string period = packet.status.substr(0, colon);
    if (period != "daily" && period != "weekly" && period != "alltime") return;
    PoolOnlinePacket answer;
    answer.type = "leaderboardData";
    answer.status = period;
    answer.stateJson = engine::ToJson(Best(period, colon != packet.status.npos, userId));
    sessions.Send(userId, std::move(answer));
}

void Rankings::SendAvatars(const std::string& userId, const PoolOnlinePacket& packet)
{
    const auto request = engine::FromJson<TopAvatarRequestV1225659>(packet.stateJson);
    if (!request) return;
    TopAvatarResponseV1225659 avatars;
    for (const std::string& id : request->ids) {
        if (avatars.rows.size() == MostAvatars) break;
        const auto account = accounts.Find(id);
        std::string avatar = account ? account->avatarPayload : "";
        for (int bot = 0; bot < BotCount && !account && avatar.empty(); ++bot)
            if (BotId(bot) == id) avatar = BotAvatar(BotNumber(bot).name);
        avatars.rows.push_back({id, std::move(avatar)});
    }
    PoolOnlinePacket answer;
    answer.type = "topAvatarData";
    answer.stateJson = engine::ToJson(avatars);
    sessions.Send(userId, std::move(answer));
}

} // namespace server
