#include "languages/number_marks.h"

#include "languages/phrase_table.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr std::string_view Digits = "0123456789";

// Between thousands; before a fraction they all write a comma. None for a language that writes as in English.
std::string_view BetweenThousands(int language)
{
    constexpr std::string_view Blank = "\u00A0"; // at which no line breaks
    const std::string_view code = LanguageCodes[size_t(language)];
    if (code == "fr" || code == "ru") return Blank;
    return code == "de" || code == "es-AR" || code == "it" || code == "pt-BR" || code == "tr" ? "." : "";
}

bool IsGrouped(std::string_view number)
{
    size_t comma = number.find(',');
    if (comma == number.npos || comma == 0 || comma > 3 || (number.size() - comma) % 4 != 0) return false;
    for (; comma < number.size(); comma += 4)
        if (number[comma] != ',' || number.substr(comma + 1, 3).find_first_not_of(Digits) != number.npos) return false;
    return true;
}

// 1.5K, 12.3 MB and what a slot machine multiplies by.
bool IsFraction(std::string_view before, std::string_view number, std::string_view behind)
{
    if (std::ranges::count(number, '.') != 1 || number.find(',') != number.npos) return false;
    if (behind.starts_with(' ')) behind.remove_prefix(1);
    return before.ends_with("× ") || behind.find_first_of("KMB") == 0 || behind.starts_with("МБ");
}

// Turks write it before the number.
const int Turkish = LanguageIndex("tr");
size_t LengthOfPercent(std::string_view behind)
{
    return behind.starts_with('%') ? 1 : behind.starts_with(" %") ? 2 : 0;
}

} // namespace

std::string WithNumberMarksOf(int language, std::string text)
{
    const std::string_view mark = BetweenThousands(language);
    if (mark.empty() || text.find_first_of(",.%") == text.npos) return text;
    std::string shown;
    std::string_view rest = text;
    for (size_t from; (from = rest.find_first_of(Digits)) != rest.npos;) {
        const size_t stop = std::min(rest.find_first_not_of("0123456789.,", from), rest.size()),
                     end = rest.find_last_of(Digits, stop - 1) + 1;
        const std::string_view number = rest.substr(from, end - from);
        const bool isGrouped = IsGrouped(number);
        const bool isFraction = IsFraction(rest.substr(0, from), number, rest.substr(end));
        const size_t percent = language == Turkish ? LengthOfPercent(rest.substr(end)) : 0;
        shown += rest.substr(0, from);
        if (percent > 0) shown += '%';
        for (const char c : number) {
            if (isGrouped && c == ',')
                shown += mark;
            else
                shown += isFraction && c == '.' ? ',' : c;
        }
        rest.remove_prefix(end + percent);
    }
    return shown += rest;
}
