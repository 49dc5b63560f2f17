/*
 * Stands between a game and the server, takes the game's connections and carries bytes both ways.
 * Each link has two loops, one for each direction, which pass the door's current way before they
 * write. Turn changes that way, marks or closes the links and wakes whoever waits. Delays follow
 * the match's time of Clockwork instead of the real one.
 */
#include "door.h"

#include "wire/packet.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>

#include <array>
#include <string>
#include <string_view>
#include <utility>

namespace asio = boost::asio;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

// The door waits four times as long before the loss as it holds the heartbeat back, so the
// heartbeat can get through first.
constexpr double Late = 1.5, Moment = 0.05, HeartbeatPasses = 4 * Moment;
constexpr size_t HeartbeatBytes = HeartbeatText.size() + 6; // in a frame of its own
// The server knows from now on that the phone is back.
const std::string Welcome = '"' + std::string(message::Welcome) + '"';

tcp::endpoint Here(int port) { return {asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}; }

} // namespace

// Port 0 lets the system choose a free one, which Port() then tells. The server's port is kept as
// a reference and read anew for each link.
Door::Door(asio::io_context& io, Clockwork& time, const int& serverPort)
    : io(io), time(time), serverPort(serverPort), acceptor(io, Here(0))
{
    asio::co_spawn(io, Accept(), asio::detached);
}

asio::awaitable<void> Door::Pause(double seconds)
{
    // This timer never ends by itself; Clockwork cancels it when the match's time has come. The
    // shared pointer keeps it alive for both sides, and the redirected error keeps the cancelling
    // from throwing.
    const auto timer = std::make_shared<asio::steady_timer>(io, asio::steady_timer::time_point::max());
    time.After(seconds, [timer] { timer->cancel(); });
    boost::system::error_code woken;
    co_await timer->async_wait(asio::redirect_error(use_awaitable, woken));
}

asio::awaitable<void> Door::UntilPassable(const Link& link)
{
    boost::system::error_code woken;
    // Each turn of the door wakes all who wait, even one from Silent to Lost, so the way is
    // checked again.
    while (!link.isDead && (way == Way::Silent || way == Way::Lost))
        co_await hasTurned.async_wait(asio::redirect_error(use_awaitable, woken));
}

void Door::Close(Link& link)
{
    boost::system::error_code ignored;
    link.phone.close(ignored);
    link.server.close(ignored);
}

void Door::Turn(Way to)
{
    const auto shuts = [](Way which) { return which != Way::Open && which != Way::Slow; };
    // Slow counts as open here: going from Open to Slow tells nobody.
    if (shuts(way) != shuts(to)) turned(shuts(to));
    way = to;
    for (const auto& link : links) {
        if (way == Way::Cut) Close(*link);
        // The sockets stay open, so that the phone gets no sign of the loss.
        if (way == Way::Lost) link->isDead = true;
    }
    // Cancelling leaves the timer's far end as it is, so it can be waited for again.
    hasTurned.cancel();
}

void Door::Turn(Way to, double seconds)
{
    Turn(to);
    time.After(seconds, [this] { Turn(Way::Open); });
}

asio::awaitable<void> Door::Accept()
{
    while (true) {
        Socket phone = co_await acceptor.async_accept(use_awaitable);
        const auto link = std::make_shared<Link>(std::move(phone), Socket(io));
        if (way != Way::Cut) asio::co_spawn(io, Serve(link), asio::detached);
    }
}

asio::awaitable<void> Door::Serve(std::shared_ptr<Link> link)
{
    links.insert(link);
    co_await UntilPassable(*link);
    boost::system::error_code error;
    co_await link->server.async_connect(Here(serverPort), asio::redirect_error(use_awaitable, error));
    if (error) {
        Close(*link);
        links.erase(link);
        co_return;
    }
    for (Socket* socket : {&link->phone, &link->server}) socket->set_option(tcp::no_delay(true), error);
    asio::co_spawn(io, Carry(link, link->phone, link->server), asio::detached);
    co_await Carry(link, link->server, link->phone);
    links.erase(link);
}

asio::awaitable<void> Door::Carry(std::shared_ptr<Link> link, Socket& from, Socket& to)
{
    std::array<char, 1 << 16> data;
    boost::system::error_code error;
    while (true) {
        const size_t size =
            co_await from.async_read_some(asio::buffer(data), asio::redirect_error(use_awaitable, error));
        if (way == Way::Slow) co_await Pause(Late);
        // This must come before the write: turning to Lost marks the link dead, so the welcome
        // just read is dropped. The exchange sets silence to 0, and it happens only once.
        if (silence > 0 && std::string_view(data.data(), size).find(Welcome) != std::string_view::npos) {
            if (letsHeartbeatPass) co_await Pause(HeartbeatPasses);
            Turn(Way::Lost, std::exchange(silence, 0));
        }
        co_await UntilPassable(*link); // nor is it heard that the other end has closed
        if (error) break;
        // A dead link is still read and its bytes thrown away, until the sender closes or fails.
        if (link->isDead) continue;
        size_t sent = 0;
        if (silence > 0 && letsHeartbeatPass && &from == &link->phone && size >= HeartbeatBytes) {
            // It leaves together with the hello, and comes a moment after it.
            sent = co_await asio::async_write(to, asio::buffer(data, size - HeartbeatBytes),
                                              asio::redirect_error(use_awaitable, error));
            co_await Pause(Moment);
        }
        // Only what has not left yet is written; without a held-back heartbeat `sent` is 0 and
        // that is everything.
        co_await asio::async_write(to, asio::buffer(data, size) + sent, asio::redirect_error(use_awaitable, error));
        if (error) break;
    }
    // On a dead link each direction closes only its own source, so the other end does not learn of
    // it.
    if (link->isDead)
        from.close(error);
    else
        Close(*link);
}
