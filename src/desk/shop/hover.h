#pragma once

#include "desk/shop/card.h"
#include "desk/shop/hover_settings.h"

// What the mouse wakes on a cue's card: the cue rises, glows and breathes until the mouse leaves, and a window slides
// in beside it. Stands on the shop's page and asks in each frame what lies under the mouse.
class CueHover final : public engine::Component {
public:
    explicit CueHover(PoolClassicShopOverlay& shop) : shop(shop) {}
    void Update() override;
    static inline bool isShown = false; // on the first cue, for an author who tunes it

private:
    engine::Ref<engine::Object> CardUnderMouse() const;

    PoolClassicShopOverlay& shop;
    engine::Ref<engine::Object> card, window;
    unsigned knownPreferences = 0;
};
