#pragma once

#include "engine/graphics/texture.h"

#include <string>

// Sheets of still pictures that came from elsewhere, each with a list of what is on it. Products name a sheet and a
// picture of it. The game brings none of its own.
struct VantrelGlobalStaticAtlas {
    static engine::Ref<engine::Sprite> LoadFrame(const std::string& sheet, const std::string& name);
};
