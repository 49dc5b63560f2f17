#pragma once

#include "engine/ui/build.h"

#include <functional>

// All countries to choose from, in a list under the thumb. A tap anywhere else closes it.
struct CountryList {
    static void Open(engine::Ref<engine::Object> parent, const ui::Centre& place, std::function<void()> chosen);
};
