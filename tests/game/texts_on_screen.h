#pragma once

#include "engine/ui/widgets.h"

#include <string>
#include <vector>

// A text as a player sees it. Places are pixels of the screen, y up.
struct SeenText {
    std::string name, words;
    engine::Rect ink;
    float letters; // their height in pixels
    bool isWhole;
};
// What lies under a window isn't seen.
std::vector<SeenText> TextsOnScreen();
