#include "engine/data/text.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cwctype>
#include <locale.h>
#include <wctype.h>

namespace engine {

namespace {

constexpr char32_t Replacement = 0xFFFD;

// Letter tables of Unicode without any language's habits, whatever the device is set to.
locale_t AllScripts()
{
    static const locale_t scripts = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return scripts;
}

template <class Change>
std::string EachCharacter(std::string_view text, Change change)
{
    std::string changed;
    changed.reserve(text.size());
    for (size_t at = 0; at < text.size();) AppendCharacter(changed, change(NextCharacter(text, at)));
    return changed;
}

char32_t Upper(char32_t c) { return char32_t(towupper_l(wint_t(c), AllScripts())); }
char32_t Lower(char32_t c) { return char32_t(towlower_l(wint_t(c), AllScripts())); }

} // namespace

char32_t NextCharacter(std::string_view text, size_t& at)
{
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    const uint8_t lead = byte(at);
    const int more = lead < 0x80 ? 0 : lead >= 0xC2 && lead < 0xE0 ? 1 : lead >= 0xE0 && lead < 0xF0 ? 2 : 3;
    if (more == 0) return ++at, lead;
    if (lead < 0xC2 || lead > 0xF4) return ++at, Replacement;
    char32_t character = lead & (0x3F >> more);
    for (int i = 1; i <= more; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return ++at, Replacement;
        character = character << 6 | (byte(at + i) & 0x3F);
    }
    const char32_t least = more == 1 ? 0x80 : more == 2 ? 0x800 : 0x10000;
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    if (character < least || character > 0x10FFFF || surrogate) return ++at, Replacement;
    at += size_t(more) + 1;
    return character;
}

void AppendCharacter(std::string& text, char32_t c)
{
    if (c < 0x80) {
        text += char(c);
        return;
    }
    if (c < 0x800) {
        text += char(0xC0 | c >> 6);
    } else {
        if (c < 0x10000) {
            text += char(0xE0 | c >> 12);
        } else {
            text += char(0xF0 | c >> 18);
            text += char(0x80 | (c >> 12 & 0x3F));
        }
        text += char(0x80 | (c >> 6 & 0x3F));
    }
    text += char(0x80 | (c & 0x3F));
}

void EraseLastCharacter(std::string& text)
{
    while (text.size() > 1 && (uint8_t(text.back()) & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}

size_t Utf16Length(std::string_view text)
{
    size_t units = 0;
    for (size_t at = 0; at < text.size();) units += NextCharacter(text, at) >= 0x10000 ? 2 : 1;
    return units;
}

std::string_view CutUtf16(std::string_view text, size_t units)
{
    size_t at = 0;
    while (at < text.size()) {
        size_t next = at;
        const size_t needed = NextCharacter(text, next) >= 0x10000 ? 2 : 1;
        if (needed > units) break;
        units -= needed;
        at = next;
    }
    return text.substr(0, at);
}

std::string ToUpper(std::string_view text) { return EachCharacter(text, Upper); }
std::string ToLower(std::string_view text) { return EachCharacter(text, Lower); }

bool EqualIgnoringCase(std::string_view a, std::string_view b)
{
    size_t i = 0, k = 0;
    while (i < a.size() && k < b.size())
        if (Upper(NextCharacter(a, i)) != Upper(NextCharacter(b, k))) return false;
    return i == a.size() && k == b.size();
}

// Or a mark that belongs to the letter before it: Hindi and Thai write vowels and tones so.
bool IsLetter(char32_t c)
{
    static const wctype_t marks = wctype_l("combining", AllScripts());
    if (iswctype_l(wint_t(c), marks, AllScripts())) return true;
    return iswalpha_l(wint_t(c), AllScripts()) && !iswdigit_l(wint_t(c), AllScripts());
}

bool IsBlank(char32_t c)
{
    return c == ' ' || (c >= 9 && c <= 13) || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

bool IsBlank(std::string_view text) { return Trim(text).empty(); }

std::string_view Trim(std::string_view text)
{
    size_t begin = text.size(), end = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t from = at;
        if (IsBlank(NextCharacter(text, at))) continue;
        begin = std::min(begin, from);
        end = at;
    }
    return end == 0 ? std::string_view() : text.substr(begin, end - begin);
}

std::string Grouped(int64_t value)
{
    std::string digits = std::to_string(value);
    const int first = value < 0 ? 1 : 0;
    for (int at = int(digits.size()) - 3; at > first; at -= 3) digits.insert(size_t(at), ",");
    return digits;
}

std::string Decimals(double value, int decimals)
{
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
    // Fifteen digits are what a person would write for the number: 2.675 and not 2.67499999999999982.
    char written[40];
    std::snprintf(written, sizeof written, "%.14e", std::abs(value));
    const int exponent = std::atoi(written + 17);
    std::string digits = written[0] + std::string(written + 2, 14);
    if (exponent < 0) digits.insert(0, size_t(-exponent), '0');
    const size_t whole = size_t(std::max(exponent, 0)) + 1;
    const size_t kept = whole + size_t(decimals);
    digits.resize(std::max(digits.size(), kept + 1), '0');
    const bool up = digits[kept] >= '5';
    digits.resize(kept);
    size_t at = kept;
    bool carry = up;
    while (carry && at > 0) {
        carry = digits[--at] == '9';
        digits[at] = carry ? '0' : char(digits[at] + 1);
    }
    if (carry) digits.insert(0, 1, '1');
    if (decimals > 0) digits.insert(digits.size() - size_t(decimals), ".");
    const bool negative = value < 0 && digits.find_first_of("123456789") != digits.npos;
    return negative ? "-" + digits : digits;
}

std::string UpToDecimals(double value, int decimals)
{
    std::string text = Decimals(value, decimals);
    if (text.find('.') == text.npos) return text;
    while (text.ends_with('0')) text.pop_back();
    if (text.ends_with('.')) text.pop_back();
    return text;
}

std::string Shortened(int64_t value, std::string (*write)(double, int))
{
    constexpr struct {
        double size;
        const char* letter;
    } Units[] = {{1e9, "B"}, {1e6, "M"}, {1e3, "K"}};
    for (const auto& [size, letter] : Units)
        if (double(value) >= size) return write(double(value) / size, 1) + letter;
    return std::to_string(value);
}

int64_t RoundToEven(double value) { return int64_t(std::nearbyint(value)); }

} // namespace engine
