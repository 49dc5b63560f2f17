// Requests and sockets against a server on this computer that also misbehaves.
#include "engine/core/frame.h"
#include "engine/net/address.h"
#include "engine/net/http.h"
#include "engine/net/web_socket.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast.hpp>
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <thread>

namespace {

using namespace engine;
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;

// Answers each connection on a thread of its own, by the path that is asked for.
class Misbehaving {
public:
    // Port 0 lets the system choose a free one, which is read back from the acceptor. Members are
    // built in the order of their declaration, so io has to stand before acceptor and acceptor
    // before port.
    Misbehaving() : acceptor(*io, {asio::ip::address_v4::loopback(), 0}), port(acceptor.local_endpoint().port())
    {
        // Started in the body, once the members that the loop uses exist.
        thread = std::thread([this] {
            for (;;) {
                beast::error_code error;
                tcp::socket socket(*io);
                acceptor.accept(socket, error);
                if (error || stopping) return;
                // The thread is detached and may still sleep in /slow when the server is gone. It
                // therefore shares ownership of io, which its socket needs, and Answer is static
                // so that it can't touch the server.
                std::thread([io = io](tcp::socket s) { Answer(std::move(s)); }, std::move(socket)).detach();
            }
        });
    }
    // accept blocks, so the loop is woken by a connection of our own. The flag must be set before
    // that: otherwise the loop could take the call for a client, wait for another one, and join
    // would never return.
    ~Misbehaving()
    {
        stopping = true;
        tcp::socket wake(*io);
        beast::error_code error;
        wake.connect(acceptor.local_endpoint(), error);
        thread.join();
    }
    std::string Url(const char* scheme, const char* path) const
    {
        return std::string(scheme) + "://127.0.0.1:" + std::to_string(port) + path;
    }

private:
    // Reads one request and answers it once; the connection ends with the socket when this
    // returns.
    static void Answer(tcp::socket socket)
    {
        beast::flat_buffer buffer;
        http::request<http::string_body> request;
        beast::error_code error;
        http::read(socket, buffer, request, error);
        if (error) return;
        const std::string path(request.target());
        if (beast::websocket::is_upgrade(request)) return Talk(std::move(socket), request, path);
        if (path == "/slow") std::this_thread::sleep_for(std::chrono::seconds(3));
        // The path names the status: "/404" is read from its second character and gives 404. Words
        // such as "/slow" give 0, which the next line replaces with 200.
        http::response<http::string_body> reply{http::status(path == "/redirect" ? 302 : std::atoi(path.c_str() + 1)),
                                                11};
        if (path == "/slow" || path == "/echo") reply.result(200);
        if (path == "/redirect") reply.set(http::field::location, "/echo");
        // The echo puts a header and the body together, so one comparison shows that both arrived:
        // "word" + " and body".
        reply.body() = path == "/echo" ? std::string(request["X-Word"]) + request.body() : "body of " + path;
        // Derives the length header from the body, so it has to come after the body is set.
        reply.prepare_payload();
        http::write(socket, reply, error);
    }

    // Sends back whatever comes until the other side hangs up, or says "bye" and gets a proper
    // farewell with a code and a reason.
    static void Talk(tcp::socket socket, const http::request<http::string_body>& request, const std::string& path)
    {
        beast::websocket::stream<tcp::socket> link(std::move(socket));
        beast::error_code error;
        // Answer has already read the upgrade request from the socket, so it is passed on here;
        // accept without it would wait for a second one.
        link.accept(request, error);
        // 0 lifts Beast's own limit, so that long messages are cut by the client's limit and not
        // here.
        link.read_message_max(0);
        if (path == "/drop") return; // hangs up without a word
        for (;;) {
            beast::flat_buffer buffer;
            link.read(buffer, error);
            if (error) return;
            const std::string text = beast::buffers_to_string(buffer.data());
            if (text == "bye") {
                link.close({beast::websocket::close_code::going_away, "bye"}, error);
                return;
            }
            // Back in odd pieces, which cut letters apart.
            for (size_t at = 0; at < text.size(); at += 7777)
                link.write_some(at + 7777 >= text.size(),
                                asio::buffer(text.data() + at, std::min<size_t>(7777, text.size() - at)), error);
        }
    }

    std::shared_ptr<asio::io_context> io = std::make_shared<asio::io_context>(); // answers may outlive the server
    tcp::acceptor acceptor;
    uint16_t port;
    // Written by the thread that destroys the server and read by the accepting one.
    std::atomic<bool> stopping{false};
    std::thread thread;
};

// Asks again every 2 ms and stops at the first true, so a condition that takes something away, as
// in Next, takes it once. False means that the time ran out.
template <class Condition>
bool WaitFor(Condition condition, int seconds = 10)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return true;
}

// Waits up to ten seconds, longer than the three of /slow. When that isn't enough the test fails
// but goes on with whatever Reply gives.
HttpReply Get(HttpRequest request)
{
    const HttpTransfer transfer = HttpTransfer::Start(std::move(request));
    EXPECT_TRUE(WaitFor([&] { return transfer.IsDone(); }));
    return transfer.Reply();
}

TEST(Http, TellsTheStatusAndTheBodyOfEveryAnswer)
{
    const Misbehaving server;
    for (const auto& [path, status] : {std::pair{"/200", 200}, {"/404", 404}, {"/500", 500}}) {
        const HttpReply reply = Get({"GET", server.Url("http", path)});
        EXPECT_EQ(reply.status, status);
        EXPECT_EQ(reply.body, std::string("body of ") + path);
        EXPECT_EQ(reply.Ok(), status == 200);
    }
    HttpRequest post{"POST", server.Url("http", "/echo"), {{"X-Word", "word"}}, " and body"};
    EXPECT_EQ(Get(post).body, "word and body");
    EXPECT_EQ(Get({"GET", server.Url("http", "/redirect")}).status, 200);
    HttpRequest stays{"GET", server.Url("http", "/redirect")};
    // With no redirects allowed the 302 itself is the answer; by default the one before was
    // followed to /echo.
    stays.redirects = 0;
    EXPECT_EQ(Get(stays).status, 302);
}

TEST(Http, GivesUpInTimeAndRefusesTooMuch)
{
    const Misbehaving server;
    HttpRequest slow{"GET", server.Url("http", "/slow")};
    // The server sleeps for 3 seconds, so the limit of 0.2 has to end this.
    slow.timeoutSeconds = 0.2f;
    EXPECT_FALSE(Get(slow).error.empty());
    HttpRequest large{"GET", server.Url("http", "/200")};
    // "body of /200" has 12 bytes, three times as many as allowed.
    large.mostBytes = 4;
    EXPECT_FALSE(Get(large).Ok());
    EXPECT_FALSE(Get({"GET", "http://127.0.0.1:1/"}).error.empty());
    EXPECT_FALSE(Get({"GET", "file:///etc/hostname"}).error.empty());

    // Looked at right after Cancel, while the server still sleeps: giving up must not look like an
    // answer that has arrived.
    HttpTransfer dropped = HttpTransfer::Start({"GET", server.Url("http", "/slow")});
    dropped.Cancel();
    EXPECT_FALSE(dropped.IsDone());
}

// A link that a player was given may lead anywhere: also to what only this device can reach.
TEST(Http, LinksOfOthersStayOutOfTheLocalNetwork)
{
    const Misbehaving server;
    // The server is on this computer and speaks no TLS. The error has to tell of connecting, which
    // shows that the address was turned away before any handshake.
    HttpRequest request{"GET", server.Url("https", "/200")};
    request.onlyPublic = true;
    EXPECT_THAT(Get(request).error, testing::HasSubstr("Couldn't connect"));
    // Without TLS the request already fails for its scheme, whatever the address.
    request.url = server.Url("http", "/200");
    EXPECT_THAT(Get(request).error, testing::HasSubstr("protocol"));

    const std::pair<const char*, bool> addresses[] = {{"8.8.8.8", true},
                                                      {"127.0.0.1", false},
                                                      {"10.1.2.3", false},
                                                      {"172.31.0.1", false},
                                                      {"172.32.0.1", true},
                                                      {"192.168.1.1", false},
                                                      {"169.254.169.254", false},
                                                      {"100.64.0.1", false},
                                                      {"0.0.0.0", false},
                                                      {"224.0.0.1", false},
                                                      {"::1", false},
                                                      {"fe80::1", false},
                                                      {"fd00::1", false},
                                                      {"2606:4700::1", true},
                                                      {"::ffff:10.0.0.1", false},
                                                      {"2002:a00:1::", false},
                                                      {"64:ff9b::8.8.8.8", true},
                                                      {"64:ff9b::192.168.1.1", false}};
    for (const auto& [text, isPublic] : addresses) {
        const tcp::endpoint endpoint(asio::ip::make_address(text), 443);
        EXPECT_EQ(IsPublic(*endpoint.data()), isPublic) << text;
    }
}

TEST(Http, AnAnswerOfTheWantedKindGoesIntoAFile)
{
    const Misbehaving server;
    // The process id keeps two runs at the same time out of each other's file.
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-answer-" + std::to_string(getpid()));
    HttpRequest request{"GET", server.Url("http", "/200")};
    request.intoFile = file;
    EXPECT_TRUE(Get(request).Ok());
    std::ifstream stream(file);
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(stream), {}), "body of /200");
    std::filesystem::remove(file);
    // The server names no content type, so nothing matches "video/" and the answer is refused,
    // though its status is 200.
    request.types = {"video/"};
    EXPECT_FALSE(Get(request).Ok());
    // Removing a file that isn't there is no error, so this holds whether or not the refused
    // answer left one.
    std::filesystem::remove(file);
}

// Empty when nothing came within ten seconds. The event is kept by the assignment inside the
// condition, since TakeEvent hands it over only once.
std::optional<WebSocket::Event> Next(WebSocket& socket)
{
    std::optional<WebSocket::Event> event;
    WaitFor([&] { return (event = socket.TakeEvent()).has_value(); });
    return event;
}

TEST(Socket, CarriesLongTextsWholeAndTellsAGoodbyeFromABrokenLink)
{
    const Misbehaving server;
    WebSocket socket({server.Url("ws", "/talk"), "http://127.0.0.1"});
    // Over a million bytes, mostly letters of several bytes, so that the server's pieces of 7777
    // also end in the middle of a letter.
    std::string text;
    while (text.size() < 1'000'000) text += "número ﺎﺒﺣﺮﻣ 友だち ";
    EXPECT_TRUE(socket.Send(text)); // waits until the link is open
    EXPECT_EQ(Next(socket)->kind, WebSocket::Event::Kind::Opened);
    const auto back = Next(socket);
    ASSERT_TRUE(back);
    // Compared by hand: EXPECT_EQ would print both long texts when they differ.
    EXPECT_TRUE(back->text == text);
    socket.Send("bye");
    const auto end = Next(socket);
    ASSERT_TRUE(end);
    EXPECT_EQ(end->kind, WebSocket::Event::Kind::ClosedByPeer);
    EXPECT_EQ(end->text, "bye");
    EXPECT_FALSE(socket.Send("too late"));

    // Here the server lets go of the socket without a closing handshake, which must be told apart
    // from the goodbye above.
    WebSocket broken({server.Url("ws", "/drop"), ""});
    EXPECT_EQ(Next(broken)->kind, WebSocket::Event::Kind::Opened);
    EXPECT_EQ(Next(broken)->kind, WebSocket::Event::Kind::Dropped);
}

TEST(Socket, AMessageBeyondTheLimitEndsTheLink)
{
    const Misbehaving server;
    WebSocket::Options options{server.Url("ws", "/talk"), ""};
    options.mostUnits = 1000;
    WebSocket socket(options);
    // Takes the Opened event out of the way, so that the next one is the echo.
    Next(socket);
    socket.Send(std::string(1000, 'a'));
    EXPECT_EQ(Next(socket)->text.size(), 1000u);
    // One more than the limit. The 1000 before passed, so the limit itself is still allowed.
    socket.Send(std::string(1001, 'a'));
    EXPECT_EQ(Next(socket)->kind, WebSocket::Event::Kind::Dropped);
}

} // namespace
