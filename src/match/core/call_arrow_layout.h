#pragma once

#include "engine/data/record.h"

#include <vector>

// How authors have moved the six arrows that ask for the black's pocket, level by level, where players sit at a desk.
// Without a file all stand where the game puts them.
struct CallArrowLayout {
    struct Arrow {
        float x = 0, y = 0; // world units
        float scale = 1;
        float rotation = 0; // degrees
        RECORD(Arrow, x, y, scale, rotation)
        void Normalize();
    };
    struct Level {
        int level = 1;
        std::vector<Arrow> arrows; // by their pockets
        RECORD(Level, level, arrows)
    };
    int version = 44;
    std::vector<Level> levels;
    RECORD(CallArrowLayout, version, levels)

    static constexpr size_t Arrows = 6;
    static constexpr const char* SavedPath = "BlackPocketArrowLayoutV44.json";

    static CallArrowLayout Load(); // the author's own file, else the packaged one
    static CallArrowLayout Normalized(const CallArrowLayout& read);
    std::vector<Arrow>& OfLevel(int level);
};
