#include "Online/match/online_match.h"

#include "Online/online_runtime.h"
#include "app/account_session.h"
#include "app/prefs.h"
#include "avatars/avatar_packet.h"
#include "engine/core/time.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"

#include <algorithm>
#include <cmath>

using engine::Time;

namespace {

constexpr double AimInterval = 0.05, ReadyAgainAfter = 1, ResultAgainAfter = 3, LongResultPause = 15;
constexpr int ReadyTries = 15, QuickResultTries = 3;

int Seat(int value) { return value > 0 ? 1 : 0; }

bool IsAnotherAim(const PoolOnlinePacket& a, const PoolOnlinePacket& b)
{
    const auto moved = [](float x, float y) { return std::abs(x) + std::abs(y) > 0.004f; };
    return moved(a.aimX - b.aimX, a.aimY - b.aimY) || std::abs(a.power - b.power) > 0.012f ||
           moved(a.spinX - b.spinX, a.spinY - b.spinY) || moved(a.cueX - b.cueX, a.cueY - b.cueY) ||
           a.blackPocket != b.blackPocket || a.cueBallPlacementV1165 != b.cueBallPlacementV1165 ||
           a.cueBallPlacementConfirmedV1165 != b.cueBallPlacementConfirmedV1165;
}

CueStats RatingsIn(const PoolOnlinePacket& packet, const CueStats& otherwise)
{
    const auto rating = [](int sent, int unsent) { return sent < 0 ? unsent : std::min(sent, 8); };
    return {rating(packet.cuePower, otherwise.power), rating(packet.cueSpin, otherwise.spin),
            rating(packet.cueAim, otherwise.aim)};
}

} // namespace

PoolOnlinePacket OnlineMatch::Packet(const char* type) const
{
    PoolOnlinePacket packet;
    packet.type = type;
    packet.matchId = packet.match_id = matchId;
    packet.fromSeat = localSeat;
    return packet;
}

bool OnlineMatch::IsLinkLost() const { return HasActiveMatch() && !online.connection.IsReady(); }

double OnlineMatch::SecondsSince(int64_t serverTimeMs) const
{
    const double now = online.connection.ServerNowMs();
    return now > 0 && serverTimeMs > 0 ? std::max((now - double(serverTimeMs)) / 1000, 0.0) : 0;
}

void OnlineMatch::SetTurn(int seat)
{
    currentTurnSeat = Seat(seat);
    VRXPrefsV1::SetInt("VRX_ONLINE_TURN_SEAT", currentTurnSeat);
}

void OnlineMatch::TakeSeat(const PoolOnlinePacket& found)
{
    EndSessionLocal();
    matchId = found.matchId.empty() ? found.match_id : found.matchId;
    if (matchId.empty()) return;
    legendActiveTournament = found.tournamentID;
    LegendTournamentDefinition = found.tournamentCup;
    IsFriendlyRematchV181 = found.mode == "friendlyRematch";
    matchLevel = std::clamp(found.level, 1, 16); // a quick match may be at a lower one
    localSeat = Seat(found.seat);
    SetTurn(found.turnSeat);
    opponent = {found.isBot == 1,
                found.hasBotSkillPctV1 ? std::clamp(found.botSkillPctV1, 0, 100) : -1,
                std::clamp(found.opponentAccountLevel, 1, 100),
                engine::IsBlank(found.opponentName) ? "Online Player" : found.opponentName,
                found.cueId,
                RatingsIn(found, {8, 4, 4}),
                found.tablePrintId,
                found.opponentId,
                found.opponentCountry,
                found.opponentWinner,
                found.opponentMatchesWon,
                found.opponentMatchesLost,
                found.opponentBestScore};
    VRXPrefsV1::SetString("VRX_ONLINE_MATCH_ID", matchId);
    VRXPrefsV1::SetString("Vantrel.MatchId", matchId);
    VRXPrefsV1::SetInt("VRX_ONLINE_LOCAL_SEAT", localSeat);
    VRXPrefsV1::SetString("Vantrel.OpponentName", opponent.name);
    VRXPrefsV1::SetInt("Vantrel.OpponentLevel", opponent.level);
    VRXPrefsV1::SetString("VRX_ONLINE_OPPONENT_ID", found.opponentId);
    VRXPrefsV1::SetString("VRX_ONLINE_OPPONENT_COUNTRY", found.opponentCountry);
    VRXPrefsV1::Save();
    PoolAvatarSyncBridge::SetOpponentPayload(found.opponentAvatarPayload);
}

void OnlineMatch::BindTable(OnlineTable* newTable)
{
    table = newTable;
    if (!table || !HasActiveMatch()) return;
    if (matchStarted) return table->ApplyTurn(currentTurnSeat, 0, "");
    ready = Packet("ready");
    resends = 0;
    resendAt = Time::Real() + ReadyAgainAfter;
    online.connection.Send(*ready);
}

void OnlineMatch::PublishAim(const PoolOnlinePacket& aim)
{
    if (!matchStarted || !IsLocalTurn() || opponent.isBot || Time::Real() < nextAimAt || !IsAnotherAim(aim, lastAim))
        return;
    lastAim = aim;
    nextAimAt = Time::Real() + AimInterval;
    PoolOnlinePacket packet = aim;
    packet.type = "movestick";
    packet.matchId = packet.match_id = matchId;
    packet.fromSeat = localSeat;
    online.connection.Send(packet);
}

void OnlineMatch::PublishShot(PoolOnlinePacket shot, const std::string& before)
{
    if (!matchStarted || !IsLocalTurn()) return;
    shotId = std::to_string(localSeat) + "_" + engine::NewGuid() + "_" + std::to_string(++shots);
    shot.type = "shot";
    shot.matchId = shot.match_id = matchId;
    shot.fromSeat = localSeat;
    shot.idshoot = shotId;
    shot.stateJson = before;
    online.connection.Send(shot);
}

void OnlineMatch::PublishTurn(int nextSeat, const std::string& after)
{
    if (!matchStarted) return;
    const bool afterBot = opponent.isBot && !IsLocalTurn();
    if (!IsLocalTurn() && !afterBot) return; // only who shoots passes the turn on
    PoolOnlinePacket packet = Packet(afterBot ? "botTurn" : "switchPlayer");
    packet.turnSeat = Seat(nextSeat);
    packet.stateJson = after;
    if (!afterBot) {
        packet.idshoot = shotId.empty() ? std::to_string(localSeat) + "_timeout_" + engine::NewGuid() : shotId;
        packet.clear = packet.turnSeat != currentTurnSeat;
        packet.serverTime = int64_t(online.connection.ServerNowMs());
    }
    shotId.clear();
    handOff = packet;
    online.connection.Send(packet);
    SetTurn(nextSeat);
}

void OnlineMatch::PublishPrint(const std::string& tablePrintId)
{
    if (!matchStarted) return;
    PoolOnlinePacket packet = Packet("tablePrintUpdate");
    packet.tablePrintId = tablePrintId;
    online.connection.Send(packet);
}

void OnlineMatch::ReportResult(int winnerSeat, const std::string& reason, const std::string& after)
{
    if (!HasActiveMatch() || result) return;
    PoolOnlinePacket packet = Packet("gameWin");
    packet.winnerSeat = packet.winnerID = Seat(winnerSeat);
    packet.activePlayer = currentTurnSeat;
    packet.reason = engine::IsBlank(reason) ? "FINISHED" : reason;
    packet.stateJson = after;
    result = packet;
    resends = 0;
    resendAt = Time::Real() + ReadyAgainAfter;
    online.connection.Send(packet);
}

void OnlineMatch::GiveUp(const std::string& reason)
{
    if (!HasActiveMatch()) return;
    PoolOnlinePacket packet = Packet("gameWin");
    packet.giveup = true;
    packet.winnerSeat = packet.winnerID = 1 - localSeat;
    packet.activePlayer = currentTurnSeat;
    packet.reason = reason;
    online.connection.Send(packet);
}

void OnlineMatch::SendChat(const std::string& text)
{
    if (HasActiveMatch()) unsentChats.push_back(text);
}

void OnlineMatch::EndSessionLocal()
{
    unsentChats.clear();
    matchId.clear();
    legendActiveTournament.clear();
    LegendTournamentDefinition.clear();
    matchStarted = resuming = IsFriendlyRematchV181 = false;
    opponent = {};
    waiting.clear();
    shotId.clear();
    lastRemoteShot.clear();
    lastAim = {};
    handOff.reset();
    result.reset();
    ready.reset();
    for (const char* key : {"VRX_ONLINE_MATCH_ID", "Vantrel.MatchId", "VRX_ONLINE_LOCAL_SEAT", "VRX_ONLINE_TURN_SEAT"})
        VRXPrefsV1::DeleteKey(key);
    VRXPrefsV1::Save();
}

bool OnlineMatch::HandleMatchMessage(const PoolOnlinePacket& packet)
{
    const bool isFound = packet.type == "statusMatch" && packet.status == "getInfo";
    if (isFound && packet.mode == "friendlyRematch") { // both have agreed; the home shows it
        if (!HasActiveMatch() && packet.friendMode) TakeSeat(packet);
        return true;
    }
    if (isFound) {
        if (!online.IsSearching()) { // it crossed the player's cancel
            TakeSeat(packet);
            GiveUp("MATCH FOUND CANCEL");
            EndSessionLocal();
            return true;
        }
        TakeSeat(packet);
        online.FinishSearchWith(packet);
        return true;
    }
    if (packet.type == "error" && packet.reason == "match_not_resumable" && resuming && HasActiveMatch()) {
        resuming = false;
        if (table) table->ApplyResult(1 - localSeat, "DISCONNECT", ""); // the server has long counted it
        return true;
    }
    if (packet.type == "msg") {
        const std::string& said = engine::IsBlank(packet.val) ? packet.message : packet.val;
        if (packet.matchId == matchId && packet.fromSeat != localSeat) ChatReceived.Raise(said);
        return true;
    }
    const bool isOfMatch = packet.type == "statusMatch" || packet.type == "startMatch" || packet.type == "movestick" ||
                           packet.type == "shot" || packet.type == "switchPlayer" ||
                           packet.type == "tablePrintChanged" || packet.type == "changeStick";
    if (!isOfMatch) return false;
    if (!HasActiveMatch() || (packet.matchId != matchId && packet.match_id != matchId)) return true;
    if (packet.type == "startMatch")
        StartMatch(packet);
    else if (packet.type == "tablePrintChanged")
        opponent.tablePrintId = packet.tablePrintId;
    else if (packet.type == "changeStick")
        ChangeOpponentCue(packet);
    else if (packet.status == "resumeMatch")
        Resume(packet);
    else
        waiting.push_back(packet);
    return true;
}

void OnlineMatch::ChangeOpponentCue(const PoolOnlinePacket& packet)
{
    if (packet.fromSeat == localSeat) return;
    opponent.cueId = engine::IsBlank(packet.productID) ? packet.cueId : packet.productID;
    opponent.cue = RatingsIn(packet, VantrelGlobalCueDatabase::GetOrDefault(opponent.cueId));
}

void OnlineMatch::StartMatch(const PoolOnlinePacket& packet)
{
    ready.reset();
    if (matchStarted && (opponent.isBot || packet.reason != "TIMEOUT")) return; // said once more
    matchStarted = true;
    shotId.clear();
    handOff.reset();
    SetTurn(packet.turnSeat);
    if (table) table->ApplyTurn(currentTurnSeat, SecondsSince(packet.serverTime), "");
}

// After a lost link the server tells how things stand. A turn that was handed over meanwhile is told again.
void OnlineMatch::Resume(const PoolOnlinePacket& packet)
{
    resuming = false;
    matchStarted = packet.started;
    if (result) return Resend();
    if (handOff && Seat(packet.turnSeat) != currentTurnSeat) {
        online.connection.Send(*handOff);
        return;
    }
    if (opponent.isBot) return; // this device knows best
    waiting.clear();
    localSeat = Seat(packet.seat);
    SetTurn(packet.turnSeat);
    if (table) table->ApplyTurn(currentTurnSeat, SecondsSince(packet.serverTime), packet.stateJson);
}

// Messages of the other side wait for the balls of the stroke before them.
bool OnlineMatch::IsForNow(const PoolOnlinePacket& packet)
{
    if (packet.type == "statusMatch") return true; // the table holds a result as long as it must
    return table && !table->AreBallsRolling();
}

void OnlineMatch::Apply(const PoolOnlinePacket& packet)
{
    const bool isFromOwner = packet.fromSeat == currentTurnSeat && packet.fromSeat != localSeat;
    if (packet.type == "movestick") {
        if (isFromOwner && matchStarted) table->ApplyRemoteAim(packet);
    } else if (packet.type == "shot") {
        if (!isFromOwner || !matchStarted || packet.idshoot == lastRemoteShot) return;
        if (!std::isfinite(packet.aimX) || !std::isfinite(packet.aimY)) return;
        lastRemoteShot = packet.idshoot;
        table->ApplyRemoteShot(packet);
    } else if (packet.type == "switchPlayer") {
        if (!isFromOwner) return; // also what was said twice
        handOff.reset();
        result.reset(); // the shooter plays on
        SetTurn(packet.turnSeat);
        table->ApplyTurn(currentTurnSeat, SecondsSince(packet.serverTime), packet.stateJson);
    } else if (packet.status == "endMatch") {
        const int winner = packet.winnerSeat >= 0 ? packet.winnerSeat : packet.winnerID;
        result.reset();
        handOff.reset();
        if (winner < 0 || winner > 1) engine::LogWarning("A match ended without a winner: " + packet.reason);
        if (table && winner >= 0)
            table->ApplyResult(Seat(winner), packet.reason, packet.stateJson);
        else
            EndSessionLocal(); // nobody sits at it
    }
}

void OnlineMatch::UpdateOnlineMatch()
{
    if (!HasActiveMatch()) return;
    while (!waiting.empty() && IsForNow(waiting.front())) {
        const PoolOnlinePacket next = std::move(waiting.front());
        waiting.pop_front();
        Apply(next);
    }
    while (!unsentChats.empty() && online.connection.IsReady()) {
        PoolOnlinePacket chat = Packet("msg");
        chat.message = chat.val = unsentChats.front();
        online.connection.Send(chat);
        unsentChats.pop_front();
    }
    if (!online.connection.IsReady())
        Reconnect();
    else if ((ready || result) && Time::Real() >= resendAt)
        Resend();
}

void OnlineMatch::Reconnect()
{
    if (online.IsAccountSyncPending()) return;
    resuming = true;
    online.SyncAuthenticatedAccountV74([this](bool loaded, const std::string&) {
        if (!loaded || !HasActiveMatch()) return;
        PoolOnlinePacket packet = Packet("resumeMatch");
        packet.playerId = VantrelSocialAuthRuntime::Current().userId;
        online.connection.Send(packet);
    });
}

void OnlineMatch::Resend()
{
    ++resends;
    if (ready) {
        resendAt = Time::Real() + ReadyAgainAfter;
        if (resends <= ReadyTries) online.connection.Send(*ready);
    } else if (result) {
        resendAt = Time::Real() + (resends < QuickResultTries ? ResultAgainAfter : LongResultPause);
        online.connection.Send(*result);
    }
}
