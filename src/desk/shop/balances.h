#pragma once

#include "engine/ui/widgets.h"

#include <string>

// Coins and gold above the shop's page, instead of those of the home's head. They stay bright above whatever the shop
// asks, and a receipt hangs on them.
class ShopBalances final : public engine::Component {
public:
    static engine::Ref<ShopBalances> Open(int order);
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void ShowReceipt(const std::string& text);

    static engine::Ref<ui::Text> AddBalance(engine::Ref<engine::Object> head, const char* name, const char* mark,
                                            float x, float width); // in a head whose left end is the home's
    static std::string Short(int64_t balance);

private:
    engine::Ref<engine::Object> head, receipt, ofTheHome;
    engine::Ref<ui::Text> coins, gold;
    float receiptUntil = 0;
};
