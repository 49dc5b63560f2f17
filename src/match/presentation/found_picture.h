#pragma once

#include "engine/graphics/texture.h"

#include <string>

// The picture at a path, or one beside it whose name differs only in letter case or by a number behind it: tools that
// cut or export pictures write such names.
engine::Ref<engine::Sprite> FoundPicture(const std::string& path);

// As above; for the few that no match can do without, the package holds spare ones in a folder of their own.
engine::Ref<engine::Sprite> PictureOrSpare(const std::string& path);
