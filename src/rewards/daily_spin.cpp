#include "rewards/daily_spin.h"

#include "device/pref_keys.h"
#include "engine/core/per_run.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/home_layout.h"
#include "kit/layers.h"
#include "kit/wallet_effects.h"
#include "kit/window.h"
#include "rewards/server_gift.h"
#include "rewards/spin_wheel.h"
#include "wire/rewards.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using View = VRXDailySpinViewV1;

namespace {

constexpr float MostTurnSeconds = 12;
Ref<VRXDailySpinControllerV1> open;

bool IsGold(const SpinPrize& prize) { return engine::EqualIgnoringCase(prize.kind, "gold"); }
std::string Outcome(const SpinPrize& prize)
{
    return "You won " + engine::Grouped(prize.amount) + (IsGold(prize) ? " Gold" : " Coins");
}

class DailySpinGift final : public ServerGift {
public:
    DailySpinGift() : ServerGift("/api/game/daily-spin", "/spin", prefs::DailySpinPending) {}

    std::vector<View::Sector> sectors;
    bool isOffered = true;
    std::optional<int> toTurnTo; // a prize that was just won
    int64_t wonCoins = 0;
    std::string outcome, trouble;

private:
    Terms Read(const std::string& json) override
    {
        const auto told = engine::FromJson<DailySpinRecord>(json);
        if (!told) return {};
        TakeSectors(told->rewards);
        const bool isSpin =
            told->reward && told->rewardIndex && *told->rewardIndex >= 0 && *told->rewardIndex < View::SegmentCount;
        isOffered = isSpin || (told->configured && told->enabled);
        if (told->ok) trouble.clear();
        if (told->ok && isSpin) won = *told;
        if (told->lastSpin) last = told->lastSpin->reward;
        const std::string why = !told->message.empty() ? told->message
                                : !told->error.empty() ? told->error
                                : !told->code.empty()  ? told->code
                                                       : "Reopen Daily Spin to verify your reward.";
        return {true,
                told->ok,
                told->canSpin && !isSpin,
                why,
                told->serverNowUtc,
                told->nextSpinAtUtc,
                told->coinsAfter,
                told->goldAfter,
                told->lastSpin ? told->lastSpin->requestId : "",
                told->code == "DAILY_SPIN_COOLDOWN",
                isSpin};
    }

    // Only a whole wheel is shown: every place once.
    void TakeSectors(const std::vector<SpinPrize>& prizes)
    {
        std::vector<View::Sector> all(View::SegmentCount);
        for (const SpinPrize& prize : prizes)
            if (prize.index >= 0 && prize.index < View::SegmentCount)
                all[size_t(prize.index)] = {prize.label.empty() ? std::to_string(prize.amount) : prize.label,
                                            IsGold(prize)};
        const bool isWhole = std::none_of(all.begin(), all.end(), [](const View::Sector& s) { return s.text.empty(); });
        if (isWhole && prizes.size() == all.size()) sectors = std::move(all);
    }

    void Won() override
    {
        outcome = Outcome(*won.reward);
        toTurnTo = won.rewardIndex;
        wonCoins = IsGold(*won.reward) ? 0 : won.reward->amount;
    }
    void FoundGiven() override { outcome = Outcome(last); }
    void Forget() override
    {
        outcome.clear();
        trouble.clear();
        toTurnTo.reset();
    }
    void Failed(const std::string& why) override { trouble = why; }
    void CouldNotLook(const std::string& why) override { trouble = why; }

    DailySpinRecord won;
    SpinPrize last; // of the account, whether this device has seen it or not
};

DailySpinGift gift;
const engine::PerRun run(gift);

} // namespace

Ref<Object> VRXDailySpinControllerV1::Open()
{
    const auto screen = kit::NewScreen("DAILY SPIN - ORIGINAL TOUR HD", kit::layer::DailySpin, kit::Sheet);
    open = screen->Add<VRXDailySpinControllerV1>();
    return screen;
}

bool VRXDailySpinControllerV1::IsOpen() { return bool(open); }

bool VRXDailySpinControllerV1::IsSpinFree()
{
    gift.Follow();
    return gift.CanClaim();
}

void VRXDailySpinControllerV1::OnApplicationFocus(bool hasFocus)
{
    if (hasFocus) gift.AskAgain(); // hours may have passed
}

// The picture has a wide margin.
Ref<engine::Sprite> VRXDailySpinControllerV1::Icon()
{
    static Ref<engine::Sprite> icon;
    const auto texture = engine::Assets::Texture("DailySpinOriginal/dailySpinHomeIcon");
    if (icon || !texture) return icon;
    const auto w = float(texture->Width()), h = float(texture->Height());
    return icon = engine::Sprite::Create(texture,
                                         {.rect = engine::Rect{0.2695f * w, 0.2608f * h, 0.4593f * w, 0.4593f * h}});
}

void VRXDailySpinControllerV1::Awake()
{
    gift.toTurnTo.reset();
    gift.AskAgain();
    const auto close = [canvas = Ref<Object>(&Owner())] {
        if (canvas->Get<View>()->IsTurning()) VRXWalletDeltaFxV1::PlayWin(gift.wonCoins, *canvas); // it is won already
        ui::Vanish(canvas);
    };
    Owner().Add<View>([] { gift.Claim(); }, close);
    Update();
}

void VRXDailySpinControllerV1::Update()
{
    const auto view = Owner().Get<View>();
    if (view->IsTurning()) return;
    gift.Follow();
    view->SetSectors(gift.sectors);
    if (gift.toTurnTo && *gift.toTurnTo >= 0 && *gift.toTurnTo < View::SegmentCount) {
        view->SetStatus("Spinning...", false);
        VRXWalletDeltaFxV1::Announce(gift.wonCoins, MostTurnSeconds);
        return view->AnimateToSegment(*std::exchange(gift.toTurnTo, std::nullopt),
                                      [view] { VRXWalletDeltaFxV1::PlayWin(gift.wonCoins, view->PrizeSign()); });
    }
    const bool isReady = gift.IsKnown() && !gift.sectors.empty();
    if (gift.IsBusy())
        view->SetStatus(gift.IsClaiming() ? "Spinning..." : "Loading...", false);
    else if (!isReady)
        view->SetStatus(gift.trouble.empty() ? "Server unavailable. Reopen to retry." : gift.trouble, false);
    else if (!gift.trouble.empty())
        view->SetStatus(gift.trouble, false);
    else if (!gift.isOffered)
        view->SetStatus("Daily Spin is unavailable", false);
    else if (gift.CanClaim())
        view->SetStatus("Congratulations! You earned a Free Daily Spin!", true);
    else
        view->SetStatus((gift.outcome.empty() ? "" : gift.outcome + "   |   ") + "Next free spin  " + gift.TimeLeft(),
                        false);
}
