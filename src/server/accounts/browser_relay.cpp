#include "server/accounts/browser_relay.h"

#include "server/addresses/replies.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t KeptMs = 120'000;
constexpr size_t CodeLength = 32, LongestSession = 16384, MostSessions = 1000;

} // namespace

Reply BrowserRelay::Answer(const Request& request)
{
    const std::string_view rest = std::string_view(request.path).substr(Address.size());
    const size_t slash = rest.find('/');
    const std::string_view operation = rest.substr(0, slash), code = slash == rest.npos ? "" : rest.substr(slash + 1);
    const bool isCode = code.size() == CodeLength && code.find_first_not_of("0123456789abcdef") == code.npos;
    std::erase_if(sessions, [now = clock.Steady()](const auto& entry) { return entry.second.expiresMs <= now; });

    if (isCode && request.method == "POST" && operation == "answer") {
        if (request.body.size() > LongestSession) return Refuse(413, "too_long");
        if (sessions.size() >= MostSessions) // the oldest makes room: a stranger must not keep all others out
            sessions.erase(std::ranges::min_element(sessions, {}, [](const auto& e) { return e.second.expiresMs; }));
        sessions.insert_or_assign(std::string(code), Session{request.body, clock.Steady() + KeptMs});
        return {200, R"({"ok":true})"};
    }
    if (isCode && request.method == "GET" && operation == "poll") {
        const auto found = sessions.find(code);
        if (found == sessions.end()) return {200, R"({"ok":true,"pending":true})"};
        const std::string json = std::move(found->second.json);
        sessions.erase(found); // once
        return {200, json};
    }
    return Refuse(404, "unavailable");
}

} // namespace server
