#pragma once

#include "engine/ui/widgets.h"

#include <string>

class CueBattery;
struct ShopAnswer;

// Fills a cue's battery for coins, over the table or the shop. Nothing behind it takes touches while it is open.
class VantrelCueRechargeOverlayV8 final : public engine::Component {
public:
    static void Open(const std::string& cueId);
    // The one of a match, which hears of the charge. Where the window comes by itself, it must first be seen.
    static void Open(const std::string& cueId, CueBattery& battery, float secondsToSee = 0);
    static bool IsAnyOpenV3415();

    explicit VantrelCueRechargeOverlayV8(std::string cueId) : cueId(std::move(cueId)) {}
    void Awake() override;
    void Update() override;

private:
    void AddPacks(engine::Ref<engine::Object> page);
    void WakePacks();
    void TryPack(int shots);
    void ShowResult(const ShopAnswer& result);
    void ShowCue();
    void ShowCharge();
    void Close();

    std::string cueId;
    engine::Ref<CueBattery> battery; // gone with the match
    engine::Ref<ui::Image> cue, fill;
    engine::Ref<ui::Text> count, status;
    float statusUntil = 0, secondsToRest = 0;
    bool isPaying = false;
};
