#include "engine/input/input.h"

#include <SDL.h>

namespace engine {

namespace {

std::string text;
TouchKeyboard::Status state = TouchKeyboard::Status::Closed;
int mostCharacters = 0;

} // namespace

bool TouchKeyboard::IsSupported() { return SDL_HasScreenKeyboardSupport(); }

void TouchKeyboard::Open(const Options& options)
{
    text = options.text;
    mostCharacters = options.limit;
    state = Status::Visible;
    SDL_StartTextInput();
}

const std::string& TouchKeyboard::Text() { return text; }
void TouchKeyboard::SetText(std::string_view value) { text = value; }
TouchKeyboard::Status TouchKeyboard::State() { return state; }

void TouchKeyboard::Close()
{
    state = Status::Closed;
    SDL_StopTextInput();
}

} // namespace engine
