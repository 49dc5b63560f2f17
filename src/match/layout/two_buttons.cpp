#include "match/layout/two_buttons.h"

#include "device/doors.h"
#include "engine/core/math_records.h"
#include "match/layout/packaged_record.h"

namespace {

constexpr int FirstSnookerLevel = 15;

struct TwoButtonsLayout {
    bool applyToAllMobileLevels = false;                                         // else on the first snooker table
    engine::Vec2 greenShopButtonOffset{0, 0}, blackStarsCelebrationOffset{0, 0}; // y runs up
    RECORD(TwoButtonsLayout, applyToAllMobileLevels, greenShopButtonOffset, blackStarsCelebrationOffset)
};

} // namespace

TwoButtonsMoved TwoButtonsMoved::On(int level)
{
    if (!IsPhone()) return {}; // they stand elsewhere
    const auto layout = ReadPackaged<TwoButtonsLayout>("VRXMobileButtonsPositionsV355029/MobileButtonsPositionsV355029",
                                                       {}, "The places of shop and celebrations: ");
    if (!layout || (!layout->applyToAllMobileLevels && level != FirstSnookerLevel)) return {};
    const engine::Vec2 toPage{PageUnitsOfButtons, -PageUnitsOfButtons};
    return {layout->greenShopButtonOffset * toPage, layout->blackStarsCelebrationOffset * toPage};
}
