#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"

#include <string>
#include <string_view>
#include <vector>

class ShopStrip;

// The shop: every cue, table print and celebration in one strip that is swiped, and one of them large. It covers the
// whole screen, at home and during a match. Whatever the player buys or sells goes through the game server.
class VRXMobileTourShopV3550 final : public engine::Component {
public:
    static void OpenForMobile(std::string_view section); // "cues", "tableprints" or "celebrations"
    static bool IsModalOpen();
    static engine::Ref<engine::Object> CustomersFace(); // in the head line; none while the shop is closed

    void Awake() override;
    void Update() override;

    void TapCard(const std::string& productId);
    void OpenDetail(const std::string& productId);
    void CloseDetail();
    void Select(const std::string& productId); // an owned one
    void ShowTransactionPrompt(const std::string& productId, bool sell);
    void ShowPrintServerMessage(const std::string& message, const char* title = "PRINTS SERVER");
    void RefreshSelection(); // cards and the large view, after what is owned or chosen has changed

private:
    void Close();
    void BuildHeader();
    void ShowBalances();
    void BuildTabs();
    void PlaceTabs();
    void Fill();
    void JumpTo(int shelf);
    void RefreshPrints();
    void ShowWhyPrintsAreUnknown();
    void BuildDetail();
    void MoveDetail(int step);
    void Trade(const std::string& productId, bool sell);
    void ClosePrompt();
    void Traded(const struct ShopAnswer& answer, const std::string& productId, bool sell);

    engine::Ref<engine::Object> left, middle, right; // the page, at either edge and in the middle of a wider screen
    engine::Ref<ShopStrip> strip;
    engine::Ref<engine::Object> detail, prompt, asking; // the last: the prompt that waits for its answer
    engine::Ref<engine::Object> face, tabBar, cancel;
    engine::Ref<ui::Text> coins, gold, status;
    engine::Ref<ui::Button> confirm;
    std::vector<engine::Ref<engine::Object>> tabs;
    std::string shownProduct;
    int filledRevision = 0, litTab = -1;
    float tabsWidth = 0;
    engine::Subscription settled;
};
