#pragma once

#include "desk/shop/sections.h"
#include "engine/core/event.h"
#include "engine/ui/widgets.h"

#include <string>
#include <string_view>
#include <vector>

class ShopBalances;

// The shop for players at a desk: four tabs over a page of eight cards, at home and during a match. Whatever the player
// buys or sells goes through the game server, as in the phone's shop.
class PoolClassicShopOverlay final : public engine::Component {
public:
    static engine::Ref<engine::Component> Open(std::string_view section); // "cues" or "tableprints"

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void GoTo(classic::Section section);
    void StepPage(int delta);
    void Refresh(); // after what is owned, chosen or offered has changed
    void Say(std::string_view status);
    void Close();

    void Choose(const std::string& productId);           // an owned one
    void Offer(const std::string& productId, bool sell); // asks first

    engine::Ref<engine::Object> Page() const { return panel; }
    const engine::Ref<engine::Object>& Question() const { return question; } // lies over everything else

private:
    void BuildFrame();
    void BuildTabs();
    void BuildPage();
    void BuildDots(int pages);
    int LastPage() const;
    void GoToPage(int target);
    void SyncPrints();
    static void ShowNews(); // in the shop that is open now, if there is one

    void Trade(const std::string& productId, bool sell);
    void TradeCue(const std::string& productId, bool sell);
    void TradePrint(const std::string& productId, bool sell);
    void BuyCelebration(const std::string& productId);
    void CloseQuestion();

    engine::Ref<engine::Object> panel, tabs, cards, dots, previous, next, status;
    engine::Ref<engine::Object> question, asking; // the latter: the one that waits for the server
    engine::Ref<ShopBalances> balances;
    classic::Section section = classic::Recommended;
    std::vector<std::string> products; // all of the section
    int page = 0, catalogRevision = -1;
    engine::Subscription settled;
};
