#pragma once

namespace engine {

// Every engine begins like this: no finger is down, no key is held, and no screen waits for the back key.
void ResetInput();

} // namespace engine
