#pragma once

#include <string>
#include <string_view>
#include <vector>

// What all shapers of Arabic script share: how a letter looks beside its neighbours, and how mixed lines are set.
// Texts are drawn letter by letter from the left, as they stand, so both must be settled before.
namespace arabic {

struct Forms {
    char32_t isolated, last, first, middle;
    bool joinsPrevious, joinsNext;
};
// Letters of Arabic, and those that Persian and Kurdish add; none for everything else.
const Forms* FormsOf(char32_t letter);
// The form of a letter between two others; neighbours that aren't letters are none.
char32_t Joined(const Forms* previous, const Forms& letter, const Forms* next);

bool IsRaw(char32_t c);          // a letter, mark, digit or sign that is not shaped yet
bool IsPresentation(char32_t c); // shaped
bool IsMark(char32_t c);         // vowels and the like, which are left out
bool IsDigit(char32_t c);        // of any kind
bool IsPunctuation(char32_t c);

enum class Direction : uint8_t { Neutral, LeftToRight, RightToLeft };
Direction DirectionOf(char32_t c);
// One line as it is drawn: pieces of one direction each, their order given by the line's own direction. Neutral
// letters go with their neighbours when these agree, else with the line.
std::u32string InDisplayOrder(std::u32string_view line, std::vector<Direction> directions, Direction ofLine);

std::u32string Letters(std::string_view text);
std::string Utf8(std::u32string_view letters);
template <class Change>
std::string EachLine(std::string_view text, Change change)
{
    std::string changed;
    for (size_t from = 0;;) {
        const size_t end = std::min(text.find('\n', from), text.size());
        changed += change(text.substr(from, end - from));
        if (end == text.size()) return changed;
        changed += '\n';
        from = end + 1;
    }
}

} // namespace arabic
