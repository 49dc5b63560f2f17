#pragma once

#include "rewards/slots/slot_art.h"
#include "rewards/slots/slot_spins.h"

#include "engine/ui/build.h"

#include <functional>
#include <optional>
#include <vector>

class CoinFlight;
class ReelSound;
class SGWSlotsWalletHudV1;
class SlotEffects;
class SlotReels;

// One slot machine. A closed page is only hidden: its reels land and its win is fetched all the same.
class SGWSlotPage final : public engine::Component {
public:
    static void Open(SGWSlotVariantV1 machine);
    static bool IsAnyOpen();

    explicit SGWSlotPage(SGWSlotVariantV1 machine) : machine(machine) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void Show();
    void Hide();
    bool IsVisible() const;

private:
    enum class Phase : uint8_t { Idle, Asking, Turning, Claiming, Celebrating };

    void BuildMachine();
    void BuildControls();
    engine::Ref<engine::Object> AddButton(const char* name, const std::string& art, const ui::Centre& place,
                                          std::function<void()> click);
    void ToggleHelp();

    void FetchRules(std::function<void()> then = {});
    void ApplyRules(const RemoteSlotsConfig& newRules);
    void SetBet(int64_t value);
    void ChangeBet(int direction);

    bool CanSpin() const;
    void OnSpinClicked();
    void SendSpin(int64_t clickedBet);
    engine::Routine Play(ServerSpinAnswer answer);
    void OnClaimed(const ServerClaimAnswer* claim);
    engine::Routine Celebrate(int64_t payout, std::vector<SlotLine> lines);
    engine::Routine CountUp(int64_t payout);

    const SGWSlotVariantV1 machine;
    engine::Ref<engine::Object> controls, help, shield;
    engine::Ref<SlotReels> reels;
    engine::Ref<SlotEffects> effects;
    engine::Ref<ReelSound> sound;
    engine::Ref<CoinFlight> coins;
    engine::Ref<SGWSlotsWalletHudV1> wallet;
    engine::Ref<ui::Button> spinButton;
    engine::Ref<ui::Text> betText, prizeText;

    Phase phase = Phase::Idle;
    RemoteSlotsConfig rules = RemoteSlotsConfig::BuiltIn();
    bool rulesLoading = false, betChosen = false;
    float rulesFetchedAt = -1000;
    std::vector<int64_t> bets;
    int64_t bet = 10;
    std::optional<ServerSpinAnswer> serverSpin; // its win is still to be claimed
};
