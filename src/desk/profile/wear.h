#pragma once

#include "avatars/avatar_layers.h"

#include <array>
#include <string>

// What avatars wear, for players at a desk: in which drawer of the shop a thing lies, where it sits at first, and how
// much of each may be worn at a time.
namespace avatar_wear {

inline constexpr std::array<const char*, 5> Categories{"Fan Zone", "Clothing", "Glasses", "Headwear", "Extras"};
enum Category : uint8_t { FanZone, Clothing, Glasses, Headwear, Extras };
inline constexpr int MostHeadwear = 4;

Category CategoryOf(std::string_view id);
std::string NameOf(const std::string& id);

// On a head, as large as such things are.
VRXAvatarPlusLayer DefaultLayer(const std::string& id);
// With the thing put on: it takes the place of its like. Too much headwear leaves the layers as they are.
AvatarLayers Wearing(AvatarLayers layers, const std::string& id);
bool CanWear(const AvatarLayers& layers, const std::string& id);
// To see how it looks. Where there is no room on the head, what was put there last gives way.
AvatarLayers Trying(AvatarLayers layers, const std::string& id);

std::string Summary(const AvatarLayers& layers); // in words, how much is worn

} // namespace avatar_wear
