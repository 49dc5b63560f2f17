#pragma once

#include "engine/core/object.h"

#include <array>
#include <vector>

// Keeps three banners below a line, and what stands below them out of their way, wherever the line goes. For pages that
// are put together by hand: whoever uses it names the pieces.
class PoolWeeklyTop3UnderLineV11 final : public engine::Component {
public:
    static constexpr int Order = 15000;
    static void OpenScene(); // a page to try it on

    engine::Ref<engine::Object> divider;
    std::array<engine::Ref<engine::Object>, 3> banners;     // top to bottom
    std::vector<engine::Ref<engine::Object>> avatarWindows; // nothing in them is seen outside
    std::vector<engine::Ref<engine::Object>> lowerUiGroups; // they only ever move down
    float gapBelowDivider = 5, gapBetweenBanners = 4, gapBeforeResults = 7;

    void LateUpdate() override { ApplyLayout(); }
    bool ApplyLayout(); // false: the pieces don't fit together, and none has moved

private:
    const char* Trouble() const;
    std::vector<engine::Ref<engine::Object>> OuterGroups() const;
    const char* told = nullptr; // once, until all is well again
};
