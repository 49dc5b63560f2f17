#include "link.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/http.hpp>

#include <utility>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;

namespace {

asio::ip::tcp::endpoint Here(int port) { return {asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}; }

} // namespace

asio::awaitable<void> Pause(asio::io_context& io, double seconds)
{
    asio::steady_timer timer(io, std::chrono::microseconds(int64_t(seconds * 1e6)));
    co_await timer.async_wait(use_awaitable);
}

asio::awaitable<std::string> Post(asio::io_context& io, int port, std::string path, std::string idToken,
                                  std::string body)
{
    beast::tcp_stream stream(io);
    stream.expires_after(std::chrono::seconds(20));
    co_await stream.async_connect(Here(port), use_awaitable);
    http::request<http::string_body> request(http::verb::post, path, 11);
    request.set(http::field::host, "127.0.0.1");
    request.set(http::field::authorization, "Bearer " + idToken);
    request.body() = std::move(body);
    request.prepare_payload();
    co_await http::async_write(stream, request, use_awaitable);
    beast::flat_buffer answered;
    http::response<http::string_body> answer;
    co_await http::async_read(stream, answered, answer, use_awaitable);
    co_return answer.body();
}

asio::awaitable<void> Link::Open(int port)
{
    beast::get_lowest_layer(socket).expires_after(std::chrono::seconds(10));
    co_await beast::get_lowest_layer(socket).async_connect(Here(port), use_awaitable);
    beast::get_lowest_layer(socket).expires_never();
    beast::get_lowest_layer(socket).socket().set_option(asio::ip::tcp::no_delay(true));
    co_await socket.async_handshake("127.0.0.1", "/ws", use_awaitable);
    asio::co_spawn(wake.get_executor(), Write(), asio::detached);
}

asio::awaitable<std::string> Link::Read()
{
    buffer.clear();
    co_await socket.async_read(buffer, use_awaitable);
    co_return std::string(static_cast<const char*>(buffer.data().data()), buffer.size());
}

asio::awaitable<void> Link::Write()
{
    const auto self = shared_from_this();
    boost::system::error_code error;
    while (!closed && !error) {
        if (unsent.empty()) {
            boost::system::error_code woken;
            co_await wake.async_wait(asio::redirect_error(use_awaitable, woken));
            continue;
        }
        const std::string text = std::move(unsent.front());
        unsent.pop_front();
        co_await socket.async_write(asio::buffer(text), asio::redirect_error(use_awaitable, error));
    }
}

void Link::Send(std::string text)
{
    unsent.push_back(std::move(text));
    wake.cancel();
}

void Link::Close()
{
    closed = true;
    wake.cancel();
    beast::get_lowest_layer(socket).close();
}

void Link::Lose()
{
    closed = true;
    wake.cancel();
    beast::get_lowest_layer(socket).cancel();
}
