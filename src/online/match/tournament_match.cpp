#include "online/match/tournament_match.h"

#include "device/level_scenes.h"
#include "engine/core/math.h"
#include "engine/core/scenes.h"
#include "online/cups/service.h"
#include "online/match/matchmaking.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"
#include "table/rules/levels.h"
#include "wire/league.h"
#include "wire/tournaments.h"

// A game at a table of this device is not ended by a cup: its match waits for the player to come home.
TournamentMatch::TournamentMatch(PoolOnlineRuntime& online) : online(online)
{
    sceneLoaded = engine::Scenes::Loaded.Subscribe([this](const engine::Scene& scene) {
        if (pending && !holdsNext && scene.name == HomeScene) CupMatchWaits.Raise();
    });
}

bool TournamentMatch::HandleAnnouncement(const PoolOnlinePacket& packet)
{
    if (packet.type == "statusMatch" && packet.status == "tournamentCanceled") {
        if (!online.match.IsLegendTournamentMatch() || packet.tournamentID != online.match.legendActiveTournament)
            return true;
        CancelPendingLegendTournamentMatchV160();
        online.match.EndSessionLocal();
        CupCanceled.Raise();
        return true;
    }
    const bool isOver = packet.status == "endMatch" || packet.type == "resultConflict";
    if (isOver && pending && packet.matchId == pending->matchId) { // he read the last result for too long
        pending.reset();
        return true;
    }
    if (packet.type != "statusMatch" || packet.status != "getInfo" || packet.tournamentID.empty()) return false;
    if ((packet.matchId.empty() && packet.match_id.empty()) || !rules::IsVenue(packet.level)) return true;
    if (RariviZavevivaraVervice::Ensure()->HasLeftTournament(packet.tournamentID)) return true;
    const bool isPlayed = online.match.HasActiveMatch() && packet.matchId == online.match.matchId;
    if (isPlayed || (pending && packet.matchId == pending->matchId)) return true; // said once more
    if (online.match.LeaveOnceMore(packet)) return true;
    if (packet.tournamentCup == WeeklyLeagueCup) { // the home shows who has been found
        online.match.TakeSeat(packet);
        return true;
    }
    const bool isAtTable = PoolLevelSceneUtility::IsGameplaySceneName(engine::Scenes::Active().name);
    if (online.match.HasActiveMatch() || holdsNext || isAtTable) {
        pending = packet;
        pendingSinceMs = packet.serverTime > 0 ? double(packet.serverTime) : online.connection.ServerNowMs();
        CupMatchWaits.Raise();
    } else {
        Launch(packet);
    }
    return true;
}

const std::string& TournamentMatch::WaitingMatch() const
{
    static const std::string none;
    return pending ? pending->matchId : none;
}

float TournamentMatch::WaitingTimeLeft() const
{
    const double waited = (online.connection.ServerNowMs() - pendingSinceMs) / 1000;
    return pending ? engine::Clamp01(float(1 - waited / ReadyInTournamentSeconds)) : 0;
}

void TournamentMatch::Launch(const PoolOnlinePacket& packet)
{
    online.search.CancelMatchmaking();
    online.match.TakeSeat(packet);
    if (!online.match.HasActiveMatch()) return;
    holdsNext = true; // until the player has seen how this one went
    CupMatchBegins.Raise(online.match.matchLevel);
}

void TournamentMatch::ContinuePendingLegendTournamentMatchV160()
{
    holdsNext = false;
    if (const auto packet = std::exchange(pending, std::nullopt)) Launch(*packet);
}

void TournamentMatch::CancelPendingLegendTournamentMatchV160()
{
    holdsNext = false;
    pending.reset();
}
