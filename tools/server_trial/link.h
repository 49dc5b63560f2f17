#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket.hpp>

#include <deque>
#include <memory>
#include <string>

// How a phone reaches the server on this computer. All throw when it is cut, or when the server is gone for a moment.
boost::asio::awaitable<void> Pause(boost::asio::io_context& io, double seconds);
boost::asio::awaitable<std::string> Post(boost::asio::io_context& io, int port, std::string path, std::string idToken,
                                         std::string body);

// One connection. What is sent on it waits its turn.
class Link : public std::enable_shared_from_this<Link> {
public:
    explicit Link(boost::asio::io_context& io) : socket(io), wake(io, boost::asio::steady_timer::time_point::max()) {}
    boost::asio::awaitable<void> Open(int port);
    boost::asio::awaitable<std::string> Read();
    void Send(std::string text);
    void Close(); // the socket closes at once
    void Lose();  // it stays open, but nobody reads it any more
    bool IsClosed() const { return closed; }

private:
    boost::asio::awaitable<void> Write();
    boost::beast::websocket::stream<boost::beast::tcp_stream> socket;
    boost::beast::flat_buffer buffer;
    boost::asio::steady_timer wake;
    std::deque<std::string> unsent;
    bool closed = false;
};
