/*
 * Draws the pieces of a tool's panel: icons, captions in English and Arabic, buttons, fields and
 * sliders. Each call draws its piece and tells at once whether it was pressed or changed, so the
 * caller repeats the calls on every pass. A Column hands out rows from the top with Next and from
 * the bottom with Foot. Scroll turns what lies between into a scrolled area, so the foot must be
 * laid out before it. State carries the area's height and position from one pass to the next.
 */
#include "editing/column.h"

#include "engine/data/text.h"
#include "languages/arabic_shaping.h"

#include <algorithm>
#include <cmath>

using gui::Color;
using gui::Rect;
using gui::Vec2;
namespace tone = gui::tone;

namespace {

constexpr float Margin = 16, Gap = 8;
constexpr Color Soft = Color::Hex(0xc6cbd3), Knob = Color::Hex(0x8a93a0);

engine::TextStyle StyleOf(float size, int column, const Color& color, bool isStrong = false)
{
    static const auto wide = engine::Font::Get("Roboto Wide");
    engine::TextStyle style;
    style.font = wide;
    style.size = size;
    style.column = column;
    style.color = color;
    style.bold = isStrong;
    // One line by default, which lets WidthOf measure the whole text. Column::Text turns wrapping
    // on for itself.
    style.wrap = false;
    return style;
}

// As it is drawn: joined letters, from the right.
struct Shown {
    std::string first, second;
};
// Arabic leads only if arabicFirst is set and there is an Arabic text. Otherwise English leads,
// and second may be empty.
Shown Shape(const Words& words)
{
    const std::string arabic = ArabicGuiV579::Fix(words.arabic);
    return Words::arabicFirst && !arabic.empty() ? Shown{arabic, words.english} : Shown{words.english, arabic};
}

// The line is what remains visible of the larger shape, 1 wide all round, so the fill has to be
// opaque.
void Edge(const Rect& rect, const Color& fill, const Color& line, int radius)
{
    gui::Rounded(rect, line, radius);
    gui::Rounded({rect.x + 1, rect.y + 1, rect.w - 2, rect.h - 2}, fill, radius - 1);
}

using Path = std::vector<Vec2>;
// Eleven points joined by ten straight pieces, with angles in degrees. As y points down, 180 to
// 360 runs over the top: at 270 the sine is -1.
Path Arc(Vec2 middle, Vec2 radius, float from, float to)
{
    Path path;
    for (int i = 0; i <= 10; ++i) {
        const float angle = (from + (to - from) * float(i) / 10) * engine::DegToRad;
        path.push_back(middle + radius * Vec2(std::cos(angle), std::sin(angle)));
    }
    return path;
}

// On a square of 16, y down.
std::vector<Path> PathsOf(tool::Icon icon)
{
    // Takes the right and lower edges, not a width and height. The first corner is repeated to
    // close the outline.
    const auto box = [](float x, float y, float right, float down) {
        return Path{{x, y}, {right, y}, {right, down}, {x, down}, {x, y}};
    };
    using tool::Icon;
    switch (icon) {
    case Icon::Picture:
        return {box(1.5f, 2.5f, 14.5f, 13.5f), {{2.5f, 12}, {7, 8}, {10, 11}, {11, 7}, {13.5f, 10}}};
    case Icon::Text:
        return {{{3, 3.5f}, {13, 3.5f}}, {{8, 3.5f}, {8, 13}}};
    case Icon::Group:
        return {box(1.5f, 1.5f, 10.5f, 10.5f), box(5.5f, 5.5f, 14.5f, 14.5f)};
    case Icon::Ball:
        return {Arc({8, 8}, {6, 6}, 0, 360)};
    case Icon::Lock:
        // Only the bow, whose top is at 7.5 - 4 = 3.5. Draw fills in the body below it.
        return {Arc({8, 7.5f}, {3.2f, 4}, 180, 360)};
    case Icon::Eye:
        // Two flat arcs make the lids, the upper reaching y 4.5 and the lower 11.5. Draw adds the
        // pupil.
        return {Arc({8, 11}, {7.5f, 6.5f}, 200, 340), Arc({8, 5}, {7.5f, 6.5f}, 20, 160)};
    case Icon::Hidden:
        return {Arc({8, 11}, {7.5f, 6.5f}, 200, 340), Arc({8, 5}, {7.5f, 6.5f}, 20, 160), {{3, 13.5f}, {13, 2.5f}}};
    case Icon::Search:
        return {Arc({6.5f, 6.5f}, {4.2f, 4.2f}, 0, 360), {{10, 10}, {14, 14}}};
    case Icon::Tick:
        return {{{2.5f, 8.5f}, {7, 12.5f}, {14, 3.5f}}};
    case Icon::Handles:
        return {box(3, 3, 13, 13)};
    }
    return {};
}

} // namespace

std::string Words::First() const { return Shape(*this).first; }

void tool::Draw(Icon icon, Vec2 middle, float size, const Color& color)
{
    // Scales the square of 16 to the wanted size: at 32 a unit is 2, and the lines are 3 thick.
    const float unit = size / 16;
    const Vec2 corner = middle - Vec2(size, size) / 2.0f;
    for (const Path& path : PathsOf(icon))
        for (size_t i = 1; i < path.size(); ++i)
            gui::Line(corner + path[i - 1] * unit, corner + path[i] * unit, 1.5f * unit, color);
    const auto fill = [&](float x, float y, float w, float h, int radius, const Color& with) {
        gui::Rounded({corner.x + x * unit, corner.y + y * unit, w * unit, h * unit}, with, radius);
    };
    if (icon == Icon::Lock) fill(3, 7.5f, 10, 7, 1, color);
    if (icon == Icon::Eye || icon == Icon::Hidden) fill(6, 6, 4, 4, 2, color);
    // Drawn after the outline to cover its corners: a square from 1 to 5 has its middle at 3,
    // where the box has its corner.
    if (icon == Icon::Handles)
        for (const float x : {1.0f, 11.0f})
            for (const float y : {1.0f, 11.0f}) fill(x, y, 4, 4, 1, engine::White);
}

void tool::Label(const Rect& row, std::string_view text, float size, int column, const Color& color, bool isStrong)
{
    gui::Label(row, text, StyleOf(size, column, color, isStrong));
}

void tool::Pair(const Rect& row, const Words& words, float size, const Color& color)
{
    const auto [first, second] = Shape(words);
    Label(row, Shortened(first, row.w, size), size, -1, color);
    // The second language shows only if both fit with 12 between them: in a row of 200, widths of
    // 100 and 80 need 192 and fit, while 100 and 90 don't. The first is measured uncut, so a
    // shortened one stands alone.
    if (WidthOf(first, size) + 12 + WidthOf(second, size - 1) < row.w)
        Label(row, second, size - 1, 1, color == tone::Words ? tone::Quiet : tone::Faint);
}

float tool::WidthOf(std::string_view text, float size, bool isStrong)
{
    return gui::Measure(text, StyleOf(size, -1, tone::Words, isStrong)).x;
}

// Cuts whole characters from the end until the text fits with its dots. If not even one character
// fits, the dots alone are returned, however narrow the place.
std::string tool::Shortened(std::string text, float width, float size, bool isStrong)
{
    if (WidthOf(text, size, isStrong) <= width) return text;
    while (!text.empty() && WidthOf(text + "...", size, isStrong) > width) engine::EraseLastCharacter(text);
    return text + "...";
}

// Needs a height of 49: the second line starts at 29 and is 20 high.
void tool::Stacked(const Rect& rect, const Words& words, float size, int column, const Color& color)
{
    const auto [first, second] = Shape(words);
    Label({rect.x, rect.y + 8, rect.w, 24}, first, size, column, color, true);
    Label({rect.x, rect.y + 29, rect.w, 20}, second, 12.5f, column, color == tone::Words ? tone::Quiet : tone::Faint);
}

bool tool::Button(const Rect& rect, const Words& caption, Look look)
{
    const bool isMain = look == Look::Main;
    if (isMain)
        gui::Rounded(rect, tone::Accent, 6);
    else
        Edge(rect,
             look == Look::Chosen ? tone::Chosen
             : gui::Hovers(rect)  ? tone::Line
                                  : tone::Raised,
             look == Look::Chosen ? tone::Accent : tone::Line, 6);
    const auto [first, second] = Shape(caption);
    const Color color = isMain ? tone::OnAccent : tone::Words;
    constexpr float Apart = 9;
    // Measured in the weight and size each is drawn in, or the pair would sit off the middle. The
    // space between them counts with the second.
    const float own = WidthOf(first, 14, true), other = second.empty() ? 0 : WidthOf(second, 13) + Apart;
    const bool hasBoth = other > 0 && own + other < rect.w - 8;
    // Centres what is really shown: in 200, captions of 60 and 40 with 9 between start at 45.5. If
    // the second is left out, the first is centred alone.
    const float x = rect.x + (rect.w - own - (hasBoth ? other : 0)) / 2;
    Label({x, rect.y, own + 2, rect.h}, first, 14, -1, color, true);
    if (hasBoth) Label({x + own + Apart, rect.y, other, rect.h}, second, 13, -1, isMain ? tone::OnAccent : tone::Quiet);
    return gui::Press(rect);
}

bool tool::SearchField(const Rect& rect, std::string& text)
{
    const bool isChanged = gui::TextField(rect, text, true);
    // The hint is drawn over the field, so it must go as soon as someone types there, even before
    // the first letter.
    if (text.empty() && !gui::IsTyping(text)) {
        Draw(Icon::Search, {rect.x + 17, rect.y + rect.h / 2}, 16, tone::Quiet);
        Pair({rect.x + 32, rect.y, rect.w - 42, rect.h}, {"Search", "بحث"}, 14, tone::Faint);
    }
    return isChanged;
}

// Rows keep 16 from the sides and 10 from the top and bottom. The state is held by reference and
// must outlive the column.
Column::Column(const Rect& place, State& state)
    : place{place.x + Margin, place.y, place.w - 2 * Margin, place.h}, state(state), y(place.y + 10),
      end(place.Top() - 10)
{
}

Column::~Column()
{
    // The rows' full height is known only now, so the scrolled area uses it on the next pass.
    // Without Scroll the state stays as it was.
    if (area) state.height = y - areaFrom;
}

// Grows upwards, so the first call gets the lowest row. With end at 500, a height of 34 takes 466
// to 500 and leaves end at 458, with the gap already taken off.
Rect Column::Foot(float height)
{
    end -= height + Gap;
    return {place.x, end + Gap, place.w, height};
}

void Column::FootText(const Words& words, const Color& color) { tool::Pair(Foot(18), words, 13, color); }

int Column::FootButtons(const std::vector<Words>& captions)
{
    const Rect row = Foot(34);
    // A button with its gap: three in a row of 304 get 312 / 3 = 104 each, of which 96 is drawn.
    const float width = (row.w + Gap) / float(captions.size());
    // Stays -1 when nothing was pressed.
    int pressed = -1;
    for (size_t i = 0; i < captions.size(); ++i)
        if (tool::Button({row.x + width * float(i), row.y, width - Gap, row.h}, captions[i])) pressed = int(i);
    return pressed;
}

void Column::Scroll()
{
    // Kept so that the destructor can tell how far the rows went. The area is at least 10 high,
    // even if head and foot leave no room.
    areaFrom = y;
    // Rows may reach a little over the column's margins.
    area = std::make_unique<gui::ScrollArea>(Rect{place.x - Gap, y, place.w + 2 * Gap, std::max(end - y, 10.0f)},
                                             state.height, state.scrolled);
}

// Doesn't look at end: rows that go beyond it are what the scrolled area is for.
Rect Column::Next(float height)
{
    const Rect row{place.x, y, place.w, height};
    y += height;
    return row;
}

void Column::Title(const Words& words)
{
    const auto [first, second] = Shape(words);
    tool::Label(Next(26), tool::Shortened(first, place.w, 17, true), 17, -1, tone::Words, true);
    if (!second.empty()) tool::Label(Next(22), tool::Shortened(second, place.w, 14), 14, -1, tone::Quiet);
    y += Gap;
}

void Column::Heading(const Words& words)
{
    const Rect row = Next(38);
    gui::Fill({row.x, row.y, row.w, 1}, tone::Line);
    tool::Pair({row.x, row.y + 4, row.w, 30}, words, 13, tone::Quiet);
}

void Column::Text(const Words& words)
{
    auto style = StyleOf(13, -1, tone::Quiet);
    style.wrap = true;
    style.row = -1;
    const auto [first, second] = Shape(words);
    // The height is measured at the column's width before the row is taken, so wrapped lines push
    // down what follows.
    for (const std::string& text : {first, second}) {
        if (text.empty()) continue;
        gui::Label(Next(gui::Measure(text, style, place.w).y + 4), text, style);
        // From the second text on: fainter, and set to the right. If the first is empty, the
        // second keeps the first's style.
        style.color = tone::Faint;
        style.column = 1;
    }
    y += Gap;
}

bool Column::Button(const Words& caption, tool::Look look)
{
    const Rect row = Next(38);
    return tool::Button({row.x, row.y, row.w, 32}, caption, look);
}

int Column::Buttons(std::initializer_list<Words> captions, int chosen)
{
    // Two to a row: 304 gives 148 each, the second starting at 156. An odd last one leaves the
    // right half empty.
    const float width = (place.w - Gap) / 2;
    int pressed = -1, i = 0;
    Rect row;
    for (const Words& caption : captions) {
        if (i % 2 == 0) row = Next(38);
        const Rect rect{row.x + (width + Gap) * float(i % 2), row.y, width, 32};
        // The number returned is the place in the list, and a chosen that matches none marks none.
        if (tool::Button(rect, caption, i == chosen ? tool::Look::Chosen : tool::Look::Plain)) pressed = i;
        ++i;
    }
    return pressed;
}

bool Column::Toggle(const Words& caption, bool& value)
{
    const Rect row = Next(38);
    tool::Pair({row.x, row.y, row.w - 48, 32}, caption);
    const Rect lever{row.Right() - 36, row.y + 6, 36, 20};
    gui::Rounded(lever, value ? tone::Accent : tone::Line, 10);
    // The knob of 14 keeps 3 from the lever's end on either side.
    gui::Rounded({value ? lever.Right() - 17 : lever.x + 3, lever.y + 3, 14, 14}, engine::White, 7);
    // The whole row takes the press, not just the lever. The new value is drawn on the next pass,
    // as the lever is already painted.
    if (!gui::Press({row.x, row.y, row.w, 32})) return false;
    value = !value;
    return true;
}

bool Column::Field(const Words& caption, std::string& text)
{
    const Rect row = Next(62);
    tool::Pair({row.x, row.y, row.w, 18}, caption);
    return gui::TextField({row.x, row.y + 22, row.w, 30}, text);
}

bool Column::Value(const Words& caption, float& value, const Range& range)
{
    constexpr float Field = 74, Apart = 14, KnobWidth = 15;
    const Rect row = Next(62), way{row.x, row.y + 25, row.w - Field - Apart, 20};
    tool::Pair({row.x, row.y, row.w, 18}, caption);
    // A wide range slides by powers of ten, so that small values get as much room as large ones.
    // Its values must be above zero.
    const auto scaled = [&](float at) { return range.isWide ? std::log10(at) : at; };
    // The ends stretch to take in a value that lies beyond them, so the slider can show it without
    // changing it.
    const float least = scaled(std::min(range.least, value)), most = scaled(std::max(range.most, value));
    // Where the earlier value lies on the way, from 0 to 1: on a wide range from 1 to 100, 10 is
    // at 0.5. The least divisor keeps a range of no width from dividing by zero.
    const float before = engine::Clamp01((scaled(range.before) - least) / std::max(most - least, 1e-6f));
    // Shortened by the knob's width, since the knob's middle can't reach the very ends. The mark
    // then lies where the knob would stand for that value.
    gui::Fill({way.x + KnobWidth / 2 + (way.w - KnobWidth) * before - 1, way.y + 2, 2, 16}, Knob);
    const float now = std::exchange(value, scaled(value)); // at its own address: the slider knows it by that
    bool isChanged = gui::Slider(way, value, least, most);
    // Puts back the exact number, as going through the logarithm and back on each pass could shift
    // it a little.
    if (!isChanged)
        value = now;
    else if (range.isWide)
        value = std::pow(10.0f, value);
    // The limits hold for typed numbers unless the range is only a guide. With 0 to 100 and 130
    // before, 120 stays and 200 becomes 130.
    if (gui::NumberField({row.Right() - Field, row.y + 21, Field, 28}, value, range.step, range.unit)) {
        // One that lies beyond the ends already, as an older file may hold, comes back by steps.
        if (!range.isGuide) value = std::clamp(value, std::min(range.least, now), std::max(range.most, now));
        isChanged = true;
    }
    return isChanged;
}

bool Column::Choose(const Item& item)
{
    // Reaches 8 beyond the row on both sides, which is why Scroll makes its area wider than the
    // column.
    const Rect row = Next(36), plate{row.x - Gap, row.y, row.w + 2 * Gap, 34};
    if (item.isChosen) {
        gui::Rounded(plate, tone::Chosen, 6);
        gui::Rounded({plate.x, plate.y + 6, 3, 22}, tone::Accent, 1);
    } else if (gui::Hovers(plate)) {
        gui::Rounded(plate, tone::Raised, 6);
    }
    const bool isFaint = item.isLocked || item.isHidden;
    const float middle = row.y + 17;
    tool::Draw(item.icon, {row.x + 10, middle}, 16, item.isChosen ? tone::Accent : tone::Faint);
    // Hidden wins over locked when an item is both, as there is room for one mark.
    if (isFaint)
        tool::Draw(item.isHidden ? tool::Icon::Hidden : tool::Icon::Lock, {row.Right() - 8, middle}, 15, tone::Faint);
    // Leaves 28 for the icon, and 24 for the mark if there is one, so a long name is cut before it
    // runs under them.
    tool::Pair({row.x + 28, row.y, row.w - 28 - (isFaint ? 24 : 0), 34}, item.words, 14,
               item.isChosen ? tone::Words
               : isFaint     ? tone::Faint
                             : Soft);
    return gui::Press(plate);
}
