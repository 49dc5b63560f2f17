#pragma once

#include "engine/core/math.h"
#include "engine/graphics/texture.h"

#include <cstdint>
#include <string>

namespace engine {

// One letter at one size, as it lies in an atlas page.
struct Glyph {
    Rect uv;
    Vec2 offset{0, 0}, size{0, 0}; // pixels, from the pen on the baseline to the lower left corner
    float advance = 0;
    uint16_t page = 0;
    bool hasOwnColors = false; // a picture
};

// Draws letters with FreeType on first use and keeps them in shared textures.
class GlyphAtlas {
public:
    // Files come from the system's font folders; a missing one gives the fallback and one log line.
    static int Face(const std::string& file);
    // Chinese and Japanese write many letters of one code differently. Which way from now on:
    static inline bool LettersAreJapanese = false;
    static bool HasGlyph(int face, char32_t character);
    static int FaceWith(char32_t character, int face, bool bold); // this one or the first behind it; -1: none has it
    static const Glyph& Find(int face, bool bold, int pixels, char32_t character);
    static Ref<Texture> Page(uint16_t page);
    static void AddPicture(char32_t character, std::string asset);
    // In ems, above and below the baseline.
    static float Ascent(int face);
    static float Descent(int face);
};

} // namespace engine
