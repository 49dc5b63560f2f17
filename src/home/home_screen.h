#pragma once

#include "engine/ui/widgets.h"

#include <functional>
#include <string>
#include <vector>

class PoolAppBootstrap;
class HomeMatches;
class HomeMenu;
class BalancePills;
class VenueCarousel;

// The screen between matches: the player's name and balances, the rooms, and the buttons that start a match.
class VRXMobileApkTourCarousel16V355052 final : public engine::Component {
public:
    explicit VRXMobileApkTourCarousel16V355052(PoolAppBootstrap& app) : app(app) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void OpenWeeklyLeagueFromTournamentsV2();
    void BuildPlayButtons();
    void RefreshEntryFee();
    void ShowEntryFee(const std::string& amount, const engine::Color& color);
    void RefreshLocks();
    void WarnOfBalances();
    void SaveSelectedLevel();
    void PlayWithFriend();
    void PlayWin();
    void ShowRoomAlone(bool alone); // without signs, arrows and play buttons
    void PlaceStage();
    void ShowWhatBelongsToRoom();
    void ShowTrouble(const std::string& message); // on the Play Win button, for a moment

    PoolAppBootstrap& app;
    engine::Ref<engine::Object> screen, stage, actions, league, leagueBackdrop;
    std::vector<engine::Ref<engine::Object>> playButtons, cupButtons; // the league has its own way in
    engine::Ref<VenueCarousel> carousel;
    engine::Ref<HomeMenu> menu;
    engine::Ref<HomeMatches> matches;
    engine::Ref<BalancePills> pills;
    engine::Ref<ui::Text> playerName, winTitle;
    engine::Ref<ui::Graphic> winPlate;
    engine::Ref<engine::Object> winLock, fee;
    engine::Subscription passed, landed, newPrices, newLanguage;
    std::vector<engine::Subscription> balances;
    std::function<void()> onLanding; // what was pressed while the rooms still ran
    float troubleUntil = 0;
    bool hasNews = false; // of balances or prices
};
