#pragma once

#include "engine/ui/widgets.h"

#include <string>

class CueBattery;

// Fills a cue's battery for coins, over the table. Nothing behind it takes touches while it is open.
class VantrelCueRechargeOverlayV8 final : public engine::Component {
public:
    static void Open(const std::string& cueId, CueBattery& battery);
    static bool IsAnyOpenV3415();

    VantrelCueRechargeOverlayV8(std::string cueId, CueBattery& battery) : cueId(std::move(cueId)), battery(&battery) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void AddPacks(engine::Ref<engine::Object> page);
    void TryPack(int shots);
    void ShowCharge();
    void Close();

    std::string cueId;
    engine::Ref<CueBattery> battery; // gone with the match
    engine::Ref<ui::Image> fill;
    engine::Ref<ui::Text> count, status;
    float statusUntil = 0;
};
