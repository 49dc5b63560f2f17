#include "Localization/reversed_arabic.h"

#include "Localization/arabic_letters.h"

#include <algorithm>

namespace {

// Letters that only Persian and Kurdish have stay as they are here.
const arabic::Forms* FormsOf(char32_t c) { return c <= 0x064A ? arabic::FormsOf(c) : nullptr; }
bool IsMark(char32_t c) { return arabic::IsMark(c) && c > 0x061A; }
bool IsOfWord(char32_t c)
{
    return c < 0x80 && (std::isalnum(int(c)) || std::u32string_view(U"#+-./\\_").find(c) != std::u32string_view::npos);
}

std::string Line(std::string_view text)
{
    const std::u32string line = arabic::Letters(text);
    std::u32string drawn = line;
    for (size_t i = 0; i < line.size(); ++i)
        if (const arabic::Forms* forms = FormsOf(line[i]))
            drawn[i] = arabic::Joined(i > 0 ? FormsOf(line[i - 1]) : nullptr, *forms,
                                      i + 1 < line.size() ? FormsOf(line[i + 1]) : nullptr);
    std::reverse(drawn.begin(), drawn.end());
    for (auto from = drawn.begin(); from != drawn.end();) {
        const auto to = std::find_if_not(from, drawn.end(), IsOfWord);
        std::reverse(from, to);
        from = to == drawn.end() ? to : to + 1;
    }
    return arabic::Utf8(drawn);
}

} // namespace

std::string ArabicVisual(std::string_view text)
{
    std::u32string letters = arabic::Letters(text);
    if (std::none_of(letters.begin(), letters.end(), arabic::IsRaw)) return std::string(text);
    std::erase_if(letters, IsMark);
    for (size_t at; (at = letters.find(U"\r\n")) != letters.npos;) letters.erase(at, 1);
    std::replace(letters.begin(), letters.end(), U'\r', U'\n');
    return arabic::EachLine(arabic::Utf8(letters), Line);
}
