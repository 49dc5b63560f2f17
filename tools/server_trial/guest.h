#pragma once

#include "link.h"
#include "wire/packet.h"
#include "wire/sign_in.h"
#include "wire/tournaments.h"

#include <functional>
#include <memory>
#include <string>

// What each phone does that is no real game: it signs in, says hello, and comes back when its link was lost.
class Guest {
public:
    Guest(boost::asio::io_context& io, const int& port, std::string name) : name(std::move(name)), io(io), port(port) {}
    virtual ~Guest() = default;
    boost::asio::awaitable<void> Live(); // without end

    PoolOnlinePacket Packet(const char* type) const; // of the match in which it sits
    PoolOnlinePacket WinBy(const std::string& stroke, const std::string& table) const;
    void Send(const PoolOnlinePacket& packet) { SendText(engine::ToJson(packet)); }
    void SendText(std::string text); // nobody hears it without a link
    void Ask(const std::string& event, const TournamentRequest& request = {});
    void SayReady(float scale = 1); // of the table, as this phone shows it; again and again, until the match begins
    void After(double seconds, std::function<void()> act);

    const std::string name;
    PoolOnlinePacket match; // the one in which it sits, as the server has announced it

protected:
    static constexpr double AskAgainSeconds = 2;
    // How answers and news come.
    template <class Data>
    struct Told {
        std::string event;
        int id = 0;
        Data data;
        RECORD(Told, event, id, data)
    };

    boost::asio::awaitable<std::string> Post(std::string path, std::string body);
    virtual void Hear(const std::string& text) = 0;
    virtual double SecondsAway() = 0; // between two links
    bool IsLinked() const { return link && !link->IsClosed(); }

    boost::asio::io_context& io;
    const int& port;
    std::shared_ptr<Link> link;
    std::string avatar; // that it shows the others
    bool hasStarted = false;
    int asked = 0; // questions, each with its number

private:
    boost::asio::awaitable<void> Session();
    boost::asio::awaitable<void> Beat();
    ResponseBody account;
};
