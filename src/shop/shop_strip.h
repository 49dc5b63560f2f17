#pragma once

#include "engine/ui/widgets.h"
#include "shop/shelves.h"

#include <array>
#include <map>
#include <string>
#include <vector>

class VRXMobileTourShopV3550;

// The long strip of cards, shelf after shelf. Only the cards near the view exist.
class ShopStrip final : public engine::Component {
public:
    explicit ShopStrip(VRXMobileTourShopV3550& shop) : shop(shop) {}
    void Awake() override;
    void LateUpdate() override; // the screen may have changed its width

    void Fill(); // from the catalogue and what the player owns
    void ScrollTo(int shelf);
    // Shows the card of what has just been bought, and lets it shine.
    engine::Ref<engine::Object> Welcome(const std::string& productId);
    void RebuildCards();
    int ShelfInView() const;
    const std::vector<std::string>& ForSale() const { return forSale; } // cues and all prints, as they stand

private:
    struct Cell {
        int shelf = 0;
        float x = 0, width = 0;
        std::string productId; // empty: the picture at the beginning of a shelf
    };
    void Place();
    void RefreshVisible();
    engine::Ref<engine::Object> BuildDivider(const Cell& cell);
    engine::Ref<engine::Object> BuildCard(const Cell& cell);
    void AddCue(engine::Ref<engine::Object> card, const ShopProduct& product);
    void AddPrint(engine::Ref<engine::Object> card, const ShopProduct& product);
    float ViewWidth() const;
    float End() const; // the most that it can be scrolled
    float AtLeft() const;
    float Scrolled() const; // from where one begins to read

    VRXMobileTourShopV3550& shop;
    engine::Ref<engine::Object> content;
    engine::Ref<ui::ScrollView> scroll;
    engine::Subscription moved;
    std::vector<Cell> cells;
    std::map<size_t, engine::Ref<engine::Object>> rendered; // by cell
    std::array<float, shop::ShelfCount> shelfStarts{};
    std::vector<std::string> forSale;
    engine::Vec2 shownOn{0, 0};
    bool fromRight = false; // as Arabic and Kurdish read
};
