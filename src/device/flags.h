#pragma once

#include "engine/graphics/texture.h"
#include "engine/ui/widgets.h"

#include <string>
#include <string_view>

// The flags of players' countries. On screen they wave like cloth.
class ZQOriginalFlags {
public:
    static std::string Normalize(std::string_view country); // a code or a name; empty when it is none
    static engine::Ref<engine::Sprite> GetSprite(std::string_view country);
    // Shows the flag, or nothing when there is none.
    static void Show(ui::Image& image, std::string_view country);
};
