#pragma once

#include "engine/ui/build.h"

#include <string>
#include <vector>

namespace kit {

// A word or a picture of a line. Lengths are pixels of the sheet on which pages are drawn.
struct Part {
    std::string name;
    float size = 0; // of its letters, or its height
    std::string text{}, picture{};
    engine::Color color{};
    float before = 0;      // more room than the usual gap
    std::string meaning{}; // of a word that other languages have several for
};
// Words and pictures side by side, together in the middle of their place. Where there is too little room they get
// smaller together. Read from the right they change sides.
engine::Ref<engine::Object> AddLine(engine::Ref<engine::Object> parent, std::string name, const ui::Place& place,
                                    const std::vector<Part>& parts, float gap = 10);

} // namespace kit
