#pragma once

#include <string>

namespace server {

// Avatars as lists show them, many in one message: a player's, and a bot's one face. `room` counts down the bytes that
// are left for photos; when they are used up, the rest is shown without.
std::string AvatarForLists(const std::string& payload, size_t& room);
std::string BotAvatar(const std::string& name);

// As a phone may hand it on to others, or empty when it is no avatar. An address in it would be fetched by every phone
// that shows the player.
std::string SafeAvatar(const std::string& payload);

} // namespace server
