#include "guest.h"

#include "engine/data/clock.h"
#include "wire/rules_number.h"
#include "wire/table_state.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>

namespace asio = boost::asio;

asio::awaitable<void> Guest::Live()
{
    asio::co_spawn(io, Beat(), asio::detached);
    while (true) {
        try {
            co_await Session();
        } catch (const std::exception&) { // the link was cut, or the server is gone for a moment
        }
        co_await Pause(io, SecondsAway());
    }
}

asio::awaitable<void> Guest::Session()
{
    if (account.userId.empty()) {
        const std::string body = engine::ToJson(ExchangeBody{"test:" + name, "nonce"});
        account = engine::FromJson<ResponseBody>(co_await Post("/auth/native/google", body)).record.value_or(account);
    }
    const std::string known = engine::ToJson(RefreshBody{account.refreshToken});
    const auto renewed = engine::FromJson<ResponseBody>(co_await Post("/auth/native/refresh", known));
    if (renewed && renewed->ok) account.idToken = renewed->idToken;
    const auto ticket = engine::FromJson<WsTicketResponseV85>(co_await Post("/ws-ticket", "{}"));
    const auto mine = link = std::make_shared<Link>(io);
    co_await mine->Open(port);

    PoolOnlinePacket auth, hello;
    auth.type = message::Auth;
    auth.ticket = ticket ? ticket->ticket : "";
    Send(auth);
    hello.type = message::Hello;
    hello.rulesNumber = RulesNumber;
    hello.authToken = account.idToken;
    hello.playerId = account.userId;
    hello.deviceId = name;
    hello.avatarPayload = avatar;
    Send(hello);
    while (!mine->IsClosed()) {
        const std::string text = co_await mine->Read();
        if (!mine->IsClosed()) Hear(text);
    }
}

asio::awaitable<void> Guest::Beat()
{
    constexpr double BeatSeconds = 4;
    while (true) {
        SendText(std::string(HeartbeatText));
        co_await Pause(io, BeatSeconds);
    }
}

asio::awaitable<std::string> Guest::Post(std::string path, std::string body)
{
    return ::Post(io, port, std::move(path), account.idToken, std::move(body));
}

PoolOnlinePacket Guest::Packet(const char* type) const
{
    PoolOnlinePacket packet;
    packet.type = type;
    packet.matchId = packet.match_id = match.matchId;
    packet.fromSeat = match.seat;
    packet.serverTime = engine::UnixMilliseconds();
    return packet;
}

PoolOnlinePacket Guest::WinBy(const std::string& stroke, const std::string& table) const
{
    PoolOnlinePacket win = Packet(message::Result);
    win.winnerSeat = win.winnerID = match.seat;
    win.reason = reason::Finished;
    win.idshoot = stroke;
    win.stateJson = table;
    return win;
}

void Guest::SendText(std::string text)
{
    if (IsLinked()) link->Send(std::move(text));
}

void Guest::Ask(const std::string& event, const TournamentRequest& request)
{
    SendText("{\"id\":" + std::to_string(++asked) + ",\"event\":\"" + event + "\",\"data\":" + engine::ToJson(request) +
             "}");
}

void Guest::SayReady(float scale)
{
    PoolOnlineTableState described{.pictureCorners = OnlineTableCorners, .balls = {{.number = 0}}};
    for (float& corner : described.pictureCorners) corner *= scale;
    PoolOnlinePacket ready = Packet(message::Ready);
    ready.stateJson = engine::ToJson(described);
    Send(ready);
    After(AskAgainSeconds, [this, id = match.matchId] {
        if (match.matchId == id && !hasStarted) SayReady();
    });
}

void Guest::After(double seconds, std::function<void()> act)
{
    const auto timer = std::make_shared<asio::steady_timer>(io, std::chrono::microseconds(int64_t(seconds * 1e6)));
    timer->async_wait([timer, act = std::move(act)](boost::system::error_code) { act(); });
}
