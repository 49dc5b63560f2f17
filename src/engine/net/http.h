#pragma once

#include "engine/core/routine.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string method = "GET", url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    float timeoutSeconds = 15;
    int redirects = 10;
    size_t mostBytes = 64 * 1024 * 1024; // a longer answer fails
    std::vector<std::string> types{};    // how the answer's type may begin; all when none is told
    std::string intoFile{};              // a whole path: the answer goes there, and `body` stays empty
    // For an address that somebody else has written down: encrypted ways only, and none into the local network,
    // wherever the answer leads on to.
    bool onlyPublic = false;
};

struct HttpReply {
    int status = 0;
    std::string body;  // also of an error status
    std::string error; // what went wrong on the way, as players read it; empty when an answer came
    bool Ok() const { return error.empty() && status >= 200 && status < 300; }
};

// A running request. Dropping it cancels it. Certificates are checked; the answer arrives on the main thread.
class HttpTransfer {
public:
    static HttpTransfer Start(HttpRequest request);
    HttpTransfer() = default;
    bool IsDone() const;
    const HttpReply& Reply() const;
    float Progress() const;
    void Cancel();
    Wait Done() const; // `co_await transfer.Done();`

private:
    struct State;
    std::shared_ptr<State> state;
};

} // namespace engine
