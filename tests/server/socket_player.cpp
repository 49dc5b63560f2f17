#include "server/socket_player.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

struct SocketPlayer::Socket {
    asio::io_context io;
    beast::websocket::stream<beast::tcp_stream> stream{io};
    beast::flat_buffer buffer;
    bool isReading = false, hasCome = false;

    // Phones speak all the time, and the server drops who falls silent: also one who waits here for another's game to
    // open.
    std::mutex inUse;
    std::condition_variable_any leaving;
    std::jthread voice{[this](const std::stop_token& end) {
        std::unique_lock lock(inUse);
        while (!leaving.wait_for(lock, end, std::chrono::seconds(20), [&] { return end.stop_requested(); }))
            Write("{}"); // it asks for nothing
    }};

    void Write(const std::string& text)
    {
        beast::error_code error; // a closed link shows when something is awaited
        if (stream.is_open()) stream.write(asio::buffer(text), error);
    }
};

SocketPlayer::SocketPlayer(const Program& program) : program(program) {}
SocketPlayer::~SocketPlayer() = default;

server::Reply SocketPlayer::Ask(const server::Request& request)
{
    asio::io_context io;
    beast::tcp_stream stream(io);
    stream.connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(program.port)});
    http::request<http::string_body> message(http::string_to_verb(request.method), request.path, 11);
    message.set(http::field::host, "127.0.0.1");
    if (!request.idToken.empty()) message.set(http::field::authorization, "Bearer " + request.idToken);
    message.body() = request.body;
    message.prepare_payload();
    http::write(stream, message);
    beast::flat_buffer buffer;
    http::response<http::string_body> answer;
    http::read(stream, buffer, answer);
    return {int(answer.result_int()), answer.body()};
}

void SocketPlayer::Connect()
{
    socket = std::make_unique<Socket>();
    const std::lock_guard lock(socket->inUse);
    beast::get_lowest_layer(socket->stream)
        .connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(program.port)});
    socket->stream.set_option(beast::websocket::stream_base::decorator([this](beast::websocket::request_type& request) {
        if (!origin.empty()) request.set(http::field::origin, origin);
    }));
    socket->stream.handshake("127.0.0.1:" + std::to_string(program.port), "/ws");
}

void SocketPlayer::Write(const std::string& text)
{
    const std::lock_guard lock(socket->inUse);
    socket->Write(text);
}

// Whoever has no patience left goes on with the same message later.
std::optional<std::string> SocketPlayer::Read()
{
    const std::lock_guard lock(socket->inUse);
    if (!std::exchange(socket->isReading, true))
        socket->stream.async_read(socket->buffer, [here = socket.get()](beast::error_code error, size_t) {
            here->hasCome = !error;
            here->isReading = false;
        });
    socket->io.restart();
    socket->io.run_for(patience);
    if (socket->isReading || !std::exchange(socket->hasCome, false)) return std::nullopt;
    std::string text = beast::buffers_to_string(socket->buffer.data());
    socket->buffer.clear();
    return text;
}

bool SocketPlayer::IsConnected() const { return socket && socket->stream.is_open(); }
void SocketPlayer::Cut()
{
    const std::lock_guard lock(socket->inUse);
    beast::get_lowest_layer(socket->stream).close();
}
