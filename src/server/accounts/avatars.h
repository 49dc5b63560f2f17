#pragma once

#include <optional>
#include <string>

namespace server {

// A player's picture in two parts: what others are told, a few hundred characters, and the photo, which each phone
// fetches once from the address that the first part names.
struct Avatar {
    std::string payload;
    std::string photo, photoDigest; // the file; empty when a packaged portrait is shown
};

// As a phone tells it, made fit for others. None when it is no avatar.
std::optional<Avatar> ReadAvatar(const std::string& told);
constexpr size_t LongestPayload = 10'000; // forty things take half of it; eight players go into one message

} // namespace server
