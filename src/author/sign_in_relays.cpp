/*
 * Brings a Google sign-in back from the browser by two routes, each started by its own Begin. One
 * opens the page with a fresh code and polls the game server until the reply is settled; the other
 * listens on a loopback port and gives the page its number and a fresh state. The listener's own
 * thread queues what is posted, and Update judges it. Both routes hand a complete session to
 * AcceptFromBrowser or raise LoginFailed, and a new Begin drops the attempt before it.
 */
#include "author/sign_in_relays.h"

#include "device/account_session.h"
#include "device/server_address.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/net/http.h"
#include "engine/platform/services.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>

#include <algorithm>
#include <mutex>
#include <thread>
#include <vector>

namespace beast = boost::beast;
namespace http = beast::http;
using boost::asio::ip::tcp;
using Session = VantrelSocialAuthRuntime;
using CodeRelay = VantrelAndroidBrowserAuthBridgeV1;
using PortRelay = VantrelEditorProductionGoogleBridgeV2;

namespace {

constexpr double CodeSeconds = 120, PortSeconds = 300;
constexpr size_t MaxHeaders = 8192, MaxRequestBody = 16384, LongestToken = 8192;

struct RelayResponse {
    bool ok = false, pending = false;
    std::string error, provider, userId, displayName, idToken, email, photoURL, refreshToken;
    RECORD(RelayResponse, ok, pending, error, provider, userId, displayName, idToken, email, photoURL, refreshToken)
};

// 32 hexadecimal digits that nobody can guess.
std::string NewCode()
{
    const std::string bytes = engine::SecureBytes(16);
    return engine::Hex({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

// A second Begin finds the component of the first, so its BeginInternal can end the earlier
// attempt instead of running beside it.
template <class T>
engine::Ref<T> FindOrAdd(const char* name)
{
    if (const auto found = engine::FindFirst<T>(true)) return found;
    const auto object = engine::Object::Create(name);
    object->KeepAcrossLoads();
    return object->Add<T>();
}

} // namespace

void CodeRelay::Begin() { FindOrAdd<CodeRelay>("BROWSER AUTH BRIDGE V1")->BeginInternal(); }

void CodeRelay::BeginInternal()
{
    polling.Stop();
    const std::string code = NewCode();
    polling = StartRoutine(PollRelay(code));
    engine::platform::OpenBrowser(
        GameServerAddress::Url("/test-sign-in?vrxEditorAuth=1&relayV1085=1&provider=google&code=" + code));
    engine::LogInfo("VANTREL ANDROID AUTH TEST: external browser started, provider=google");
}

void CodeRelay::Fail(const std::string& reason)
{
    engine::LogWarning("VANTREL ANDROID AUTH TEST: " + reason);
    Session::LoginFailed.Raise(reason);
}

// The code is taken by value because the routine goes on after BeginInternal has returned and its
// local string is gone.
engine::Routine CodeRelay::PollRelay(std::string code)
{
    const double until = engine::Time::Outside() + CodeSeconds;
    while (engine::Time::Outside() < until) {
        engine::HttpRequest request{"GET", GameServerAddress::Url("/api/editor-auth/v1085/poll/" + code)};
        request.timeoutSeconds = 10;
        const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
        co_await transfer.Done();
        const auto reply = engine::FromJson<RelayResponse>(transfer.Reply().body);
        // A failed request, an unreadable reply and a pending one all lead to the same wait of two
        // seconds and another try; only a settled reply ends the routine early.
        if (transfer.Reply().Ok() && reply && !reply->pending) {
            if (!reply->ok)
                co_return Fail(reply->error.empty() ? "Browser login relay rejected the request." : reply->error);
            if (reply->provider != "google" || reply->userId.empty() || reply->idToken.empty())
                co_return Fail("Browser login response was incomplete or provider did not match.");
            co_return Session::AcceptFromBrowser({true, reply->provider, reply->userId, reply->displayName,
                                                  reply->email, reply->photoURL, reply->idToken, reply->refreshToken});
        }
        co_await engine::Seconds(2);
    }
    Fail("Browser login timed out. Please try again.");
}

// Takes posts on a thread of its own until it is destroyed.
struct PortRelay::Listener {
    // Port 0 lets the system choose a free port, and the loopback address keeps other machines
    // from connecting.
    explicit Listener(std::string origin)
        : origin(std::move(origin)), acceptor(io, {boost::asio::ip::address_v4::loopback(), 0})
    {
        port = acceptor.local_endpoint().port();
        // The first accept must be waiting before the thread starts: run returns at once when it
        // has nothing to wait for.
        Accept();
        thread = std::thread([this] { io.run(); });
    }
    ~Listener()
    {
        // The thread uses the members, so it has to end before they are destroyed; a thread still
        // joinable at its destruction would end the program.
        io.stop();
        thread.join();
    }

    std::vector<std::string> TakeMessages()
    {
        // Posts arrive on the listener's thread and are taken on the caller's; the exchange leaves
        // an empty list, so each is handed out once.
        const std::lock_guard lock(guard);
        return std::exchange(messages, {});
    }
    unsigned short port = 0;

private:
    // One connection. The handlers hold it by shared pointer, so it lives until the last of them
    // has run and then closes.
    struct Client {
        explicit Client(tcp::socket socket) : stream(std::move(socket))
        {
            parser.header_limit(MaxHeaders);
            parser.body_limit(MaxRequestBody);
        }
        beast::tcp_stream stream;
        beast::flat_buffer buffer;
        http::request_parser<http::string_body> parser;
        http::response<http::string_body> reply;
    };

    void Accept()
    {
        acceptor.async_accept([this](const boost::system::error_code& error, tcp::socket socket) {
            if (!error) Read(std::make_shared<Client>(std::move(socket)));
            if (acceptor.is_open()) Accept();
        });
    }

    void Read(const std::shared_ptr<Client>& client)
    {
        // The four seconds cover reading and answering together, as nothing renews them.
        client->stream.expires_after(std::chrono::seconds(4));
        http::async_read(client->stream, client->buffer, client->parser,
                         [this, client](const boost::system::error_code& error, size_t) {
                             if (error) return;
                             Answer(*client);
                             http::async_write(client->stream, client->reply,
                                               [client](const boost::system::error_code&, size_t) {});
                         });
    }

    // Only the game's own page may post, and only there.
    void Answer(Client& client)
    {
        const auto& request = client.parser.get();
        const bool isOurs = request[http::field::origin] == origin && request.target() == "/vrx-editor-token";
        // Two bytes are the least a JSON object can have: {}.
        const bool isPost = request.method() == http::verb::post && request.body().size() >= 2 &&
                            request[http::field::content_type].starts_with("application/json");
        auto& reply = client.reply;
        // The order matters: a foreign origin or path is refused before the method is looked at, a
        // browser's preflight OPTIONS gets 204, a JSON post 202. The 202 says only that the post
        // was queued; IsSound judges it later.
        reply.result(!isOurs                                   ? http::status::forbidden
                     : request.method() == http::verb::options ? http::status::no_content
                     : isPost                                  ? http::status::accepted
                                                               : http::status::forbidden);
        if (isOurs && isPost) {
            const std::lock_guard lock(guard);
            messages.push_back(request.body());
        }
        reply.set(http::field::content_type, "application/json; charset=utf-8");
        reply.set(http::field::cache_control, "no-store");
        reply.set(http::field::vary, "Origin");
        if (isOurs) {
            reply.set(http::field::access_control_allow_origin, origin);
            reply.set(http::field::access_control_allow_methods, "POST, OPTIONS");
            reply.set(http::field::access_control_allow_headers, "content-type");
            reply.set("Access-Control-Allow-Private-Network", "true");
        }
        reply.keep_alive(false);
        if (reply.result() != http::status::no_content)
            reply.body() = reply.result() == http::status::accepted ? R"({"ok":true})" : R"({"ok":false})";
        reply.prepare_payload();
    }

    std::string origin;
    boost::asio::io_context io;
    tcp::acceptor acceptor;
    std::thread thread;
    std::mutex guard;
    std::vector<std::string> messages;
};

// Defined here, where Listener is complete, because the unique_ptr must be able to delete it.
PortRelay::VantrelEditorProductionGoogleBridgeV2() = default;
PortRelay::~VantrelEditorProductionGoogleBridgeV2() = default;

void PortRelay::Begin() { FindOrAdd<PortRelay>("GOOGLE BRIDGE V2")->BeginInternal(); }

void PortRelay::BeginInternal()
{
    // Ends the old thread and closes its port, so posts for the former state go with it.
    listener.reset();
    currentState = NewCode();
    listener = std::make_unique<Listener>(GameServerAddress::Url());
    deadline = engine::Time::Outside() + PortSeconds;
    // What follows the # stays in the browser and isn't sent to the server with the page request.
    const std::string back = "#state=" + currentState + "&port=" + std::to_string(listener->port);
    engine::platform::OpenBrowser(GameServerAddress::Url("/test-sign-in") + back);
    engine::LogInfo("VRX EDITOR: the Google login page was opened in the browser.");
}

// An empty state never matches, not even another empty one. A token of exactly 8192 characters
// still passes, one more doesn't.
bool PortRelay::IsSound(const SessionMessage& m, const std::string& state)
{
    return !state.empty() && engine::EqualSecrets(m.state, state) && m.ok && m.provider == "google" &&
           !m.userId.empty() && !engine::IsBlank(m.idToken) && m.idToken.size() <= LongestToken;
}

void PortRelay::Update()
{
    if (!listener) return;
    // Posts are looked at before the deadline, so one that came in just in time still counts in a
    // late frame.
    for (const std::string& text : listener->TakeMessages()) {
        const auto message = engine::FromJson<SessionMessage>(text);
        // A wrong post is passed over and the listening goes on, so it can't end the attempt.
        if (!message || !IsSound(*message, currentState)) continue;
        // The loop walks a list already taken out of the listener, so the listener can go here.
        listener.reset();
        engine::LogInfo("VRX EDITOR: Production Google session received. Online transport will use production only.");
        return Session::AcceptFromBrowser({true, message->provider, message->userId, message->displayName,
                                           message->email, message->photoURL, message->idToken, message->refreshToken});
    }
    if (engine::Time::Outside() < deadline) return;
    listener.reset();
    Session::LoginFailed.Raise("Google production login expired. Click Continue with Google to retry.");
}
