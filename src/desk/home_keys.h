#pragma once

#include "engine/ui/build.h"

#include <functional>

// The four keys above a page at a desk: shop, free coins, invitations and slots. The strip is as large as desk::Strip.
struct HomeKeys {
    std::function<void()> getCoins;
    std::function<bool()> mayPress = [] { return true; };
    void AddTo(const engine::Ref<engine::Object>& strip) const;
};
