#include "engine/core/per_run.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#include <SDL.h>

namespace engine {

namespace {

std::string text, textBefore;
TouchKeyboard::Status state = TouchKeyboard::Status::Closed;
int mostCharacters = 0;
const PerRun run(text, textBefore, state, mostCharacters);

} // namespace

bool TouchKeyboard::IsSupported() { return SDL_HasScreenKeyboardSupport(); }

void TouchKeyboard::Open(const Options& options)
{
    text = textBefore = options.text;
    mostCharacters = options.limit;
    state = Status::Visible;
    SDL_StartTextInput();
}

void TouchKeyboard::Type(std::string_view typed)
{
    if (state != Status::Visible) return;
    if (mostCharacters <= 0 || int(Utf16Length(text) + Utf16Length(typed)) <= mostCharacters) text += typed;
}

void TouchKeyboard::Press(Key key)
{
    if (state != Status::Visible) return;
    if (key == Key::Backspace) {
        EraseLastCharacter(text);
    } else if (key == Key::Enter) {
        Close();
        state = Status::Done;
    } else if (key == Key::Escape) {
        Close();
        text = textBefore;
        state = Status::Cancelled;
    }
}

const std::string& TouchKeyboard::Text() { return text; }
void TouchKeyboard::SetText(std::string_view value) { text = value; }
TouchKeyboard::Status TouchKeyboard::State() { return state; }

void TouchKeyboard::Close()
{
    state = Status::Closed;
    SDL_StopTextInput();
}

void TouchKeyboard::WriteAt(const Rect& place)
{
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vec2 scale = Vec2(float(width), float(height)) / Vec2(float(Screen::Width()), float(Screen::Height()));
    const SDL_Rect rect{int(place.x * scale.x), height - int(place.Top() * scale.y), int(place.w * scale.x),
                        int(place.h * scale.y)};
    SDL_SetTextInputRect(&rect);
}

} // namespace engine
