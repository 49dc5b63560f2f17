#pragma once

#include "engine/text/font.h"

#include <cstdint>
#include <string_view>

// Which font draws a whole text of another script in one style. Single letters that a font lacks need no help: every
// font has others behind it.
class VRXUniversalFontsV1 {
public:
    enum class FontKind : uint8_t { None, LatinArabic, Cjk };
    static FontKind KindFor(std::string_view text);
    static engine::Ref<engine::Font> FontFor(FontKind kind);
    // For the immediate interface. Only authors switch it on, to compare.
    static engine::TextStyle StyleFor(engine::TextStyle style, std::string_view text);
    static inline bool ForceInEditorForTesting = false;
};
