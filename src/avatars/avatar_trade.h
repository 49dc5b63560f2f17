#pragma once

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "shop/shop_product.h"

#include <functional>
#include <string>
#include <vector>

// What every shop for avatars does, whatever it looks like: it knows the goods, asks the server what the account owns,
// buys, and draws itself anew when any of that has changed.
class AvatarTrade : public engine::Component {
public:
    static std::string NameOf(const ShopProduct& product);
    static std::string CoinOf(const ShopProduct& product); // the picture beside its price
    void Update() override;

protected:
    // In the order that the catalogue gives them. They last until it is loaded again.
    static std::vector<const ShopProduct*> Goods();

    virtual void Refresh() = 0;

    // In words why the server doesn't tell; empty when it has told. Not heard by a shop that has closed; of several who
    // wait for one answer, the last one hears it.
    using Told = std::function<void(const std::string& refusal)>;
    void AskForInventory(Told told = {});

    struct Sale {
        bool isDone = false, isStillAsked = false; // the latter: `done` runs once more
        std::string refusal;                       // in words. With none of them the account owned it before.
    };
    // `done` runs while `who` is there, which lies in this shop.
    void Buy(const std::vector<std::string>& ids, engine::Ref<engine::Object> who,
             std::function<void(const Sale&)> done);

private:
    void Redraw();

    bool isAsking = false;
    Told whoAsked;
    float askAgainAt = 0;
    int seen = 0;
};
