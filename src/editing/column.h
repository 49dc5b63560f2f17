#pragma once

#include "engine/gui/controls.h"

#include <initializer_list>
#include <string>
#include <vector>

// What the editors say, they say in English and in Arabic. One of the two stands first and bright.
struct Words {
    std::string english, arabic;
    static inline bool arabicFirst = false;
    std::string First() const; // as it is drawn
};

namespace tool {

enum class Icon : uint8_t { Picture, Text, Group, Ball, Lock, Eye, Hidden, Search, Tick, Handles };
void Draw(Icon icon, gui::Vec2 middle, float size, const gui::Color& color);

void Label(const gui::Rect& row, std::string_view text, float size = 14, int column = -1,
           const gui::Color& color = gui::tone::Words, bool isStrong = false);
float WidthOf(std::string_view text, float size, bool isStrong = false);
std::string Shortened(std::string text, float width, float size, bool isStrong = false); // with dots where it is cut
// One over the other.
void Stacked(const gui::Rect& rect, const Words& words, float size, int column, const gui::Color& color);
// The first language at the left, the other at the right as far as there is room.
void Pair(const gui::Rect& row, const Words& words, float size = 14, const gui::Color& color = gui::tone::Words);
enum class Look : uint8_t { Plain, Main, Chosen };
bool Button(const gui::Rect& rect, const Words& caption, Look look = Look::Plain);
bool SearchField(const gui::Rect& rect, std::string& text);

} // namespace tool

// One of the two columns beside the game: rows from top to bottom. The rows after `Scroll` move when there are too
// many. What stands at the foot comes before it, for all that follows is cut off where the scrolled rows end.
class Column {
public:
    struct State {
        float scrolled = 0, height = 0;
    };
    Column(const gui::Rect& place, State& state);
    ~Column();
    Column(const Column&) = delete;

    void FootText(const Words& words, const gui::Color& color = gui::tone::Faint);
    int FootButtons(const std::vector<Words>& captions); // beside each other; which one was pressed, or -1
    void Scroll();
    gui::Rect Next(float height);

    void Title(const Words& words);
    void Heading(const Words& words); // begins a group
    void Text(const Words& words);
    bool Button(const Words& caption, tool::Look look = tool::Look::Plain);
    // Two in a row; which one was pressed, or -1.
    int Buttons(std::initializer_list<Words> captions, int chosen = -1);
    bool Toggle(const Words& caption, bool& value);
    bool Field(const Words& caption, std::string& text); // counts at Enter, or when it is left

    // A slider and a number that can be typed. The tick on the slider is the value before the edit.
    struct Range {
        float least = 0, most = 1, before = 0, step = 0.01f;
        const char* unit = "";
        bool isWide = false;  // from hundredths to thousands: each step of the slider multiplies
        bool isGuide = false; // a typed number may lie beyond the slider's ends
    };
    bool Value(const Words& caption, float& value, const Range& range);

    struct Item {
        Words words;
        tool::Icon icon = tool::Icon::Picture;
        bool isChosen = false, isLocked = false, isHidden = false;
    };
    bool Choose(const Item& item); // true when it was pressed

private:
    gui::Rect Foot(float height);

    gui::Rect place;
    State& state;
    float y, end;
    std::unique_ptr<gui::ScrollArea> area;
    float areaFrom = 0;
};
