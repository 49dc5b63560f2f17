#pragma once

#include "rewards/slots/slot_art.h"
#include "rewards/slots/slot_places.h"
#include "rewards/slots/slot_spins.h"

#include "engine/ui/build.h"

#include <functional>
#include <string>
#include <vector>

class CoinFlight;
class ReelSound;
class SGWSlotsWalletHudV1;
class SlotEffects;
class SlotReels;

// One slot machine. A closed page is only hidden: its reels land and its win is fetched all the same.
class SGWSlotPage : public engine::Component {
public:
    static void Open(SGWSlotVariantV1 machine);
    static bool IsAnyOpen();
    // Players at a desk see another page.
    static inline engine::Ref<SGWSlotPage> (*build)(engine::Object& canvas, SGWSlotVariantV1 machine) = nullptr;

    explicit SGWSlotPage(SGWSlotVariantV1 machine, const SlotPlaces& places = {}) : machine(machine), places(places) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void Show();
    void Hide();
    bool IsVisible() const;

protected:
    // What surrounds the reels. They are built into the part that shakes when one lands.
    virtual engine::Ref<engine::Object> BuildGround();
    virtual void BuildControls(); // with their three texts and the button that spins
    virtual void ToggleHelp();
    virtual void ShowBet();
    void ChangeBet(int direction);
    void OnSpinClicked();
    engine::Ref<engine::Object> AddButton(const char* name, const std::string& art, const ui::Centre& place,
                                          std::function<void()> click);

    const SGWSlotVariantV1 machine;
    const SlotPlaces places;
    RemoteSlotsConfig rules = RemoteSlotsConfig::BuiltIn();
    int64_t bet = 10;
    engine::Ref<engine::Object> controls, help;
    engine::Ref<ui::Button> spinButton;
    engine::Ref<ui::Text> betText, prizeText;

private:
    enum class Phase : uint8_t { Idle, Asking, Turning, Celebrating };

    void FetchRules();
    void ApplyRules(const RemoteSlotsConfig& newRules);
    void SetBet(int64_t value);

    int64_t Balance() const;
    bool CanSpin() const;
    engine::Routine Ask(int64_t clickedBet);
    engine::Routine Play(ServerSpinAnswer spin);
    void Paid(int64_t won, const std::string& why);
    engine::Routine Celebrate(int64_t payout, std::vector<SlotLine> lines);
    engine::Routine CountUp(int64_t payout);

    engine::Ref<ui::Text> trouble;
    engine::Ref<SlotReels> reels;
    engine::Ref<SlotEffects> effects;
    engine::Ref<ReelSound> sound;
    engine::Ref<CoinFlight> coins;
    engine::Ref<SGWSlotsWalletHudV1> wallet;

    Phase phase = Phase::Idle;
    bool rulesLoading = false, betChosen = false;
    float rulesFetchedAt = -1000;
    std::vector<int64_t> bets;
    std::string turning; // a spin's id
};
