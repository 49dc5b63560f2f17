#pragma once

#include "match/layout/unified_layout.h"

// How the design of a level's match screen is written down: what each piece of it shows, and where. Pieces are known by
// the way down to them, such as "scene:MATCH ROOT#4/HUD#0/Timer#2"; an author's own pictures stand among them.
struct DesignLayout {
    static UnifiedLayout::LayoutFile Load(int level);
    static bool Save(const UnifiedLayout::LayoutFile& file);
    static std::string KeyOf(const Object& piece);
};
