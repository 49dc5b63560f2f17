#include "languages/fallback_fonts.h"

#include "engine/data/text.h"

using Fonts = VRXUniversalFontsV1;

namespace {

struct Range {
    char32_t first, last;
    Fonts::FontKind kind;
};
constexpr Range Ranges[] = {
    {0x0370, 0x08FF, Fonts::FontKind::LatinArabic},                                         // Greek to Arabic
    {0xFB1D, 0xFEFF, Fonts::FontKind::LatinArabic},                                         // shaped Hebrew and Arabic
    {0x1100, 0x11FF, Fonts::FontKind::Cjk},                                                 // Korean
    {0x2E80, 0x9FFF, Fonts::FontKind::Cjk},                                                 // Chinese and Japanese
    {0xAC00, 0xD7AF, Fonts::FontKind::Cjk},                                                 // Korean
    {0xF900, 0xFAFF, Fonts::FontKind::Cjk},         {0xFF00, 0xFFEF, Fonts::FontKind::Cjk}, // letters of full width
};

} // namespace

// One letter of the Far East decides.
Fonts::FontKind Fonts::KindFor(std::string_view text)
{
    FontKind kind = FontKind::None;
    for (size_t at = 0; at < text.size();) {
        const char32_t c = engine::NextCharacter(text, at);
        for (const Range& range : Ranges) {
            if (c < range.first || c > range.last) continue;
            if (range.kind == FontKind::Cjk) return FontKind::Cjk;
            kind = range.kind;
        }
    }
    return kind;
}

engine::Ref<engine::Font> Fonts::FontFor(FontKind kind)
{
    switch (kind) {
    case FontKind::LatinArabic:
        return engine::Font::Get("VRXFonts/VRXUniLatinArabic");
    case FontKind::Cjk:
        return engine::Font::Get("VRXFonts/VRXUniCJK");
    default:
        return {};
    }
}

engine::TextStyle Fonts::StyleFor(engine::TextStyle style, std::string_view text)
{
    const auto font = ForceInEditorForTesting ? FontFor(KindFor(text)) : engine::Ref<engine::Font>{};
    if (font) style.font = font;
    return style;
}
