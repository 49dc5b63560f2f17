#pragma once

#include "avatars/avatar_trade.h"
#include "engine/ui/build.h"

#include <array>

// Where avatars get dressed: everything there is, eight to a page, and what the player owns. Owned things are put on
// and taken off here.
class VRXAvatarPlusShop final : public AvatarTrade {
public:
    static engine::Ref<VRXAvatarPlusShop> Open(); // over the profile
    bool CoversAll() const;                       // of the window below; not while it still grows

    void Awake() override;
    void Update() override;

private:
    enum class Tab { Recommended, Purchased };

    std::vector<const ShopProduct*> CurrentList() const;
    void Refresh() override { Show(tab, page); }
    void Show(Tab tab, int page);
    void AddCard(const ShopProduct& item, int slot);
    void ShowToast(const std::string& text);

    void OpenModal(const ShopProduct& item);
    void ConfirmBuy(const std::string& id);
    void Close();

    engine::Ref<engine::Object> root, items, modal;
    std::array<engine::Ref<engine::Object>, 2> tabs;
    engine::Ref<ui::Button> back, next;
    Tab tab = Tab::Recommended;
    int page = 0;

    engine::Ref<ui::Text> toast, modalStatus;
    engine::Ref<engine::Object> confirmKey;
    float toastUntil = 0;
};
