#include "Localization/arabic_shaping.h"

#include "Localization/arabic_letters.h"
#include "engine/data/text.h"

#include <algorithm>
#include <unordered_map>

using arabic::Forms;

namespace {

constexpr char32_t Lam = 0x0644, Tatweel = 0x0640, AlefWasla = 0x0671;
constexpr size_t MostNames = 256, LongestNameKept = 512;

// No Arabic letter begins with a smaller byte, and most texts have none.
bool MayHoldArabic(std::string_view text)
{
    return std::any_of(text.begin(), text.end(), [](char c) { return uint8_t(c) >= 0xD8; });
}

template <class Test>
bool AnyCharacter(std::string_view text, Test test)
{
    for (size_t at = 0; at < text.size();)
        if (test(engine::NextCharacter(text, at))) return true;
    return false;
}

const Forms* FormsOf(char32_t c)
{
    static constexpr Forms Stroke{Tatweel, Tatweel, Tatweel, Tatweel, true, true};
    return c == Tatweel ? &Stroke : arabic::FormsOf(c == AlefWasla ? 0x0627 : c);
}

// Lam and the alef behind it are one sign; the last form stands one further. None for any other letter.
char32_t LamAlef(char32_t alef)
{
    switch (alef) {
    case 0x0622:
        return 0xFEF5;
    case 0x0623:
        return 0xFEF7;
    case 0x0625:
        return 0xFEF9;
    case 0x0627:
        return 0xFEFB;
    default:
        return 0;
    }
}

std::u32string JoinLetters(std::u32string text)
{
    std::erase_if(text, [](char32_t c) { return arabic::IsMark(c) || (c >= 0x200C && c <= 0x200F); });
    std::u32string joined;
    const Forms* previous = nullptr;
    for (size_t i = 0; i < text.size(); ++i) {
        const char32_t next = i + 1 < text.size() ? text[i + 1] : 0;
        const Forms* forms = FormsOf(text[i]);
        if (const char32_t both = text[i] == Lam ? LamAlef(next) : 0) {
            joined += previous && previous->joinsNext ? both + 1 : both;
            forms = FormsOf(next);
            ++i;
        } else {
            joined += forms ? arabic::Joined(previous, *forms, FormsOf(next)) : text[i];
        }
        previous = forms;
    }
    return joined;
}

// The first letter that has a direction gives the line its own; numbers don't.
arabic::Direction DirectionOf(std::u32string_view line)
{
    for (const char32_t c : line)
        if (const auto direction = arabic::DirectionOf(c);
            direction != arabic::Direction::Neutral && !arabic::IsDigit(c))
            return direction;
    return arabic::Direction::RightToLeft;
}

std::string ShapeLine(std::string_view line, VRXArabicV1::Direction wanted)
{
    if (!VRXArabicV1::NeedsShaping(line)) return std::string(line);
    const std::u32string letters = JoinLetters(arabic::Letters(line));
    std::vector<arabic::Direction> directions;
    for (const char32_t c : letters) directions.push_back(arabic::DirectionOf(c));
    const auto ofLine = wanted == VRXArabicV1::FromText ? DirectionOf(letters) : arabic::Direction(wanted);
    return arabic::Utf8(arabic::InDisplayOrder(letters, std::move(directions), ofLine));
}

} // namespace

bool VRXArabicV1::HasArabicPresentationForms(std::string_view text)
{
    return MayHoldArabic(text) && AnyCharacter(text, arabic::IsPresentation);
}

bool VRXArabicV1::NeedsShaping(std::string_view text)
{
    return MayHoldArabic(text) && !HasArabicPresentationForms(text) && AnyCharacter(text, [](char32_t c) {
               return arabic::IsRaw(c) && !arabic::IsMark(c) && !arabic::IsDigit(c) && !arabic::IsPunctuation(c);
           });
}

std::string VRXArabicV1::Shape(std::string_view text, Direction ofLine)
{
    if (!NeedsShaping(text)) return std::string(text);
    return arabic::EachLine(text, [&](std::string_view line) { return ShapeLine(line, ofLine); });
}

std::string VRXArabicPlayerNamesFixV1::FixArabicName(std::string_view name)
{
    static std::unordered_map<std::string, std::string> shapedNames;
    if (!VRXArabicV1::NeedsShaping(name)) return std::string(name);
    const std::string key(name);
    if (const auto known = shapedNames.find(key); known != shapedNames.end()) return known->second;
    std::string shaped = VRXArabicV1::Shape(name);
    if (engine::Utf16Length(name) > LongestNameKept) return shaped;
    if (shapedNames.size() >= MostNames) shapedNames.clear();
    return shapedNames[key] = std::move(shaped);
}
