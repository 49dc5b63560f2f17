#pragma once

#include "engine/ui/build.h"

#include <functional>

// Signs that return on many pages.
namespace kit {

// A padlock on a dark disc: what it lies on can't be had yet.
ui::Picture Lock();
// A blue disc whose triangle leads to a side: -1 or 1.
ui::Made RoundArrow(int side, std::function<void()> press);

} // namespace kit
