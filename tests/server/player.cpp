#include "server/player.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

void Player::SignIn(const std::string& name)
{
    const auto reply = engine::FromJson<ResponseBody>(
        Post("/auth/native/google", engine::ToJson(ExchangeBody{"test:" + name, "nonce"})));
    ASSERT_TRUE(reply && reply->ok) << name;
    account = *reply;
}

std::string Player::Post(const std::string& path, const std::string& body)
{
    if (!path.starts_with("/auth/")) { // phones renew their token before each request
        const std::string refresh = engine::ToJson(RefreshBody{account.refreshToken});
        if (const auto renewed =
                engine::FromJson<ResponseBody>(Ask({"POST", "/auth/native/refresh", "", refresh}).body);
            renewed && renewed->ok)
            account.idToken = renewed->idToken;
    }
    return Ask({"POST", path, account.idToken, body}).body;
}

void Player::Enter(const std::string& name)
{
    SignIn(name);
    Hello();
}

PoolOnlinePacket Player::Hello()
{
    SayHello(RulesNumber);
    return Await("helloAck");
}

void Player::SayHello(int rulesNumber)
{
    const auto ticket = engine::FromJson<WsTicketResponseV85>(Post("/ws-ticket"));
    EXPECT_TRUE(ticket && ticket->ok);
    Connect();
    PoolOnlinePacket auth = Packet("auth");
    if (ticket) auth.ticket = ticket->ticket;
    Send(auth);
    Await("authenticated");
    PoolOnlinePacket hello = Packet("hello");
    hello.rulesNumber = rulesNumber;
    hello.authToken = account.idToken;
    hello.playerId = account.userId;
    hello.playerName = account.displayName;
    hello.deviceId = device;
    hello.re = comesByItself;
    hello.touched = std::exchange(isTouched, false);
    hello.profile.country = "Germany";
    hello.cueId = hello.cueResource = "cue_cornerPub";
    Send(hello);
}

void Player::Send(PoolOnlinePacket packet)
{
    if (packet.matchId.empty()) packet.matchId = packet.match_id = match.matchId;
    if (packet.fromSeat < 0) packet.fromSeat = match.seat;
    Write(engine::ToJson(packet));
}

void Player::Note(const PoolOnlinePacket& packet)
{
    if (packet.type != "helloAck" && packet.type != "accountLiveUpdate" && packet.type != "walletSettled") return;
    EXPECT_EQ(packet.playerId, account.userId);
    coins = packet.coins;
    winnerPoints = packet.winner;
    publicId = packet.publicId;
}

PoolOnlinePacket Player::Await(const std::string& type, const std::string& status)
{
    std::string seen;
    while (const auto text = Read()) {
        const auto packet = engine::FromJson<PoolOnlinePacket>(*text);
        if (!packet) continue;
        Note(*packet);
        if (packet->type == type && (status.empty() || packet->status == status)) return *packet;
        seen += " " + packet->type + packet->status + packet->reason;
    }
    ADD_FAILURE() << account.displayName << " waited for " << type << " " << status << ", came:" << seen;
    return {};
}

std::vector<PoolOnlinePacket> Player::Everything()
{
    std::vector<PoolOnlinePacket> all;
    while (const auto text = Read())
        if (auto packet = engine::FromJson<PoolOnlinePacket>(*text)) {
            Note(*packet);
            all.push_back(std::move(*packet));
        }
    return all;
}

void Player::Search(int level)
{
    match = {};
    PoolOnlinePacket join = Packet("joinMatch");
    join.level = join.levelID = level;
    Send(join);
}

void Player::Stroke(int next, const std::string& id, const std::string& table)
{
    PoolOnlinePacket shot = Packet("shot");
    shot.idshoot = id;
    shot.power = 1.1f;
    Send(shot);
    PoolOnlinePacket handOff = Packet("switchPlayer");
    handOff.idshoot = id;
    handOff.turnSeat = next;
    handOff.stateJson = table;
    Send(handOff);
}

PoolOnlinePacket Player::Win(int winner, const std::string& reason)
{
    PoolOnlinePacket win = Packet("gameWin");
    win.winnerSeat = win.winnerID = winner;
    win.reason = reason;
    Send(win);
    return Await("statusMatch", "endMatch");
}

Rooms::Rooms() : data(BUILD_FOLDER "/test-rooms-" + std::to_string(getpid()))
{
    std::filesystem::remove_all(data);
    Restart();
}

Rooms::~Rooms()
{
    server.reset();
    std::filesystem::remove_all(data);
}

void Rooms::Restart()
{
    server.reset();
    links.clear();
    server = std::make_unique<server::GameServer>(
        server::GameServer::Place{data, std::string(SOURCE_FOLDER) + "/assets", true, true},
        [this] { return now + aheadMs; }, [this] { return now; });
}

void Rooms::Pass(double seconds)
{
    for (int64_t end = now + int64_t(seconds * 1000); now < end;) {
        now = std::min<int64_t>(now + 500, end);
        if (now % 12000 < 500)
            for (server::Link* link : links) server->sessions.Received(*link, HeartbeatText);
        server->clock.RunDueTasks();
    }
}

DirectPlayer::~DirectPlayer()
{
    if (link) Cut();
}

void DirectPlayer::Connect()
{
    if (link) Cut();
    link = std::make_unique<Cable>();
    rooms.links.insert(link.get());
    rooms.server->sessions.Opened(*link);
}

void DirectPlayer::Write(const std::string& text)
{
    if (link->closed) return;
    rooms.server->sessions.Received(*link, text);
}

std::optional<std::string> DirectPlayer::Read()
{
    if (link->arrived.empty()) return std::nullopt;
    std::string text = std::move(link->arrived.front());
    link->arrived.pop_front();
    return text;
}

void DirectPlayer::Cut()
{
    rooms.links.erase(link.get());
    rooms.server->sessions.Closed(*link);
    link->closed = true;
}
