#pragma once

#include "match/layout/unified_layout.h"

// Where the top players' page arrows and their countdown stand: fourteen settings, such as
// "VRX.TopPlayers.Nav.V114P.LeftX". They count from the upper left corner of a page 1250 units wide. What else an
// author changes of these pieces stays in the layout's file.
namespace navigation_settings {

void Read(UnifiedLayout::LayoutFile& file);
void Write(UnifiedLayout::LayoutFile& file); // takes their places out of it

} // namespace navigation_settings
