#pragma once

#include "engine/gui/gui.h"

#include <initializer_list>
#include <span>
#include <string>

namespace gui {

// The tools' own colours: nobody takes them for the game.
namespace tone {
inline constexpr Color Ground = Color::Hex(0x0e1013), Panel = Color::Hex(0x1d2025), Raised = Color::Hex(0x2a2e35),
                       Field = Color::Hex(0x14161a), Line = Color::Hex(0x363b43), Words = Color::Hex(0xe8eaed),
                       Quiet = Color::Hex(0xa4abb6), Faint = Color::Hex(0x727a86), Accent = Color::Hex(0x35c3e0),
                       OnAccent = Color::Hex(0x06222a), Chosen = Color::Hex(0x16424e);
}

// Controls for the tools of authors. Each works on the caller's own value, which must stand at the same address from
// frame to frame, and answers true when the player has just changed it. Call them in `OnGui`, for every event.
bool Slider(const Rect& rect, float& value, float least, float most);
bool Toggle(const Rect& rect, std::string_view caption, bool& value);
bool TextField(const Rect& rect, std::string& text, bool isLive = false); // live: changes with each letter
bool IsTyping(const std::string& text);                                   // in its field
void EndTyping();                                                         // as by Enter, when the fields are drawn next
// Typed, or changed by the mouse's wheel a step at a time.
bool NumberField(const Rect& rect, float& value, float step = 1, std::string_view unit = {});
bool Press(const Rect& rect); // of a button that looks like none of these
bool PlainButton(const Rect& rect, std::string_view caption, bool isChosen = false);
void PlainLabel(const Rect& rect, std::string_view text, float size = 20, int column = -1,
                const Color& color = tone::Words);
// All values side by side. Another one than the first stands out.
bool Segments(const Rect& rect, std::span<const std::string> values, int& chosen);
// Moves the rectangle along with a finger that went down on its handle.
bool DragBy(const Rect& handle, Rect& rect);

// What is higher than its view: the wheel moves it, and a finger on anything that isn't a control.
class ScrollArea {
public:
    ScrollArea(const Rect& view, float contentHeight, float& scrolled);
    ~ScrollArea();
    ScrollArea(const ScrollArea&) = delete;

private:
    Rect view;
    float most;
    float& scrolled;
    Clip clip;
};

// A window that is dragged by its title, on a page of 1080 lines whatever the screen has. Keep one as a member, and
// fill it in `OnGui` through `Rows`.
struct Window {
    std::string title;
    // Height 0: as high as its rows, as far as the page allows. A place below 0 counts from the right edge.
    Rect place{30, 30, 420, 0};
    float scrolled = 0;
    float rowsHeight = 0;  // of the last time
    bool isClosed = false; // by its cross
};
// Whoever draws something else that takes presses says so each time it paints.
void KeepPointer(const Rect& rect);
int WindowsAt(Vec2 screen); // from the lower left
inline bool IsUnderWindow(Vec2 screen) { return WindowsAt(screen) > 0; }
// True from a press on any such window or thing until the finger has left the screen. For what reads touches by itself.
bool WindowHasPointer();

// The rows of a window, from top to bottom. Touches that no row wants end at the window.
class Rows {
public:
    explicit Rows(Window& window);
    ~Rows();
    Rows(const Rows&) = delete;

    Rect Next(float height = 38);                      // a row of one's own
    void Reveal(const Rect& row);                      // scrolls down until it is in view
    void Text(std::string_view text, float size = 20); // as many lines as it needs
    bool Button(std::string_view caption);
    int Buttons(std::initializer_list<std::string_view> captions); // side by side; which one, or -1
    bool Toggle(std::string_view caption, bool& value);
    bool Slider(std::string_view caption, float& value, float least, float most);
    bool Number(std::string_view caption, float& value, float step = 1);
    bool Field(std::string_view caption, std::string& text);
    bool Choice(std::string_view caption, std::span<const std::string> values, int& chosen); // arrows at both sides

private:
    struct Frame; // the window around the rows
    Window& window;
    engine::Mat4 matrix;
    Rect body;
    float y = 0;
    std::unique_ptr<ScrollArea> area;
};

} // namespace gui
