#include "Localization/display_order.h"

#include "Localization/arabic_letters.h"
#include "Localization/arabic_shaping.h"

#include <algorithm>

using arabic::Direction;
using arabic::Forms;

namespace {

// Kurdish letters without shaped forms stay as they are, but their neighbours reach out to them.
const Forms* FormsOf(char32_t c)
{
    static constexpr Forms Reh{0x0695, 0x0695, 0x0695, 0x0695, true, false},
        Ae{0x06D5, 0x06D5, 0x06D5, 0x06D5, true, false}, Lam{0x06B5, 0x06B5, 0x06B5, 0x06B5, true, true},
        Yeh{0x06CE, 0x06CE, 0x06CE, 0x06CE, true, true}, Oe{0xFBD9, 0xFBDA, 0xFBD9, 0xFBDA, true, false};
    switch (c) {
    case 0x0695:
        return &Reh;
    case 0x06D5:
        return &Ae;
    case 0x06B5:
        return &Lam;
    case 0x06CE:
        return &Yeh;
    case 0x06C6:
        return &Oe;
    default:
        return arabic::FormsOf(c);
    }
}

std::u32string JoinLetters(std::u32string_view text)
{
    std::u32string joined(text);
    for (size_t i = 0; i < text.size(); ++i)
        if (const Forms* forms = FormsOf(text[i]))
            joined[i] = arabic::Joined(i > 0 ? FormsOf(text[i - 1]) : nullptr, *forms,
                                       i + 1 < text.size() ? FormsOf(text[i + 1]) : nullptr);
    return joined;
}

// "50%" and "-5" stay whole, whatever stands around them.
std::vector<Direction> Directions(std::u32string_view line)
{
    std::vector<Direction> directions;
    for (const char32_t c : line) directions.push_back(c == 0xFEFF ? Direction::Neutral : arabic::DirectionOf(c));
    for (size_t i = 0; i < line.size(); ++i) {
        const bool behindNumber = i > 0 && arabic::IsDigit(line[i - 1]);
        const bool beforeNumber = i + 1 < line.size() && arabic::IsDigit(line[i + 1]);
        const bool free = i == 0 || directions[i - 1] == Direction::Neutral;
        if ((std::u32string_view(U"%‰").find(line[i]) != std::u32string_view::npos && behindNumber) ||
            (std::u32string_view(U"$+-£€").find(line[i]) != std::u32string_view::npos && beforeNumber && free))
            directions[i] = Direction::LeftToRight;
    }
    return directions;
}

} // namespace

std::string ArabicKurdishDisplay::Fix(std::string_view text)
{
    std::u32string letters = arabic::Letters(text);
    if (std::none_of(letters.begin(), letters.end(), arabic::IsRaw) ||
        std::any_of(letters.begin(), letters.end(), arabic::IsPresentation))
        return std::string(text);
    return arabic::EachLine(text, [](std::string_view line) {
        std::u32string shown = arabic::Letters(line);
        std::erase_if(shown, arabic::IsMark);
        shown = JoinLetters(shown);
        return arabic::Utf8(arabic::InDisplayOrder(shown, Directions(shown), Direction::RightToLeft));
    });
}
