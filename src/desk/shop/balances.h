#pragma once

#include "engine/ui/widgets.h"

#include <functional>
#include <string>

// Coins and gold above the shop's page, instead of those of the home's head. They stay bright above whatever the shop
// asks, and a receipt hangs on them.
class ShopBalances final : public engine::Component {
public:
    // `more` is what the plus signs do; without it there are none.
    static engine::Ref<ShopBalances> Open(int order, std::function<void(bool gold)> more);
    explicit ShopBalances(std::function<void(bool gold)> more) : more(std::move(more)) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void ShowReceipt(const std::string& text);

    // In a head whose left end is the home's. `plate` is what the number stands on.
    static engine::Ref<ui::Text> AddBalance(engine::Ref<engine::Object> head, const char* name, const char* mark,
                                            const char* plate, float x, float width);

private:
    const std::function<void(bool gold)> more;
    engine::Ref<engine::Object> head, receipt, ofTheHome;
    engine::Ref<ui::Text> coins, gold;
    float receiptUntil = 0;
};
