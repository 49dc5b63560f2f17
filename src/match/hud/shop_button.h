#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"

class GameRebuildBootstrap;

// Opens the shop over the running match. What the player chooses there lies on the table at once.
class VRXMobileGameShopButtonV3550 final : public engine::Component {
public:
    explicit VRXMobileGameShopButtonV3550(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void ShowClockInShop();

    GameRebuildBootstrap& match;
    engine::Ref<engine::Object> screen, button;
    engine::Ref<ui::Image> clock; // in the shop, as long as that is open
    engine::Rect place;           // on the match's page
    engine::Subscription cueChanged;
};
