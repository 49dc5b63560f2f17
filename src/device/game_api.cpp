#include "device/game_api.h"

#include "device/account_session.h"
#include "device/server_address.h"
#include "engine/core/routine.h"
#include "engine/net/http.h"
#include "wire/reward_codec.h"

using Session = VantrelSocialAuthRuntime;

namespace {

engine::Routine Send(engine::HttpRequest request, std::string account, std::function<void(const GameApi::Answer&)> done,
                     std::function<void()> dropped)
{
    const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    if (Session::Current().userId != account) {
        dropped();
        co_return;
    }
    const engine::HttpReply& reply = transfer.Reply();
    GameApi::Answer answer{SGWCodec::DecodeOrRaw(reply.body).value_or(reply.body), {}, reply.Ok(), reply.status};
    if (!reply.error.empty() || answer.body.empty()) answer = {{}, GameApi::NoAnswer};
    done(answer);
}

} // namespace

void GameApi::Ask(const std::string& method, const std::string& path, const std::string& json,
                  std::function<void(const Answer&)> done, std::function<void()> dropped)
{
    if (!Session::HasAuthenticatedSession()) return done({{}, NotSignedIn});
    const std::string account = Session::Current().userId;
    Session::RefreshIdToken([=](bool fresh) {
        if (Session::Current().userId != account) return dropped();
        if (!fresh) return done({{}, Session::IsExpired ? NotVerified : NoAnswer});
        engine::HttpRequest request{method, GameServerAddress::Url(path)};
        request.headers = {{"Authorization", "Bearer " + Session::Current().idToken}};
        if (!json.empty()) request.headers.push_back({"Content-Type", "application/json"});
        request.body = json;
        request.timeoutSeconds = 20;
        engine::Routines::Start(Send(std::move(request), account, done, dropped));
    });
}
