#include "Online/online_runtime.h"

#include "Online/session/server_words.h"
#include "app/remote_level_economy.h"
#include "engine/data/log.h"
#include "shop/shop_catalog.h"

engine::Ref<PoolOnlineRuntime> PoolOnlineRuntime::Ensure()
{
    static engine::Ref<PoolOnlineRuntime> runtime;
    if (runtime) return runtime;
    const auto object = engine::Object::Create("PoolOnlineRuntime");
    object->KeepAcrossLoads();
    return runtime = object->Add<PoolOnlineRuntime>();
}

PoolOnlineRuntime::PoolOnlineRuntime()
    : AccountSync(*this), HistorySync(*this), RankingSync(*this), TrophySync(*this), Matchmaking(*this),
      OnlineMatch(*this), TournamentChannel(*this), TournamentMatch(*this)
{
    ready = connection.Ready.Subscribe([this] { SendFirebaseHelloV74(); });
    lost = connection.Lost.Subscribe([this](const std::string& reason) {
        RetryAccountSync(reason);
        NotifyLegendTournamentTransportClosed(reason);
    });
    received = connection.Received.Subscribe([this](const std::string& text) { Dispatch(text); });
}

void PoolOnlineRuntime::Update()
{
    connection.Update();
    UpdateAccountSync();
    TickProfileHistory();
    UpdateRankings();
    UpdateTrophySync();
    UpdateMatchmaking();
    UpdateOnlineMatch();
    UpdateTournamentChannel();
}

void PoolOnlineRuntime::Dispatch(const std::string& text)
{
    if (TryHandleLegendTournamentEnvelope(text)) return;
    auto packet = engine::FromJson<PoolOnlinePacket>(text);
    if (!packet || packet->type.empty()) return;
    connection.ObserveServerClock(packet->serverTime);
    if (HandleHistoryMessage(*packet) || HandleRankingMessage(*packet) || HandleTrophyMessage(*packet) ||
        HandleSearchMessage(*packet) || HandleAnnouncement(*packet) || HandleMatchMessage(*packet))
        return;
    if (packet->type == "helloAck" || packet->type == "accountLiveUpdate" || packet->type == "walletSettled") {
        HandleAccountMessage(*packet, text);
    } else if (packet->type == "catalogLiveUpdate") {
        VantrelGlobalShopCatalog::ApplyDashboardCatalogJson(packet->catalogJson);
    } else if (packet->type == "levelEconomy") {
        PoolLevelEconomyRemoteV6::TakeFromLink(packet->val);
    } else if (packet->type == "lobbyWaiting") {
        LobbyWaiting.Raise(packet->val, packet->serverTime);
    } else if (packet->type == "error") {
        engine::LogWarning("The game server says: " + packet->reason);
        const bool isTooOld = packet->reason == "client_update_required";
        if (isTooOld) {
            UpdateRequired.Raise();
            connection.Close();
        }
        CompleteAccountSyncV74(false,
                               isTooOld ? "UPDATE REQUIRED" : InWords(packet->reason, "Could not load account."));
    }
}
