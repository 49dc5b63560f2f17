#pragma once

#include <functional>

namespace engine {

// For work that somebody will need in a moment: two threads take it up while the game goes on.
void OnSpareThread(std::function<void()> work);

} // namespace engine
