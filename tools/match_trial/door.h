#pragma once

#include "clockwork.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>

#include <functional>
#include <memory>
#include <set>
#include <utility>

// The only way of a game to the server. It can be shut, and then the game finds out as a phone does that has no
// network.
class Door {
public:
    enum class Way {
        Open,
        Cut,    // all links end, and none can be opened
        Silent, // nothing passes; what was sent arrives when the way is open again
        Lost,   // the same, but the links of before stay dead: the phone has another address by then
        Slow,   // everything passes late
    };

    Door(boost::asio::io_context& io, Clockwork& time, const int& serverPort);
    int Port() const { return acceptor.local_endpoint().port(); }
    void Turn(Way way);
    void Turn(Way way, double seconds);                    // then it is open again
    std::function<void(bool isShut)> turned = [](bool) {}; // when that changes
    // As soon as the phone is back, it loses its network once more, for so many seconds: before it has read the
    // welcome, and perhaps after its first heartbeat.
    void LoseAgain(double seconds, bool afterHeartbeat)
    {
        silence = seconds;
        letsHeartbeatPass = afterHeartbeat;
    }

private:
    using Socket = boost::asio::ip::tcp::socket;
    struct Link {
        Link(Socket phone, Socket server) : phone(std::move(phone)), server(std::move(server)) {}
        Socket phone, server;
        bool isDead = false;
    };
    boost::asio::awaitable<void> Accept();
    boost::asio::awaitable<void> Serve(std::shared_ptr<Link> link);
    boost::asio::awaitable<void> Carry(std::shared_ptr<Link> link, Socket& from, Socket& to);
    boost::asio::awaitable<void> UntilPassable(const Link& link);
    boost::asio::awaitable<void> Pause(double seconds);
    void Close(Link& link);

    boost::asio::io_context& io;
    Clockwork& time;
    const int& serverPort;
    boost::asio::ip::tcp::acceptor acceptor;
    std::set<std::shared_ptr<Link>> links;
    boost::asio::steady_timer hasTurned{io, boost::asio::steady_timer::time_point::max()}; // whoever waits is woken
    Way way = Way::Open;
    double silence = 0;
    bool letsHeartbeatPass = false;
};
