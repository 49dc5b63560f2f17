#include "engine/net/web_socket.h"

#include "engine/data/text.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <atomic>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <variant>

namespace engine {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using Tcp = asio::ip::tcp;
using Plain = websocket::stream<beast::tcp_stream>;
using Secure = websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

constexpr auto LastWords = std::chrono::seconds(5);

struct Address {
    bool secure = false;
    std::string host, port, path;
};

std::optional<Address> Parse(const std::string& url)
{
    Address address;
    address.secure = url.starts_with("wss://");
    if (!address.secure && !url.starts_with("ws://")) return {};
    const size_t start = address.secure ? 6 : 5, slash = std::min(url.find('/', start), url.size());
    const std::string authority = url.substr(start, slash - start);
    const size_t colon = authority.rfind(':');
    address.host = authority.substr(0, colon);
    address.port = colon == authority.npos ? (address.secure ? "443" : "80") : authority.substr(colon + 1);
    address.path = slash < url.size() ? url.substr(slash) : "/";
    return address;
}

} // namespace

// Lives on its own thread until the last of its work is done; the game's side only fills and empties queues.
struct WebSocket::Link {
    enum class State : uint8_t { Connecting, Open, Closed };
    Options options;
    asio::io_context context{1};
    asio::ssl::context tls{asio::ssl::context::tls_client};
    Tcp::resolver resolver{context};
    std::variant<std::monostate, Plain, Secure> stream;
    beast::flat_buffer incoming;
    std::deque<std::string> sending; // the thread's; the first is on its way
    asio::steady_timer patience{context};
    bool isGreeted = false; // the thread's, as is the next: the peer takes messages
    bool isLeaving = false; // nobody is left on the game's side
    std::atomic<State> state{State::Connecting};
    std::mutex mutex;
    std::deque<Event> events; // guarded

    void Tell(Event event)
    {
        const std::lock_guard lock(mutex);
        events.push_back(std::move(event));
    }

    void Drop(const std::string& reason)
    {
        if (state.exchange(State::Closed) != State::Closed) Tell({Event::Kind::Dropped, reason});
    }

    template <class Call>
    void WithStream(Call call)
    {
        if (auto* plain = std::get_if<Plain>(&stream))
            call(*plain);
        else if (auto* secure = std::get_if<Secure>(&stream))
            call(*secure);
    }

    void Connect()
    {
        const auto address = Parse(options.url);
        if (!address) return Drop("not a socket address");
        resolver.async_resolve(
            address->host, address->port,
            [this, address = *address](beast::error_code error, Tcp::resolver::results_type found) {
                if (error) return Drop(error.message());
                if (address.secure) {
                    tls.set_default_verify_paths();
                    auto& secure = stream.emplace<Secure>(asio::make_strand(context), tls);
                    secure.next_layer().set_verify_mode(asio::ssl::verify_peer);
                    secure.next_layer().set_verify_callback(asio::ssl::host_name_verification(address.host));
                    SSL_set_tlsext_host_name(secure.next_layer().native_handle(), address.host.c_str());
                    Reach(secure, address, found);
                } else {
                    Reach(stream.emplace<Plain>(asio::make_strand(context)), address, found);
                }
            });
    }

    template <class Stream>
    void Reach(Stream& socket, const Address& address, const Tcp::resolver::results_type& found)
    {
        auto& tcp = beast::get_lowest_layer(socket);
        tcp.expires_after(std::chrono::milliseconds(int(options.connectSeconds * 1000)));
        tcp.async_connect(found, [this, &socket, address](beast::error_code error, const Tcp::endpoint&) {
            if (error) return Drop(error.message());
            if constexpr (std::is_same_v<Stream, Secure>)
                socket.next_layer().async_handshake(asio::ssl::stream_base::client,
                                                    [this, &socket, address](beast::error_code error) {
                                                        if (error) return Drop(error.message());
                                                        Greet(socket, address);
                                                    });
            else
                Greet(socket, address);
        });
    }

    template <class Stream>
    void Greet(Stream& socket, const Address& address)
    {
        beast::get_lowest_layer(socket).expires_never(); // the socket has its own clocks
        // A stroke doesn't wait until the peer has confirmed the cue's last picture.
        beast::error_code gone;
        beast::get_lowest_layer(socket).socket().set_option(Tcp::no_delay(true), gone);
        const auto seconds = [](float s) { return std::chrono::milliseconds(int(s * 1000)); };
        socket.set_option(websocket::stream_base::timeout{seconds(options.connectSeconds),
                                                          seconds(options.keepAliveSeconds * 2), true});
        socket.set_option(websocket::stream_base::decorator([origin = options.origin](websocket::request_type& r) {
            if (!origin.empty()) r.set(beast::http::field::origin, origin);
        }));
        socket.read_message_max(options.mostUnits * 4); // a unit is at most three bytes
        const bool usual = address.port == (address.secure ? "443" : "80");
        socket.async_handshake(usual ? address.host : address.host + ":" + address.port, address.path,
                               [this, &socket](beast::error_code error) {
                                   if (error) return Drop(error.message());
                                   socket.text(true);
                                   State connecting = State::Connecting;
                                   if (!state.compare_exchange_strong(connecting, State::Open)) return;
                                   Tell({Event::Kind::Opened, {}});
                                   isGreeted = true;
                                   Read(socket);
                                   if (!sending.empty()) Write(socket);
                               });
    }

    template <class Stream>
    void Read(Stream& socket)
    {
        socket.async_read(incoming, [this, &socket](beast::error_code error, size_t) {
            if (error == websocket::error::closed) {
                if (state.exchange(State::Closed) != State::Closed)
                    Tell({Event::Kind::ClosedByPeer, std::string(socket.reason().reason.c_str()),
                          int(socket.reason().code)});
                return;
            }
            if (error) return Drop(error.message());
            std::string text = beast::buffers_to_string(incoming.data());
            incoming.consume(incoming.size());
            if (Utf16Length(text) > options.mostUnits) return Drop("message too long");
            Tell({Event::Kind::Message, std::move(text)});
            Read(socket);
        });
    }

    template <class Stream>
    void Write(Stream& socket)
    {
        socket.async_write(asio::buffer(sending.front()), [this, &socket](beast::error_code error, size_t) {
            if (error) {
                sending.clear();
                Drop(error.message());
            } else {
                sending.pop_front();
            }
            if (!sending.empty()) return Write(socket);
            if (isLeaving) context.stop();
        });
    }

    void Leave()
    {
        if (sending.empty()) return context.stop();
        isLeaving = true;
        patience.expires_after(LastWords);
        patience.async_wait([this](beast::error_code) { context.stop(); });
    }
};

WebSocket::WebSocket(Options options) : link(std::make_shared<Link>())
{
    link->options = std::move(options);
    link->Connect();
    // The thread keeps the link alive, so that ending it never waits for the network.
    std::thread([link = link] {
        const auto working = asio::make_work_guard(link->context);
        link->context.run();
    }).detach();
}

WebSocket::~WebSocket()
{
    const auto last = link->state.exchange(Link::State::Closed);
    if (last == Link::State::Open)
        asio::post(link->context, [link = link.get()] { link->Leave(); });
    else
        link->context.stop();
}

std::optional<WebSocket::Event> WebSocket::TakeEvent()
{
    const std::lock_guard lock(link->mutex);
    if (link->events.empty()) return {};
    Event event = std::move(link->events.front());
    link->events.pop_front();
    return event;
}

bool WebSocket::Send(std::string text)
{
    if (link->state == Link::State::Closed) return false;
    asio::post(link->context, [link = link.get(), text = std::move(text)]() mutable {
        link->sending.push_back(std::move(text));
        if (link->sending.size() == 1 && link->isGreeted) link->WithStream([&](auto& socket) { link->Write(socket); });
    });
    return true;
}

} // namespace engine
