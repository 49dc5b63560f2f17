#pragma once

#include "engine/graphics/texture.h"

#include <string_view>
#include <vector>

// One frame on a sheet: where its pixels lie, from the upper left, and where they stood in the whole frame before its
// empty margins were cut away.
struct SheetFrame {
    int page = 0, x = 0, y = 0, width = 0, height = 0, sourceWidth = 0, sourceHeight = 0, trimX = 0, trimY = 0;
    bool IsTrimmed() const { return width != sourceWidth || height != sourceHeight || trimX || trimY; }
};

// Nine numbers a frame, ";" between frames. Empty when any of it makes no sense.
std::vector<SheetFrame> ParseAtlasFramesV114(std::string_view text);

// The whole frame again, with its margins: so all frames of an animation have one size and nothing jumps. None when it
// does not lie on the sheet.
engine::Ref<engine::Sprite> CutFromSheet(const engine::Ref<engine::Texture>& sheet, const SheetFrame& frame);
