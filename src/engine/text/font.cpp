#include "engine/text/font.h"

#include "engine/data/log.h"
#include "engine/text/glyph_atlas.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

// Faces by what a name asks for. Every face has the same ones behind it, so that no text shows boxes: one for Greek,
// Cyrillic and Arabic letters and for signs, one for Korean, one for Chinese and Japanese.
struct Family {
    const char* part; // of the wanted name, in lower case
    const char* regular;
    const char* bold;
};
constexpr Family Families[] = {
    {"serif", "LiberationSerif-Bold.ttf", "LiberationSerif-Bold.ttf"},
    {"cairo-black", "Roboto-Black.ttf", "Roboto-Black.ttf"},
    {"cairo", "Roboto-Bold.ttf", "Roboto-Bold.ttf"},
    {"liberation", "LiberationSans-Regular.ttf", "LiberationSans-Bold.ttf"},
    {"arial", "LiberationSans-Regular.ttf", "LiberationSans-Bold.ttf"},
    {"black", "Roboto-Black.ttf", "Roboto-Black.ttf"},
    {"roboto wide", "Roboto-Regular.ttf", "Roboto-Medium.ttf"},
    {"unilatinarabic", "DejaVuSans.ttf", "DejaVuSans-Bold.ttf"},
    {"unicjk", "NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc"},
    {"", "RobotoCondensed-Regular.ttf", "RobotoCondensed-Bold.ttf"},
};

std::string Lower(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower) c = char(std::tolower(uint8_t(c)));
    return lower;
}

} // namespace

Ref<Font> Font::Get(std::string_view name)
{
    static std::map<std::string, Ref<Font>> fonts;
    const std::string lower = Lower(name);
    Ref<Font>& font = fonts[lower];
    if (font) return font;
    const Family* family = std::find_if(std::begin(Families), std::end(Families),
                                        [&](const Family& f) { return lower.find(f.part) != lower.npos; });
    auto* made = new Font;
    made->name = name;
    made->regularFace = GlyphAtlas::Face(family->regular);
    made->boldFace = GlyphAtlas::Face(family->bold);
    made->alwaysBold = lower.find("bold") != lower.npos;
    return font = made;
}

Ref<Font> Font::Default()
{
    static const Ref<Font> font = Get("");
    return font;
}

bool Font::Has(char32_t character) const { return GlyphAtlas::HasGlyph(regularFace, character); }

} // namespace engine
