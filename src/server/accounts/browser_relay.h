#pragma once

#include "server/clock.h"
#include "server/net/request.h"

#include <map>
#include <string>
#include <string_view>

namespace server {

// A browser leaves a finished sign-in here under a code that only it and one game know; the game takes it away. What
// nobody has fetched after two minutes is gone.
class BrowserRelay {
public:
    explicit BrowserRelay(Clock& clock) : clock(clock) {}
    static constexpr std::string_view Address = "/api/editor-auth/v1085/"; // then "answer/CODE" or "poll/CODE"
    Reply Answer(const Request& request);

private:
    struct Session {
        std::string json;
        int64_t expiresMs;
    };
    Clock& clock;
    std::map<std::string, Session, std::less<>> sessions;
};

} // namespace server
