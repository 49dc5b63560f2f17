#pragma once

#include "engine/ui/widgets.h"

#include <string>
#include <vector>

// A text as a player sees it. Places are pixels of the screen, y up.
struct SeenText {
    std::string name, words;
    engine::Rect ink;
    std::vector<engine::Rect> letters; // that nothing covers
    size_t length;                     // with those that are covered
    float height;                      // of a letter
    bool isWhole;                      // there was room for each, and no mark of a colour is among them
};
// What lies under a window isn't seen.
std::vector<SeenText> TextsOnScreen();
