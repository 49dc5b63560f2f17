#include "online/session/connection.h"

#include "device/account_session.h"
#include "device/remote_level_economy.h"
#include "device/server_address.h"
#include "device/server_clock.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/net/http.h"
#include "wire/addresses.h"
#include "wire/packet.h"

#include <algorithm>

using engine::Time;
using engine::WebSocket;
using Session = VantrelSocialAuthRuntime;

namespace {

constexpr double TokenSeconds = 18, PingEvery = 12, PingShownFor = 36, PatienceAfter429 = 62;
// The server waits ten seconds for a stroke whose time is over, and a new link takes one or two.
constexpr double PongWithin = 8;
constexpr float TicketSeconds = 8;
constexpr size_t LongestPong = 200;
constexpr int MessagesAFrame = 64; // a burst must not stall a frame
constexpr int64_t LatestServerTimeMs = 4'000'000'000'000;

bool IsTime(int64_t serverTimeMs) { return serverTimeMs > 0 && serverTimeMs < LatestServerTimeMs; }

// These two are looked for before a message is read.
std::string InQuotes(const char* type) { return '"' + std::string(type) + '"'; }
const std::string Pong = InQuotes(message::Pong), Authenticated = InQuotes(message::Authenticated);

} // namespace

void GameConnection::Open()
{
    if (ready || opening) return;
    opening = true;
    preparing = engine::Routines::Start(GetTicketAndConnect());
}

engine::Routine GameConnection::GetTicketAndConnect()
{
    if (!Session::HasAuthenticatedSession()) {
        Fail("Game server login is required.");
        co_return;
    }
    const auto fresh = std::make_shared<int>(-1); // the answer may come after this routine has ended
    Session::RefreshIdToken([fresh](bool ok) { *fresh = ok; });
    const double started = Time::Real();
    co_await engine::Until([&] { return *fresh >= 0 || Time::Real() - started > TokenSeconds; });
    if (*fresh != 1) {
        Fail(Session::IsExpired ? "Game login session expired. Please sign in again."
                                : "Game account service is unavailable. Please try again.");
        co_return;
    }

    engine::HttpRequest request{
        "POST", GameServerAddress::Url(GameServerAddress::IsThisComputer() ? address::TicketAtHome : address::Ticket)};
    request.headers = {{"Content-Type", "application/json"}, {"Authorization", "Bearer " + Session::Current().idToken}};
    request.body = "{}";
    request.timeoutSeconds = TicketSeconds;
    const auto transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    const engine::HttpReply& reply = transfer.Reply();
    if (!reply.Ok()) {
        if (reply.status == 429) {
            notBefore = std::max(notBefore, Time::Real() + PatienceAfter429);
            engine::LogWarning("VRX_WS_TICKET_429_BACKOFF_V25");
        }
        Fail("WebSocket ticket request failed. HTTP " + std::to_string(reply.status) +
             (reply.error.empty() ? "" : " | " + reply.error));
        co_return;
    }
    const auto answer = engine::FromJson<WsTicketResponseV85>(reply.body);
    if (!answer || !answer->ok || answer->ticket.empty()) {
        Fail("Server returned an invalid WebSocket ticket.");
        co_return;
    }
    ticket = answer->ticket;
    socket = std::make_unique<WebSocket>(WebSocket::Options{GameServerAddress::Socket(), GameServerAddress::Url()});
}

void GameConnection::Close()
{
    preparing.Stop();
    Drop();
}

void GameConnection::Drop()
{
    socket.reset();
    ticket.clear();
    opening = ready = false;
    PoolLevelEconomyRemoteV6::NoteLinkLost();
}

void GameConnection::Fail(const std::string& reason)
{
    Drop();
    Lost.Raise(reason.empty() ? "WebSocket error" : reason);
}

void GameConnection::Update()
{
    for (int i = 0; socket && i < MessagesAFrame; ++i) {
        const auto event = socket->TakeEvent();
        if (!event) break;
        switch (event->kind) {
        case WebSocket::Event::Kind::Opened: {
            socket->Send(engine::ToJson(PoolOnlinePacket{.type = message::Auth, .ticket = std::exchange(ticket, {})}));
            break;
        }
        case WebSocket::Event::Kind::Message:
            Take(event->text);
            break;
        case WebSocket::Event::Kind::ClosedByPeer:
            Fail("Online server connection closed.");
            break;
        case WebSocket::Event::Kind::Dropped:
            engine::LogWarning({"VANTREL ONLINE: ", event->text.empty() ? "WebSocket error" : event->text});
            Fail(event->text);
            break;
        }
    }
    const double now = Time::Outside();
    if (!ready) return;
    // A phone that changes its network is told nothing: the link just falls silent.
    if (pingSentAt > 0) {
        if (now - pingSentAt > PongWithin) Fail("The game server doesn't answer.");
        return;
    }
    if (now < nextPingAt) return;
    nextPingAt = now + PingEvery;
    pingSentAt = now;
    sentBeforePing = sent;
    socket->Send(std::string(HeartbeatText));
}

void GameConnection::CheckNow() { nextPingAt = 0; }

void GameConnection::Take(const std::string& message)
{
    const double now = Time::Outside();
    const bool mayBePong = message.size() < LongestPong && message.find(Pong) != message.npos;
    const auto pong = mayBePong ? engine::FromJson<PoolOnlinePacket>(message) : engine::Result<PoolOnlinePacket>{};
    if (pong && pong->type == message::Pong) {
        if (pingSentAt > 0) roundTripMs = float((now - pingSentAt) * 1000);
        if (IsTime(pong->serverTime)) {
            clockOffsetMs = now * 1000 - std::max(roundTripMs, 0.0f) / 2 - double(pong->serverTime);
            hasClock = isClockExact = true;
            ServerClock::Learn(int64_t(ServerNowMs()));
        }
        pongAt = now;
        pingSentAt = 0;
        arrived = sentBeforePing;
    }
    if (opening && message.find(Authenticated) != message.npos) {
        opening = false;
        ready = true;
        pingSentAt = 0;
        sent = arrived = 0;
        roundTripMs = -1;
        isClockExact = false;
        nextPingAt = now; // the first answer tells the server's time
        Ready.Raise();
        return;
    }
    Received.Raise(message);
}

// What a player does must not wait on a link that has died without a word until his turn is over.
bool GameConnection::SendText(const std::string& json)
{
    if (!ready) return false;
    CheckNow();
    return socket->Send(json);
}

bool GameConnection::Send(const PoolOnlinePacket& packet)
{
    if (!ready) return false;
    ++sent;
    if (packet.type == message::ShotState) {
        PoolOnlineShotStatePacket small;
        small.matchId = packet.matchId;
        small.match_id = packet.match_id;
        small.fromSeat = packet.fromSeat;
        small.seq = packet.seq;
        small.idshoot = packet.idshoot;
        small.serverTime = packet.serverTime;
        small.stateJson = packet.stateJson;
        return socket->Send(engine::ToJson(small));
    }
    const std::string json = ToShortJson(packet);
    return IsStream(packet.type) ? socket->Send(json) : SendText(json);
}

float GameConnection::PingMs() const
{
    return ready && roundTripMs >= 0 && Time::Outside() - pongAt <= PingShownFor ? roundTripMs : -1;
}

int64_t GameConnection::UnixNowMs() const { return hasClock ? int64_t(ServerNowMs()) : engine::UnixMilliseconds(); }

void GameConnection::ObserveServerClock(int64_t serverTimeMs)
{
    if (isClockExact || !IsTime(serverTimeMs)) return;
    const double offset = Time::Outside() * 1000 - double(serverTimeMs);
    if (!hasClock || offset < clockOffsetMs) clockOffsetMs = offset;
    hasClock = true;
    ServerClock::Learn(int64_t(ServerNowMs()));
}

double GameConnection::ServerNowMs() const { return hasClock ? Time::Outside() * 1000 - clockOffsetMs : 0; }
