#pragma once

#include "rewards/slots/slot_page.h"

// A slot machine as players at a desk see it: a cabinet before the home, with the machine's own balance alone, and a
// table that tells what each symbol pays for the present bet.
class DeskSlotPage final : public SGWSlotPage {
public:
    explicit DeskSlotPage(SGWSlotVariantV1 machine);
    void Update() override;

private:
    engine::Ref<engine::Object> BuildGround() override;
    void BuildControls() override;
    void ToggleHelp() override;
    void ShowBet() override;

    void BuildSign();
    void AddSymbol(engine::Ref<engine::Object> list, int id);
    void AddBetKey(const char* name, const char* sign, float x, int direction);
    std::string Coin() const;

    std::vector<engine::Ref<ui::Image>> bulbs; // around the sign
    engine::Ref<ui::Text> paytableBet;
    std::vector<engine::Ref<ui::Text>> amounts;
};
