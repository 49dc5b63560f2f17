#include "Localization/arabic_letters.h"

#include "engine/data/text.h"

#include <algorithm>
#include <map>

namespace arabic {

namespace {

struct Row {
    char32_t letter, isolated;
    bool joinsNext; // letters that don't have only two forms
};
// The shaped forms of a letter follow each other: isolated, last, first, middle.
constexpr Row Rows[] = {
    {0x0622, 0xFE81, false}, {0x0623, 0xFE83, false}, {0x0624, 0xFE85, false}, {0x0625, 0xFE87, false},
    {0x0626, 0xFE89, true},  {0x0627, 0xFE8D, false}, {0x0628, 0xFE8F, true},  {0x0629, 0xFE93, false},
    {0x062A, 0xFE95, true},  {0x062B, 0xFE99, true},  {0x062C, 0xFE9D, true},  {0x062D, 0xFEA1, true},
    {0x062E, 0xFEA5, true},  {0x062F, 0xFEA9, false}, {0x0630, 0xFEAB, false}, {0x0631, 0xFEAD, false},
    {0x0632, 0xFEAF, false}, {0x0633, 0xFEB1, true},  {0x0634, 0xFEB5, true},  {0x0635, 0xFEB9, true},
    {0x0636, 0xFEBD, true},  {0x0637, 0xFEC1, true},  {0x0638, 0xFEC5, true},  {0x0639, 0xFEC9, true},
    {0x063A, 0xFECD, true},  {0x0641, 0xFED1, true},  {0x0642, 0xFED5, true},  {0x0643, 0xFED9, true},
    {0x0644, 0xFEDD, true},  {0x0645, 0xFEE1, true},  {0x0646, 0xFEE5, true},  {0x0647, 0xFEE9, true},
    {0x0648, 0xFEED, false}, {0x0649, 0xFEEF, false}, {0x064A, 0xFEF1, true},  {0x067E, 0xFB56, true},
    {0x0686, 0xFB7A, true},  {0x0698, 0xFB8A, false}, {0x06A4, 0xFB6A, true},  {0x06A9, 0xFB8E, true},
    {0x06AF, 0xFB92, true},  {0x06CC, 0xFBFC, true},
};

std::map<char32_t, Forms> Table()
{
    std::map<char32_t, Forms> table{{0x0621, {0xFE80, 0xFE80, 0xFE80, 0xFE80, false, false}}};
    for (const auto& [letter, isolated, joinsNext] : Rows)
        table[letter] = {
            isolated, isolated + 1, joinsNext ? isolated + 2 : isolated, joinsNext ? isolated + 3 : isolated + 1,
            true,     joinsNext};
    return table;
}

bool In(char32_t c, char32_t first, char32_t last) { return c >= first && c <= last; }

char32_t Mirror(char32_t c)
{
    constexpr std::u32string_view Pairs = U"()[]{}<>«»";
    const size_t at = Pairs.find(c);
    return at == Pairs.npos ? c : Pairs[at ^ 1];
}

} // namespace

const Forms* FormsOf(char32_t letter)
{
    static const std::map<char32_t, Forms> table = Table();
    const auto found = table.find(letter);
    return found == table.end() ? nullptr : &found->second;
}

char32_t Joined(const Forms* previous, const Forms& letter, const Forms* next)
{
    const bool before = previous && previous->joinsNext && letter.joinsPrevious;
    const bool after = next && next->joinsPrevious && letter.joinsNext;
    if (before) return after ? letter.middle : letter.last;
    return after ? letter.first : letter.isolated;
}

bool IsRaw(char32_t c) { return In(c, 0x0600, 0x06FF) || In(c, 0x0750, 0x077F); }
bool IsPresentation(char32_t c) { return In(c, 0xFB50, 0xFDFF) || In(c, 0xFE70, 0xFEFC); }
bool IsMark(char32_t c)
{
    return In(c, 0x0610, 0x061A) || In(c, 0x064B, 0x065F) || c == 0x0670 || In(c, 0x06D6, 0x06ED);
}
bool IsDigit(char32_t c) { return In(c, '0', '9') || In(c, 0x0660, 0x0669) || In(c, 0x06F0, 0x06F9); }
bool IsPunctuation(char32_t c) { return c == 0x060C || c == 0x061B || c == 0x061F || In(c, 0x066A, 0x066C); }

Direction DirectionOf(char32_t c)
{
    if (IsDigit(c)) return Direction::LeftToRight;
    if (IsPunctuation(c)) return Direction::Neutral;
    if (In(c, 0x0590, 0x08FF) || In(c, 0xFB1D, 0xFDFF) || In(c, 0xFE70, 0xFEFF)) return Direction::RightToLeft;
    return engine::IsLetter(c) ? Direction::LeftToRight : Direction::Neutral;
}

std::u32string InDisplayOrder(std::u32string_view line, std::vector<Direction> directions, Direction ofLine)
{
    const size_t length = line.size();
    Direction before = Direction::Neutral;
    for (size_t i = 0; i < length;) {
        if (directions[i] != Direction::Neutral) {
            before = directions[i++];
            continue;
        }
        size_t end = i;
        while (end < length && directions[end] == Direction::Neutral) ++end;
        const bool agree = end < length && before == directions[end];
        std::fill(directions.begin() + long(i), directions.begin() + long(end), agree ? before : ofLine);
        i = end;
    }

    std::u32string drawn;
    for (size_t from = 0; from < length;) {
        size_t end = from;
        while (end < length && directions[end] == directions[from]) ++end;
        std::u32string piece(line.substr(from, end - from));
        if (directions[from] == Direction::RightToLeft) {
            std::reverse(piece.begin(), piece.end());
            for (char32_t& c : piece) c = Mirror(c);
        }
        drawn.insert(ofLine == Direction::RightToLeft ? 0 : drawn.size(), piece);
        from = end;
    }
    return drawn;
}

std::u32string Letters(std::string_view text)
{
    std::u32string letters;
    for (size_t at = 0; at < text.size();) letters += engine::NextCharacter(text, at);
    return letters;
}

std::string Utf8(std::u32string_view letters)
{
    std::string text;
    for (const char32_t c : letters) engine::AppendCharacter(text, c);
    return text;
}

} // namespace arabic
