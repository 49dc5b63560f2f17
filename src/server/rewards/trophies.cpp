#include "server/rewards/trophies.h"

#include "wire/level_economy.h"
#include "wire/packet.h"

#include <algorithm>

namespace server {

Trophies::Trophies(Accounts& accounts, Sessions& sessions, History& history, Clock& clock)
    : accounts(accounts), sessions(sessions), history(history), clock(clock)
{
    sessions.On(message::OwnTrophies, [this](const auto& userId, const auto& packet) { Sync(userId, packet); });
}

void Trophies::Sync(const std::string& userId, const PoolOnlinePacket& packet)
{
    const auto sent = engine::FromJson<CloudStateV1>(packet.stateJson);
    PoolOnlinePacket answer;
    if (!sent || sent->uid != userId || sent->entries.size() > MostTrophies) {
        answer.type = message::TrophyError;
        return sessions.Send(userId, answer);
    }
    const int64_t now = clock.Now() / 1000;
    int64_t coins = 0;
    const Account account = accounts.Change(userId, [&](Account& a) {
        for (const CloudEntryV1& entry : sent->entries) {
            const VRXTrophyDefV12* trophy = VRXTrophyDataV12::Get(entry.level, entry.id);
            if (!trophy) continue; // one bad entry would void the whole answer
            const int64_t at = std::clamp<int64_t>(entry.at, 1, now);
            const auto known = std::find_if(a.trophies.begin(), a.trophies.end(), [&](const CloudEntryV1& e) {
                return e.level == entry.level && e.id == entry.id;
            });
            if (known != a.trophies.end()) {
                known->at = std::min(known->at, at);
                continue;
            }
            a.trophies.push_back({entry.level, entry.id, at});
            const bool isOpen = a.winner >= BuiltInPrices(entry.level).winnerRequired || a.HasSatOn(entry.level);
            if (isOpen) coins += trophy->Coins; // of other levels he can only tell
        }
        for (CloudEntryV1& entry : a.trophies) entry.at = std::min(entry.at, now); // the clock was ahead
        const Account before = a;
        a.coins += coins;
        history.AddChange("Trophies", before, a);
    });
    answer.type = message::Trophies;
    answer.stateJson = engine::ToJson(CloudStateV1{userId, account.trophies});
    sessions.Send(userId, answer);
    if (coins > 0) sessions.PushAccount(userId);
}

} // namespace server
