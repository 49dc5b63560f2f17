#pragma once

#include "desk/shop/parts.h"

namespace classic {

// The blue window beside a cue's card: what it can do and what a full battery costs. It stands on the side towards the
// middle of the page. One at rest is there at once.
Ref<Object> ShowWindow(Ref<Object> page, const Object& card, bool isAtRest = false);
void HideWindow(Object& window);

} // namespace classic
