#pragma once

#include "avatars/avatar_layers.h"

#include <string>
#include <string_view>

// What the avatar on the profile's page wears. At a desk that is the one that everybody sees. An author on a phone
// tries the page with places of its own: today's avatar stays as it is.
namespace worn {

inline bool isApart = false;

AvatarLayers Shown(); // never empty
void Save(const AvatarLayers& layers);
bool Has(std::string_view id);
void TakeOff(const std::string& id);
int Revision(); // grows with every change

// One picture of the player's own may lie over the cartoon's face. Only a page that stands apart offers it: others
// couldn't see it.
inline constexpr const char* OwnPicture = "USER_IMAGE_1";
std::string SetOwnPicture(std::string_view file); // why it is refused; empty: it is taken
void RemoveOwnPicture();

} // namespace worn
