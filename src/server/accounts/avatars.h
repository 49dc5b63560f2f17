#pragma once

#include <string>

namespace server {

// Avatars as lists show them, many at a time: a player's without the photo, which alone may be as long as a whole
// message, and a bot's one face.
std::string AvatarForLists(const std::string& payload);
std::string BotAvatar(const std::string& name);

} // namespace server
