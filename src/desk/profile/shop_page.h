#pragma once

#include "avatars/avatar_trade.h"
#include "desk/profile/avatar_page.h"
#include "desk/profile/wear.h"
#include "engine/ui/build.h"

#include <array>
#include <string>
#include <vector>

class VRXAvatarPlusView;

// Things to wear, drawer by drawer. What the player doesn't own goes into a cart and on his avatar, to see how it
// looks; the cart is bought as one. Owned things are put on and taken off by a press.
class AccessoryShop final : public AvatarTrade {
public:
    explicit AccessoryShop(AvatarPage& page) : page(page) {}
    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    static constexpr size_t MostInCart = 8;
    void BuildFrame();
    void BuildCart();
    void SyncInventory(const std::function<void()>& done);
    std::vector<const ShopProduct*> Products() const; // of the open drawer
    int PageCount() const;
    void SetCategory(avatar_wear::Category next);
    void TurnTo(int nextSheet);
    void SaySheet();
    void Refresh() override;
    void ShowCards();
    void AddCard(const ShopProduct& product, int place);
    void ShowCart();
    void ShowAvatar();
    void Press(const std::string& id);
    void TakeOut(const std::string& id);
    void BuyCart();
    bool IsInCart(const std::string& id) const;

    AvatarPage& page;
    avatar_wear::Category category = avatar_wear::FanZone;
    int sheet = 0;
    std::vector<std::string> cart;
    std::string tried;

    engine::Ref<engine::Object> cards, places, thumb;
    engine::Ref<VRXAvatarPlusView> avatar;
    engine::Ref<ui::Text> speech, coins, gold, coinSum, goldSum, count;
    std::array<engine::Ref<engine::Object>, avatar_wear::Categories.size()> drawers;
};
