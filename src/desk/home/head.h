#pragma once

#include "engine/ui/build.h"

#include <functional>

class PoolAppBootstrap;
class VRXFreeCoinsV1;
class VRXLevelRewardsV1;

// What stays in sight while the home's page scrolls: the player with his level and balances at the left, gifts at the
// right, and the round buttons in the lower corner.
class DeskHead final : public engine::Component {
public:
    explicit DeskHead(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;
    void Update() override;

    void ShowGifts(bool on); // they make room for two players
    void TakeFreeCoins();
    engine::Ref<engine::Object> SettingsButton() const { return settings; }
    float DrawerShown() const; // 0 to 1: the level rewards, which the lower page makes room for

private:
    void BuildPlayer();
    void BuildGifts();
    void BuildCorner();
    void LayOut();
    void ShowWinners();
    void OpenOnce(const std::function<engine::Ref<engine::Object>()>& open);

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> player, gifts, corner, settings, winnerBar, progress, hint, mark, window;
    engine::Ref<ui::Text> winners, level, have, need;
    engine::Ref<VRXFreeCoinsV1> freeCoins;
    engine::Ref<VRXLevelRewardsV1> levelRewards;
    float nextLook = 0;
};
