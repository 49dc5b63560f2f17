#include "online/session/ranking_sync.h"

#include "device/player_identity.h"
#include "device/server_address.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "wire/avatar.h"
#include "wire/packet.h"

#include <algorithm>
#include <span>
#include <utility>

using engine::Time;

namespace {

constexpr double PollSeconds = 12, WindowSeconds = 61;
constexpr double PreviousFreshSeconds = 600; // a finished list changes only when the next period ends
constexpr size_t MostInWindow = 6;
constexpr double AvatarBatchSeconds = 0.6, AvatarAnswerSeconds = 4, AvatarFreshSeconds = 12;
constexpr size_t MostWanted = 24, MostInMemory = 160, MostAhead = 100;
constexpr engine::KeptCopies::Limits OnDisk{1200, 128 << 20, 384'000};

// How a list is asked for, and kept here.
std::string NameOf(const std::string& period, bool previous) { return previous ? period + period::Previous : period; }

} // namespace

RankingSync::RankingSync(PoolOnlineRuntime& online)
    : online(online), copies("VRXTopAvatarCacheV25/" + engine::Sha256::HexOf(GameServerAddress::Socket()), OnDisk)
{
}

void RankingSync::Ask(const std::string& status)
{
    asked.push_back(Time::Real());
    online.connection.Send({.type = message::AskForBest, .status = status});
}

void RankingSync::PollCurrentLeaderboardV28(const std::string& period)
{
    const double now = Time::Real();
    const bool isNew = !polled.contains(period); // another list than before is wanted at once
    while (!asked.empty() && now - asked.front() >= WindowSeconds) asked.pop_front();
    const bool mayAsk = isNew || (now >= nextPoll && asked.size() < MostInWindow);
    if (!online.account.IsAccountVerified() || !mayAsk) return;
    polled.insert(period);
    nextPoll = now + PollSeconds;
    Ask(period);
}

void RankingSync::RequestPreviousLeaderboardV1(const std::string& period)
{
    // A period ends at midnight, and what was the last one then is another one.
    const auto day = int64_t(online.connection.ServerNowMs()) / engine::DayMs;
    if (std::exchange(previousDay, day) != day) previousAskedAt.clear();
    double& askedAt = previousAskedAt.try_emplace(period, -PreviousFreshSeconds).first->second;
    // An answer may be lost with the link.
    const double patience = HasCome(period, true) ? PreviousFreshSeconds : PollSeconds;
    if (!online.account.IsAccountVerified() || Time::Real() - askedAt < patience) return;
    askedAt = Time::Real();
    Ask(NameOf(period, true));
}

const std::vector<LeaderboardRowV86>& RankingSync::Rows(const std::string& period, bool previous) const
{
    static const std::vector<LeaderboardRowV86> none;
    const auto found = lists.find(NameOf(period, previous));
    return found == lists.end() ? none : found->second;
}

bool RankingSync::HasCome(const std::string& period, bool previous) const
{
    return lists.contains(NameOf(period, previous));
}

void RankingSync::RequestTopAvatarsV1225659(const std::vector<std::string>& userIds)
{
    std::vector<std::string> queue = userIds;
    for (const std::string& id : wanted)
        if (std::find(queue.begin(), queue.end(), id) == queue.end()) queue.push_back(id);
    queue.resize(std::min(queue.size(), MostWanted));
    wanted = std::move(queue);
}

const std::string& RankingSync::GetTopAvatarPayloadV1225659(const std::string& userId)
{
    Avatar& avatar = avatars[userId];
    if (!avatar.isInMemory) Remember(userId, copies.Read(userId).value_or(""));
    avatar.usedAt = Time::Real();
    return avatar.payload;
}

void RankingSync::Remember(const std::string& userId, std::string payload)
{
    Avatar& avatar = avatars[userId];
    avatar.payload = std::move(payload);
    avatar.isInMemory = true;
    avatar.usedAt = Time::Real();
    if (size_t(std::ranges::count_if(avatars, [](const auto& a) { return a.second.isInMemory; })) <= MostInMemory)
        return;
    const auto lastUse = [](const auto& a) { return a.second.isInMemory ? a.second.usedAt : Time::Real() + 1; };
    Avatar& oldest = std::ranges::min_element(avatars, {}, lastUse)->second;
    oldest.payload.clear();
    oldest.isInMemory = false;
}

// Faces on screen first. Who has none of those to bring fetches the best players' ahead, once a day.
std::vector<std::string> RankingSync::NextAvatars(double now)
{
    std::vector<std::string> next, later;
    for (const std::string& id : wanted) {
        const Avatar& avatar = avatars[id];
        if (now - avatar.toldAt < AvatarFreshSeconds) continue;
        const bool mustWait = now - avatar.askedAt < AvatarAnswerSeconds || next.size() == AvatarsAtOnce;
        (mustWait ? later : next).push_back(id);
    }
    wanted = std::move(later);
    for (; wanted.empty() && !ahead.empty() && !online.match.HasActiveMatch() && next.size() < AvatarsAtOnce;
         ahead.pop_front())
        if (avatars[ahead.front()].toldAt < 0 && !copies.Has(ahead.front())) next.push_back(ahead.front());
    return next;
}

void RankingSync::UpdateRankings()
{
    const double now = Time::Real();
    if ((wanted.empty() && ahead.empty()) || now < nextAvatars || !online.account.IsAccountVerified()) return;
    const TopAvatarRequestV1225659 request{NextAvatars(now)};
    if (request.ids.empty()) return;
    for (const std::string& id : request.ids) {
        avatars[id].askedAt = now;
        avatars[id].isAwaited = true;
    }
    nextAvatars = now + AvatarBatchSeconds;
    online.connection.Send({.type = message::AskForBestAvatars, .stateJson = engine::ToJson(request)});
}

// An answer that nobody asked for is not kept.
void RankingSync::Take(const TopAvatarRowV1225659& row)
{
    const auto found = avatars.find(row.userId);
    if (found == avatars.end() || !std::exchange(found->second.isAwaited, false) ||
        row.avatarPayload.size() > LongestAvatar)
        return;
    found->second.toldAt = Time::Real();
    copies.Keep(row.userId, row.avatarPayload);
    Remember(row.userId, row.avatarPayload);
}

// So that a log tells whether players' countries arrive.
static void LogCountries(const LeaderboardPayloadV86& list)
{
    int egypt = 0, other = 0, missing = 0;
    std::string first;
    for (const LeaderboardRowV86& row : list.rows) {
        const std::string code = PlayerIdentity::CodeOfCountry(row.country);
        ++(code.empty() ? missing : code == "eg" ? egypt : other);
        if (&row - list.rows.data() < 6) first += (first.empty() ? "" : ",") + (code.empty() ? "EMPTY" : code);
    }
    engine::LogInfo({"VRX_TOP_V16_COUNTRY_DATA period=", list.period, " rows=", list.rows.size(), " egypt=", egypt,
                     " other=", other, " missing=", missing, " first6=", first});
}

bool RankingSync::HandleRankingMessage(const PoolOnlinePacket& packet)
{
    if (packet.type == message::Best) {
        auto list = engine::FromJson<LeaderboardPayloadV86>(packet.stateJson);
        if (!list) return true;
        auto& rows = lists[NameOf(list->period, list->previous)];
        const bool isSame = std::equal(rows.begin(), rows.end(), list->rows.begin(), list->rows.end());
        if (!isSame && !list->previous) LogCountries(*list);
        rows = std::move(list->rows);
        if (list->period == period::Ever && !list->previous) {
            ahead.clear();
            for (const auto& row : std::span(rows).first(std::min(rows.size(), MostAhead))) ahead.push_back(row.userId);
        }
        if (!isSame) RankingsChanged.Raise();
        return true;
    }
    if (packet.type != message::BestAvatars) return false;
    const auto answer = engine::FromJson<TopAvatarResponseV1225659>(packet.stateJson);
    if (!answer) return true;
    for (const TopAvatarRowV1225659& row : answer->rows) Take(row);
    return true;
}

void RankingSync::ForgetRankings()
{
    lists.clear();
    polled.clear();
    previousAskedAt.clear();
    avatars.clear();
    wanted.clear();
    ahead.clear();
    nextPoll = 0;
}
