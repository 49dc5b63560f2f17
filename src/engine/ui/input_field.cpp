#include "engine/ui/widgets.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/painter.h"

#include <algorithm>

namespace ui {

using engine::Input;
using engine::Key;

namespace {

bool IsLead(char c) { return (uint8_t(c) & 0xc0) != 0x80; }
int Characters(std::string_view text) { return int(std::count_if(text.begin(), text.end(), IsLead)); }
size_t OffsetOf(std::string_view text, int character)
{
    size_t at = 0;
    while (at < text.size() && (character > 0 || !IsLead(text[at]))) character -= IsLead(text[at++]);
    return at;
}

std::string Only(std::string_view text, bool (*takes)(char32_t))
{
    std::string taken;
    for (size_t at = 0; at < text.size();)
        if (const char32_t c = engine::NextCharacter(text, at); takes(c)) engine::AppendCharacter(taken, c);
    return taken;
}

// Of a line that is longer than its field: the end tells what was typed, and which file a path leads to.
std::string EndThatFits(std::string_view line, const Text& text)
{
    engine::TextStyle style = text.Style();
    style.wrap = false;
    const float room = text.Pose().LocalRect().w;
    int least = 0, most = Characters(line);
    while (least < most) {
        const int half = (least + most) / 2;
        if (engine::MeasureText(line.substr(OffsetOf(line, half)), style, 0).x <= room)
            most = half;
        else
            least = half + 1;
    }
    return std::string(line.substr(OffsetOf(line, least)));
}

} // namespace

void InputField::SetValue(std::string_view wanted, bool tell)
{
    value = wanted;
    if (limit > 0 && Characters(value) > limit) value.resize(OffsetOf(value, limit));
    caret = std::min(caret, Characters(value));
    if (tell) Changed.Raise(value);
}

void InputField::Focus()
{
    if (focused) return;
    focused = true;
    caret = Characters(value);
    engine::TouchKeyboard::WriteAt(ScreenBox(Owner()));
    if (engine::TouchKeyboard::IsSupported()) {
        engine::TouchKeyboard::Options options;
        options.text = value;
        options.multiline = multiline;
        options.digits = digits;
        options.limit = limit;
        engine::TouchKeyboard::Open(options);
    }
}

void InputField::Unfocus()
{
    if (!focused) return;
    focused = false;
    if (engine::TouchKeyboard::IsSupported()) engine::TouchKeyboard::Close();
    Ended.Raise(value);
}

void InputField::OnDisable() { Unfocus(); }
void InputField::PointerClick(const PointerEvent&) { Focus(); }

void InputField::Update()
{
    bool isConfirmed = false;
    if (focused) {
        std::string typed = Input::TypedText();
        if (!multiline) std::erase(typed, '\n');
        if (takes) typed = Only(typed, takes);
        if (!typed.empty() && (limit == 0 || Characters(value) < limit)) {
            std::string next = value;
            next.insert(OffsetOf(value, caret), typed);
            caret += Characters(typed);
            SetValue(next);
        }
        if (Input::WentDown(Key::Backspace) && caret > 0) {
            std::string next = value;
            const size_t from = OffsetOf(value, caret - 1);
            next.erase(from, OffsetOf(value, caret) - from);
            --caret;
            SetValue(next);
        }
        if (Input::WentDown(Key::Left)) caret = std::max(caret - 1, 0);
        if (Input::WentDown(Key::Right)) caret = std::min(caret + 1, Characters(value));
        isConfirmed = Input::WentDown(Key::Enter) && !multiline;
        if (isConfirmed) Unfocus();
        for (const engine::Touch& touch : Input::Touches())
            if (touch.phase == engine::TouchPhase::Began && !RectContains(Owner(), touch.position)) Unfocus();
    }
    if (text) {
        std::string shown = hidesOwnText ? "" : value;
        const bool hasCaret = focused && !hidesOwnText;
        size_t at = OffsetOf(shown, caret);
        if (hasCaret) shown.insert(at, "|");
        if (!multiline && EndThatFits(shown, *text) != shown) {
            shown = EndThatFits(hasCaret ? shown.substr(0, at + 1) : shown, *text);
            at = shown.size() - 1;
        }
        if (hasCaret && int(engine::Time::Unscaled() * 2) % 2 != 0) shown.erase(at, 1); // it blinks
        text->wraps = multiline;
        text->SetValue(shown);
    }
    if (placeholder) placeholder->SetEnabled(value.empty());
    if (isConfirmed && !engine::TouchKeyboard::IsSupported()) Confirmed.Raise();
}

} // namespace ui
