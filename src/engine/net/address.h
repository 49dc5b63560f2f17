#pragma once

#include <optional>
#include <string>
#include <string_view>

struct sockaddr;

namespace engine {

struct WebAddress {
    std::string full, scheme, user, host, path; // scheme and host in lower case
};
std::optional<WebAddress> ReadAddress(std::string_view text); // only a whole one, with its scheme
std::string EscapedForAddress(std::string_view text);

// False for this device, the networks of homes and firms, and what leads nowhere: an address that somebody else has
// written down has nothing to look for there.
bool IsPublic(const sockaddr& address);

} // namespace engine
