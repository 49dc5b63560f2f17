#include "match/core/call_arrow_layout.h"

#include "engine/core/math.h"
#include "match/layout/packaged_record.h"
#include "match/layout/saved_record.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cmath>

using Layout = CallArrowLayout;

void Layout::Arrow::Normalize()
{
    scale = std::clamp(scale > 0 ? scale : 1, 0.15f, 6.0f);
    rotation = std::fmod(rotation, 360.0f);
    if (rotation < 0) rotation += 360;
}

Layout Layout::Normalized(const Layout& read)
{
    Layout clean;
    for (int level = 1; level <= rules::VenueCount; ++level)
        clean.levels.push_back({level, std::vector<Arrow>(Arrows)});
    for (const Level& level : read.levels) {
        std::vector<Arrow>& arrows = clean.OfLevel(level.level);
        for (size_t i = 0; i < std::min(level.arrows.size(), Arrows); ++i) {
            arrows[i] = level.arrows[i];
            arrows[i].Normalize();
        }
    }
    return clean;
}

Layout Layout::Load()
{
    if (const auto saved = ReadSaved<Layout>(SavedPath)) return Normalized(*saved);
    return Normalized(ReadPackaged<Layout>("BlackPocketArrowLayoutV44", {},
                                           "VANTREL: Black-pocket layout JSON could not be read. Using legacy/default "
                                           "values. ")
                          .value_or(Layout()));
}

std::vector<Layout::Arrow>& Layout::OfLevel(int level) { return levels[size_t(rules::NearestVenue(level) - 1)].arrows; }
