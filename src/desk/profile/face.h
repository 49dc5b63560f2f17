#pragma once

#include "engine/graphics/texture.h"

#include <string>
#include <vector>

// The player's own picture, which lies below all that the avatar wears: a packaged face, a photo from this device or
// that of the account. The choice is the phone's, so others see it at once.
namespace avatar_face {

enum class AvatarType : uint8_t { Cartoon, Photo, Google };
AvatarType SelectedType();
std::string SelectedFace(); // the packaged one, also while a photo is in use

enum class Gender : uint8_t { Male, Female };
Gender GenderOf(const std::string& face);
std::vector<std::string> FacesOf(Gender gender);

engine::Ref<engine::Sprite> Portrait(const std::string& face);
engine::Ref<engine::Sprite> Figure(const std::string& face); // without ground, and with room for a hat
engine::Ref<engine::Sprite> Picture();                       // of the chosen type

bool Select(const std::string& face);
void ShowFigure(); // where others still see the face's portrait, which has no room for a hat

} // namespace avatar_face
