#pragma once

#include "engine/core/object.h"

#include <functional>

namespace kit {

// While the screen is seen, the phone's back key and a desk's Escape run this, unless a later one lies over it. Without
// `close` they do nothing, and reach no screen below either.
void OnBack(engine::Object& screen, std::function<void()> close, bool isWrittenIn = false);

// As if that key were pressed until no screen is left that it closes: something must be seen at once. One that the
// player writes in stays, with all that lies below it.
void CloseScreens();

} // namespace kit
