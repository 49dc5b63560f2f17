#pragma once

#include <memory>
#include <optional>
#include <string>

namespace engine {

// One text-message connection, ws or wss, run by a thread of its own. The main thread polls `TakeEvent`.
class WebSocket {
public:
    struct Options {
        std::string url, origin;
        float connectSeconds = 12, keepAliveSeconds = 15;
        size_t mostUnits = 1048576; // of UTF-16 in one message
    };
    struct Event {
        enum class Kind : uint8_t { Opened, Message, ClosedByPeer, Dropped } kind;
        std::string text; // the message, or the reason
        int code = 0;
    };

    explicit WebSocket(Options options); // starts to connect
    ~WebSocket();                        // what was sent still leaves; nothing comes any more
    std::optional<Event> TakeEvent();
    bool Send(std::string text); // queued; one goes out after the other. False: the link is lost

private:
    struct Link;
    std::shared_ptr<Link> link;
};

} // namespace engine
