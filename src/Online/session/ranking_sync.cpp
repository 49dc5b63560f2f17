#include "Online/session/ranking_sync.h"

#include "Online/online_runtime.h"
#include "engine/core/time.h"

#include <algorithm>

using engine::Time;

namespace {

constexpr double PollSeconds = 12, WindowSeconds = 61;
constexpr double PreviousFreshSeconds = 600; // a finished list changes only when the next period ends
constexpr size_t MostInWindow = 6;
constexpr double AvatarBatchSeconds = 0.6, AvatarAnswerSeconds = 4, AvatarFreshSeconds = 60;
constexpr size_t AvatarsAtOnce = 6, MostWanted = 24, MostAvatars = 160;

} // namespace

void RankingSync::Ask(const std::string& status)
{
    asked.push_back(Time::Real());
    PoolOnlinePacket packet;
    packet.type = "leaderboardRequest";
    packet.status = status;
    online.connection.Send(packet);
}

void RankingSync::PollCurrentLeaderboardV28(const std::string& period)
{
    const double now = Time::Real();
    const bool isNew = !lists.contains(period); // another list than before is wanted at once
    while (!asked.empty() && now - asked.front() >= WindowSeconds) asked.pop_front();
    const bool mayAsk = isNew || (now >= nextPoll && asked.size() < MostInWindow);
    if (!online.IsAccountVerified() || !mayAsk) return;
    if (isNew) lists[period];
    nextPoll = now + PollSeconds;
    Ask(period);
}

void RankingSync::RequestPreviousLeaderboardV1(const std::string& period)
{
    double& askedAt = previousAskedAt.try_emplace(period, -PreviousFreshSeconds).first->second;
    if (!online.IsAccountVerified() || Time::Real() - askedAt < PreviousFreshSeconds) return;
    askedAt = Time::Real();
    Ask(period + ":previous");
}

const std::vector<LeaderboardRowV86>& RankingSync::Rows(const std::string& period, bool previous) const
{
    static const std::vector<LeaderboardRowV86> none;
    const auto found = lists.find(previous ? period + ":previous" : period);
    return found == lists.end() ? none : found->second;
}

void RankingSync::RequestTopAvatarsV1225659(const std::vector<std::string>& userIds)
{
    std::vector<std::string> queue = userIds;
    for (const std::string& id : wanted)
        if (std::find(queue.begin(), queue.end(), id) == queue.end()) queue.push_back(id);
    queue.resize(std::min(queue.size(), MostWanted));
    wanted = std::move(queue);
}

const std::string& RankingSync::GetTopAvatarPayloadV1225659(const std::string& userId) const
{
    static const std::string none;
    const auto found = avatars.find(userId);
    return found == avatars.end() ? none : found->second.payload;
}

void RankingSync::UpdateRankings()
{
    const double now = Time::Real();
    if (wanted.empty() || now < nextAvatars || !online.IsAccountVerified()) return;
    TopAvatarRequestV1225659 request;
    std::vector<std::string> later;
    for (const std::string& id : wanted) {
        Avatar& avatar = avatars[id];
        if (now - avatar.toldAt < AvatarFreshSeconds) continue;
        if (now - avatar.askedAt < AvatarAnswerSeconds || request.ids.size() == AvatarsAtOnce) {
            later.push_back(id);
            continue;
        }
        avatar.askedAt = now;
        request.ids.push_back(id);
    }
    wanted = std::move(later);
    if (request.ids.empty()) return;
    nextAvatars = now + AvatarBatchSeconds;
    PoolOnlinePacket packet;
    packet.type = "topAvatarRequest";
    packet.stateJson = engine::ToJson(request);
    online.connection.Send(packet);
}

bool RankingSync::HandleRankingMessage(const PoolOnlinePacket& packet)
{
    if (packet.type == "leaderboardData") {
        auto list = engine::FromJson<LeaderboardPayloadV86>(packet.stateJson);
        if (!list) return true;
        auto& rows = lists[list->previous ? list->period + ":previous" : list->period];
        const bool isSame = std::equal(rows.begin(), rows.end(), list->rows.begin(), list->rows.end());
        rows = std::move(list->rows);
        if (!isSame) RankingsChanged.Raise();
        return true;
    }
    if (packet.type != "topAvatarData") return false;
    const auto answer = engine::FromJson<TopAvatarResponseV1225659>(packet.stateJson);
    if (!answer) return true;
    for (const TopAvatarRowV1225659& row : answer->rows) {
        const auto found = avatars.find(row.userId); // an answer that nobody asked for is not kept
        if (found == avatars.end() || row.avatarPayload.size() > LongestAvatar) continue;
        found->second.payload = row.avatarPayload;
        found->second.toldAt = Time::Real();
    }
    while (avatars.size() > MostAvatars)
        avatars.erase(std::min_element(avatars.begin(), avatars.end(),
                                       [](auto& a, auto& b) { return a.second.toldAt < b.second.toldAt; }));
    return true;
}

void RankingSync::ForgetRankings()
{
    lists.clear();
    previousAskedAt.clear();
    avatars.clear();
    wanted.clear();
    nextPoll = 0;
}
