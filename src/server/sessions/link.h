#pragma once

#include <string>

namespace server {

// One open socket, as the rooms behind it see it.
class Link {
public:
    explicit Link(std::string host) : host(std::move(host)) {}
    virtual ~Link() = default;
    virtual void Send(std::string text) = 0; // one goes out after the other
    virtual void Close() = 0;                // after what was sent before

    const std::string host; // the address by which the phone reached this server
};

} // namespace server
