#pragma once

#include "engine/ui/build.h"

#include <functional>

// Who made the game: eight portraits over everything. A press anywhere closes them, and so does Escape.
struct VRXOriginalCreditsOverlayV11 {
    static void Show();
    static bool IsOpen();
};

// The round question mark that leads there, where `isFree` allows it.
engine::Ref<engine::Object> AddHelpButton(const engine::Ref<engine::Object>& parent, const char* name,
                                          const ui::Centre& place, std::function<bool()> isFree = {});
