/*
 * Controls that are run anew for each event: the same call places a control, handles the pointer
 * and paints it, and tells whether its value changed. Between calls they remember only which value
 * a finger holds (`held`), which one is being typed into (`typing`) and where windows were
 * painted. Pointer events go through `Holds`, `Press` or `Type`, which respect an event already
 * used; keys and wheel are read at Repaint. `Rows` builds a window from these: its constructor
 * sets the scale, frame and scroll area, each row takes its place by `Next`, and its destructor
 * finishes in the opposite order.
 */
#include "engine/gui/controls.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#include <algorithm>
#include <charconv>
#include <vector>

namespace gui {

using engine::Input;
using engine::Key;

namespace {

constexpr float PageHeight = 1080, TitleHeight = 44, Margin = 14, Gap = 6;

// Which control a finger holds, by the address of its value.
struct {
    // Only the address tells controls apart, so a value has to stay at one place in memory from
    // Down to Up; a fresh local copy would lose the finger.
    const void* control = nullptr;
    int finger = 0;
    // Where the finger took hold. `DragBy` moves it along, while a scroll area leaves it.
    Vec2 grip{0, 0};
} held;

// Where windows were last painted, in pixels of the screen, y down.
struct Painted {
    Rect place;
    int64_t frame;
};
std::vector<Painted> windows;
bool windowHasPointer = false;

// The field that takes what is typed. Its value changes when the typing ends.
struct {
    const void* field = nullptr;
    std::string text;
    bool isSelected = false; // the next letter replaces all
    // Set by `EndTyping` and noticed at the field's next Repaint. Typing that begins later starts
    // with it false, so a call without any typing ends nothing afterwards.
    bool mustEnd = false;
} typing;

// True for the events of a finger that went down on the control, that first one included.
bool Holds(const void* control, const Rect& rect)
{
    // There is one hold for all fingers: a second finger that goes down on a control takes it from
    // the first.
    if (Current() == Event::Down && !IsUsed() && Contains(rect)) held = {control, Finger(), Pointer()};
    if (Current() == Event::Repaint || held.control != control || held.finger != Finger()) return false;
    // Up ends the hold but still counts as held, so the control gets the finger's last position.
    if (Current() == Event::Up) held.control = nullptr;
    Use();
    return true;
}

std::string Written(float value) { return engine::UpToDecimals(value, 3); }

void TakeLetters(std::string& text)
{
    const bool isErased = Input::WentDown(Key::Backspace);
    // The selection lasts until something is typed or erased. With "abc" selected, the letter 7
    // leaves "7", and Backspace leaves nothing.
    if ((isErased || !Input::TypedText().empty()) && std::exchange(typing.isSelected, false)) text.clear();
    text += Input::TypedText();
    if (isErased) engine::EraseLastCharacter(text);
}

// Shows the text and lets it be typed. True when the typing has ended with something new in `typing.text`.
bool Type(const void* field, const Rect& rect, const std::string& shown, bool selectsAll)
{
    if (Current() == Event::Down && !IsUsed() && Contains(rect)) {
        Use();
        // A further press into the same field keeps what has been typed so far.
        if (typing.field != field) typing = {field, shown, selectsAll};
    }
    // Keys are taken at Repaint alone; otherwise the other events of the same frame would add the
    // same letters again.
    if (Current() != Event::Repaint) return false;
    const bool isTyping = typing.field == field;
    bool ended = false;
    if (isTyping) {
        TakeLetters(typing.text);
        ended = typing.mustEnd || Input::WentDown(Key::Enter) || Input::WentDown(Key::Tab) ||
                (Input::PointerWentDown() && !Covers(rect, Input::PointerPosition()));
        // Escape leaves `ended` false, so the old value stays. `typing.text` outlives the field's
        // turn, because the callers read it from there.
        if (ended || Input::WentDown(Key::Escape)) typing.field = nullptr;
    }
    Rounded(rect, isTyping ? tone::Accent : tone::Line, 6);
    Rounded({rect.x + 1, rect.y + 1, rect.w - 2, rect.h - 2},
            isTyping && typing.isSelected ? tone::Chosen : tone::Field, 5);
    // On for half a second and off for the next: at 3.2 s the count is 6 and it shows, at 3.7 s it
    // is 7 and it does not.
    const bool caret = isTyping && int(engine::Time::Unscaled() * 2) % 2 == 0;
    PlainLabel({rect.x + 8, rect.y, rect.w - 16, rect.h}, (isTyping ? typing.text : shown) + (caret ? "|" : ""),
               std::min(rect.h * 0.53f, 20.0f));
    return ended && typing.text != shown;
}

} // namespace

void PlainLabel(const Rect& rect, std::string_view text, float size, int column, const Color& color)
{
    engine::TextStyle style;
    style.size = size;
    style.column = column;
    style.color = color;
    Label(rect, text, style);
}

bool PlainButton(const Rect& rect, std::string_view caption, bool isChosen)
{
    Rounded(rect, isChosen ? tone::Accent : Hovers(rect) ? tone::Line : tone::Raised, 6);
    engine::TextStyle style;
    style.size = std::min(rect.h * 0.56f, 20.0f);
    style.color = isChosen ? tone::OnAccent : tone::Words;
    Label(rect, caption, style);
    return Press(rect);
}

bool Press(const Rect& rect)
{
    // Asked before `Button` runs, which may use the event.
    const bool comesDown = Current() == Event::Down && !IsUsed() && Contains(rect);
    // A finger that goes down anew cannot be holding anything. Without this, a control that
    // vanished before its Up came would swallow the finger's presses from then on.
    if (comesDown && held.finger == Finger()) held.control = nullptr; // its value has gone before the finger did
    const bool isPressed = Button(rect, "", {});
    // While the finger still holds a control, such as the area that it scrolls, letting go over a
    // button is no press.
    return isPressed && (!held.control || held.finger != Finger()); // or the finger has just moved something here
}

bool Segments(const Rect& rect, std::span<const std::string> values, int& chosen)
{
    Rounded(rect, tone::Line, 6);
    Rounded({rect.x + 1, rect.y + 1, rect.w - 2, rect.h - 2}, tone::Field, 5);
    const float width = (rect.w - 4) / float(values.size());
    const int before = chosen;
    for (int i = 0; i < int(values.size()); ++i) {
        const Rect segment{rect.x + 2 + width * float(i), rect.y + 2, width, rect.h - 4};
        engine::TextStyle style;
        style.size = std::min(rect.h * 0.5f, 18.0f);
        // The first value keeps neutral colours when it is chosen; only the others take the
        // accent.
        style.color = i != chosen ? tone::Quiet : i == 0 ? tone::Words : tone::OnAccent;
        if (i == chosen)
            Rounded(segment, i == 0 ? tone::Raised : tone::Accent, 4);
        else if (Hovers(segment))
            Rounded(segment, tone::Panel, 4);
        if (Button(segment, values[size_t(i)], style)) chosen = i;
    }
    return chosen != before;
}

bool Slider(const Rect& rect, float& value, float least, float most)
{
    // The knob's middle travels `way`, not the whole width, so that the knob stays inside. At a
    // width of 218 and a knob of 18, a finger 109 from the left gives (109 - 9) / 200 = 0.5.
    const float knob = std::min(rect.h * 0.75f, 18.0f), line = knob * 0.4f, way = rect.w - knob, before = value;
    if (Holds(&value, rect))
        value = engine::Lerp(least, most, engine::Clamp01((Pointer().x - rect.x - knob / 2) / way));
    // Limits that are equal or reversed would divide by zero or turn the slider round; the knob
    // then stays at the left. A value outside the limits is painted at the end but not changed
    // until a finger takes hold.
    const float share = most > least ? engine::Clamp01((value - least) / (most - least)) : 0,
                middle = rect.y + rect.h / 2;
    Rounded({rect.x, middle - line / 2, rect.w, line}, tone::Line, int(line / 2));
    Rounded({rect.x, middle - line / 2, knob / 2 + way * share, line}, tone::Accent, int(line / 2));
    Rounded({rect.x + way * share, middle - knob / 2, knob, knob}, engine::White, int(knob / 2));
    return value != before;
}

bool Toggle(const Rect& rect, std::string_view caption, bool& value)
{
    const float side = std::min(rect.h, 26.0f);
    const Rect box{rect.x, rect.y + (rect.h - side) / 2, side, side};
    Rounded(box, tone::Line, 6);
    Rounded({box.x + 1, box.y + 1, side - 2, side - 2}, tone::Field, 5);
    if (value) Rounded({box.x + 5, box.y + 5, side - 10, side - 10}, tone::Accent, 4);
    PlainLabel({rect.x + side + 10, rect.y, rect.w - side - 10, rect.h}, caption, 20);
    if (Current() == Event::Repaint || IsUsed() || !Contains(rect)) return false;
    // Every pointer event over the toggle is used, so that nothing beneath acts on it, but only Up
    // changes the value.
    Use();
    if (Current() != Event::Up) return false;
    value = !value;
    return true;
}

bool TextField(const Rect& rect, std::string& text, bool isLive)
{
    const bool hasEnded = Type(&text, rect, text, false);
    // A live field hands over its text while the typing goes on; the others wait for the end.
    // After Escape, a live one therefore keeps what it has already handed over.
    if (!hasEnded && !(isLive && IsTyping(text))) return false;
    return std::exchange(text, typing.text) != typing.text;
}

void EndTyping() { typing.mustEnd = true; }

bool IsTyping(const std::string& text) { return typing.field == &text; }

bool NumberField(const Rect& rect, float& value, float step, std::string_view unit)
{
    // The wheel is left alone while this field is typed into, as the typed text would not follow
    // the new value.
    if (Current() == Event::Repaint && Hovers(rect) && Input::Wheel().y != 0 && typing.field != &value) {
        value += Input::Wheel().y * step;
        return true;
    }
    // All is selected at first, so the first letter replaces number and unit together.
    if (!Type(&value, rect, Written(value) + std::string(unit), true)) return false;
    float typed = 0;
    const char* end = typing.text.data() + typing.text.size();
    const auto [stop, error] = std::from_chars(typing.text.data(), end, typed);
    const std::string_view rest(stop, size_t(end - stop));
    // With the unit "px", both "12" and "12px" are taken, and "12p" is refused. `from_chars` also
    // reads "inf" and "nan", hence the question whether it is finite. What is refused leaves the
    // value as it was.
    if (error != std::errc() || !(rest.empty() || rest == unit) || !std::isfinite(typed) || typed == value)
        return false;
    value = typed;
    return true;
}

bool DragBy(const Rect& handle, Rect& rect)
{
    if (!Holds(&rect, handle)) return false;
    const Vec2 moved = Pointer() - held.grip;
    // Renewed at each event, so that `moved` is only the step since the last one; from the first
    // grip, the steps would be added again and again.
    held.grip = Pointer();
    rect.x += moved.x;
    rect.y += moved.y;
    return moved != Vec2(0, 0);
}

// Content of 500 in a view of 300 can scroll by 200. The caller's own `scrolled` is clamped before
// the content is placed, because the content may have shrunk and the wheel or finger may have gone
// too far.
ScrollArea::ScrollArea(const Rect& view, float contentHeight, float& scrolled)
    : view(view), most(std::max(contentHeight - view.h, 0.0f)), scrolled(scrolled),
      clip(view, scrolled = std::clamp(scrolled, 0.0f, most))
{
}

// Runs after the content, so a control inside has the first claim on a finger; the area scrolls
// only with a Down that nobody used.
ScrollArea::~ScrollArea()
{
    constexpr float PixelsPerNotch = 60, MarkWidth = 3;
    // The clip, a member, is still in force here and shifts everything by `scrolled`; adding that
    // puts the view back in its place.
    const Rect shown{view.x, view.y + scrolled, view.w, view.h}; // as its content counts
    if (Current() == Event::Repaint && Hovers(shown)) scrolled -= Input::Wheel().y * PixelsPerNotch;
    if (most > 0 && Holds(&scrolled, shown)) {
        // The grip moves with the content, and so stays where it is.
        scrolled += held.grip.y - Pointer().y;
    }
    if (most <= 0) return;
    // With 300 of 500 in view this is 0.6, so the mark is 180 high. Scrolled to the end by 200, it
    // starts at 120 and ends at 300, the lower edge.
    const float part = view.h / (view.h + most); // of the content that is in view: so nobody takes it for all there is
    Rounded({view.Right() - MarkWidth - 2, shown.y + std::clamp(scrolled, 0.0f, most) * part, MarkWidth, view.h * part},
            tone::Faint, 1);
}

void KeepPointer(const Rect& rect)
{
    if (Current() != Event::Repaint) return;
    // The first window painted in a frame clears away those of earlier frames, so the list does
    // not grow.
    std::erase_if(windows, [](const Painted& w) { return w.frame != engine::Time::Frame(); });
    const engine::Mat4& m = CurrentMatrix(); // scaled and moved, never turned
    windows.push_back({{rect.x * m[0][0] + m[3][0], rect.y * m[1][1] + m[3][1], rect.w * m[0][0], rect.h * m[1][1]},
                       engine::Time::Frame()});
}

int WindowsAt(Vec2 screen)
{
    // The pointer counts from the bottom and windows from the top: on a screen 1080 high, 1000
    // becomes 80.
    const Vec2 at(screen.x, float(engine::Screen::Height()) - screen.y);
    return int(std::ranges::count_if(windows, [=, now = engine::Time::Frame()](const Painted& w) {
        // The last frame counts too, for questions asked before this frame's windows are painted.
        return (w.frame == now || w.frame == now - 1) && w.place.Contains(at);
    }));
}

bool WindowHasPointer()
{
    if (Input::PointerWentDown()) {
        // Decided when the pointer goes down and kept through the frame of its release: a drag
        // that leaves the window still belongs to it. It has to be asked in the frame of the
        // press, or the earlier answer stands.
        windowHasPointer = IsUnderWindow(Input::PointerPosition());
    } else if (!Input::PointerIsHeld() && !Input::PointerWentUp()) {
        windowHasPointer = false;
    }
    return windowHasPointer;
}

Rows::Rows(Window& window) : window(window), matrix(CurrentMatrix())
{
    if (Current() == Event::Down && held.finger == Finger()) held.control = nullptr; // its touch was cancelled
    // Windows are laid out on a page 1080 high, whatever the screen: at 2160 pixels, one unit is 2
    // pixels.
    const float unit = float(engine::Screen::Height()) / PageHeight;
    ScaleAround({unit, unit}, {0, 0});
    Rect& place = window.place;
    const float pageWidth = float(engine::Screen::Width()) / unit;
    // A negative place counts from the right: -320 on a page 1920 wide becomes 1600. This is
    // written back, so it happens once and dragging goes on from there.
    if (place.x < 0) place.x += pageWidth;
    // The inner `max` keeps the upper limit from falling below the lower, which `clamp` does not
    // allow, when the window is wider than the page.
    place.x = std::clamp(place.x, 0.0f, std::max(pageWidth - place.w, 0.0f));
    // The title stays on the page, so that the window can always be dragged back.
    place.y = std::clamp(place.y, 0.0f, PageHeight - TitleHeight);

    // A height of 0 lets the window grow with its rows, up to what the page leaves: at y = 100
    // that is 960, less title and margin 902.
    const float most = (place.h > 0 ? place.h : std::max(PageHeight - place.y - 20, 200.0f)) - TitleHeight - Margin;
    // `rowsHeight` was measured by the destructor in the pass before, so the window follows its
    // rows one pass late.
    const float height = place.h > 0 ? most : std::min(window.rowsHeight, most);
    const Rect title{place.x, place.y, place.w, TitleHeight};
    body = {place.x + Margin, place.y + TitleHeight + Gap, place.w - 2 * Margin, height};
    Rounded({place.x, place.y, place.w, TitleHeight + height + Margin + Gap}, tone::Panel, 12);
    Fill({place.x, title.Top(), place.w, 1}, tone::Line);
    PlainLabel({title.x + Margin, title.y, title.w - 60, title.h}, window.title, 22);
    KeepPointer({place.x, place.y, place.w, TitleHeight + height + Margin + Gap});
    // Comes before `DragBy`, so that the button has the first claim on a press in the title.
    window.isClosed = PlainButton({title.Right() - 40, title.y + 7, 30, 30}, "x");
    // Moves the window from the next pass on; `body` has been reckoned already.
    DragBy(title, place);
    // Wider than the rows by the margin, where the scroll mark finds room beside them.
    area =
        std::make_unique<ScrollArea>(Rect{body.x, body.y, body.w + Margin, body.h}, window.rowsHeight, window.scrolled);
    y = body.y;
}

Rows::~Rows()
{
    window.rowsHeight = y - body.y;
    // The order matters: the area needs the event before the rest of the window uses it up, and
    // its clip was set under the scaled matrix, which is put back last.
    area.reset();
    const Rect whole{body.x - Margin, body.y, body.w + 2 * Margin, body.h + Margin};
    // What no row wanted stops here instead of reaching what lies under the window.
    if (Current() != Event::Repaint && Contains(whole)) Use();
    SetMatrix(matrix);
}

Rect Rows::Next(float height)
{
    // Counted as if nothing were scrolled; the area's clip does the shifting.
    const Rect row{body.x, y, body.w, height};
    y += height + Gap;
    return row;
}

// Only ever scrolls further down. With the body at 50 and 300 high, a row that ends at 400 needs
// 400 + 6 - 50 - 300 = 56; a row above the view changes nothing.
void Rows::Reveal(const Rect& row) { window.scrolled = std::max(window.scrolled, row.Top() + Gap - body.y - body.h); }

void Rows::Text(std::string_view text, float size)
{
    engine::TextStyle style;
    style.size = size;
    style.column = style.row = -1;
    style.color = tone::Quiet;
    Label(Next(Measure(text, style, body.w).y), text, style);
}

bool Rows::Button(std::string_view caption) { return PlainButton(Next(), caption); }

int Rows::Buttons(std::initializer_list<std::string_view> captions)
{
    const Rect row = Next();
    // Each button counts with one gap, the last one's lying outside the row: 306 for three gives
    // 104 each, 98 of them button, and the third ends at 306.
    const float width = (row.w + Gap) / float(captions.size());
    int pressed = -1, i = 0;
    for (const std::string_view caption : captions) {
        // No early end after a press, since the remaining buttons have to be painted too. -1 means
        // that none was pressed.
        if (PlainButton({row.x + width * float(i), row.y, width - Gap, row.h}, caption)) pressed = i;
        ++i;
    }
    return pressed;
}

bool Rows::Toggle(std::string_view caption, bool& value) { return gui::Toggle(Next(), caption, value); }

bool Rows::Slider(std::string_view caption, float& value, float least, float most)
{
    const Rect row = Next();
    PlainLabel({row.x, row.y, row.w * 0.36f, row.h}, caption, 20);
    PlainLabel({row.Right() - 70, row.y, 70, row.h}, Written(value), 20, 1);
    // Ends 80 before the right edge: 70 for the number and 10 between them.
    return gui::Slider({row.x + row.w * 0.37f, row.y, row.w * 0.63f - 80, row.h}, value, least, most);
}

bool Rows::Number(std::string_view caption, float& value, float step)
{
    const Rect row = Next();
    PlainLabel({row.x, row.y, row.w * 0.55f, row.h}, caption, 20);
    return NumberField({row.x + row.w * 0.56f, row.y, row.w * 0.44f, row.h}, value, step);
}

bool Rows::Field(std::string_view caption, std::string& text)
{
    const Rect row = Next();
    PlainLabel({row.x, row.y, row.w * 0.36f, row.h}, caption, 20);
    return TextField({row.x + row.w * 0.37f, row.y, row.w * 0.63f, row.h}, text);
}

bool Rows::Choice(std::string_view caption, std::span<const std::string> values, int& chosen)
{
    const Rect row = Next();
    const float left = row.x + row.w * 0.42f, width = row.Right() - left;
    PlainLabel({row.x, row.y, row.w * 0.41f, row.h}, caption, 20);
    Rounded({left, row.y, width, row.h}, tone::Field, 8);
    // An index outside the values shows no words instead of reading past them.
    PlainLabel({left + row.h, row.y, width - 2 * row.h, row.h},
               chosen >= 0 && size_t(chosen) < values.size() ? values[size_t(chosen)] : "", 19, 0);
    const int count = int(values.size()), before = chosen;
    // Adding `count` keeps the remainder from being negative: from 0 of 4 values it goes to 3.
    if (PlainButton({left, row.y, row.h, row.h}, "<")) chosen = (chosen + count - 1) % count;
    if (PlainButton({row.Right() - row.h, row.y, row.h, row.h}, ">")) chosen = (chosen + 1) % count;
    return chosen != before;
}

} // namespace gui
