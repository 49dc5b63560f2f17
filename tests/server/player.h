#pragma once

#include "server/game_server.h"
#include "wire/packet.h"
#include "wire/rules_number.h"
#include "wire/sign_in.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

// A phone that follows a script: it speaks the game's own records in JSON, over real sockets or straight into the
// server's rooms.
class Player {
public:
    virtual ~Player() = default;

    virtual server::Reply Ask(const server::Request& request) = 0;
    virtual void Connect() = 0;
    virtual void Write(const std::string& text) = 0;
    virtual std::optional<std::string> Read() = 0; // none: nothing came, or the link is closed
    virtual void Cut() = 0;                        // without a word

    void SignIn(const std::string& name);
    void Enter(const std::string& name); // signs in, connects, and is welcomed
    PoolOnlinePacket Hello();            // connects once more; the answer to the hello
    void SayHello(int rulesNumber);      // likewise, with a game of that age; the answer may be a refusal
    std::string Post(const std::string& path, const std::string& body = "{}");

    void Send(PoolOnlinePacket packet); // filled with the match and the seat, unless they are given
    void Send(const std::string& type) { Send(Packet(type)); }
    static PoolOnlinePacket Packet(const std::string& type)
    {
        PoolOnlinePacket packet;
        packet.type = type;
        packet.rulesNumber = RulesNumber; // a hello asks for it
        return packet;
    }

    // Reads on until that message comes; a missing one is an empty packet and a failed test.
    PoolOnlinePacket Await(const std::string& type, const std::string& status = "");
    std::vector<PoolOnlinePacket> Everything(); // that has come by now

    // Longer steps of a match.
    void Search(int level);
    void TakeSeat(const PoolOnlinePacket& found) { match = found; }
    void Stroke(int next, const std::string& id, const std::string& table); // a shot and its hand-off
    PoolOnlinePacket Win(int winner, const std::string& reason = "FINISHED");

    ResponseBody account;
    std::string device = "first";
    bool comesByItself = false; // nobody looks at it
    bool isTouched = false;     // the next hello follows from a key
    PoolOnlinePacket match;     // as the server announced it
    int64_t coins = 0, winnerPoints = 0;
    std::string publicId;

private:
    void Note(const PoolOnlinePacket& packet);
};

// The server's rooms without sockets, on a clock that the test moves.
class Rooms {
public:
    Rooms();
    ~Rooms();
    void Pass(double seconds); // in small steps, as the running server does; connected phones send their heartbeats
    void Restart();            // as after a killed process: only what is on disk remains

    int64_t now = 1'800'000'000'000;
    int64_t aheadMs = 0; // the machine's clock, which is wrong
    std::unique_ptr<server::GameServer> server;
    std::set<server::Link*> links;
    const std::string data;
};

// Another program holds the server's database: nothing can be written as long as this lives.
class LockedDatabase {
public:
    explicit LockedDatabase(const Rooms& rooms) : database(rooms.data + "/server.db"), lock(database) {}

private:
    server::Database database;
    server::Transaction lock;
};

class DirectPlayer : public Player {
public:
    explicit DirectPlayer(Rooms& rooms) : rooms(rooms) {}
    ~DirectPlayer() override;
    server::Reply Ask(const server::Request& request) override { return rooms.server->Answer(request); }
    void Connect() override;
    void Write(const std::string& text) override;
    std::optional<std::string> Read() override;
    void Cut() override;
    bool IsClosed() const { return !link || link->closed; }

private:
    struct Cable : server::Link {
        Cable() : Link("test") {}
        void Send(std::string text) override
        {
            if (!closed && !text.starts_with("{\"type\":\"pong\"")) arrived.push_back(std::move(text));
        }
        void Close() override { closed = true; }
        std::deque<std::string> arrived;
        bool closed = false;
    };
    Rooms& rooms;
    std::unique_ptr<Cable> link;
};
