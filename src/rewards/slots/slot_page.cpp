#include "rewards/slots/slot_page.h"

#include "device/wallet.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/appear.h"
#include "kit/home_audio.h"
#include "kit/layers.h"
#include "kit/news_strip.h"
#include "rewards/coin_flight.h"
#include "rewards/reward_words.h"
#include "rewards/slots/bets.h"
#include "rewards/slots/effects.h"
#include "rewards/slots/reel_sound.h"
#include "rewards/slots/reels.h"
#include "rewards/slots/wallet_counters.h"

#include <algorithm>
#include <array>
#include <cmath>

using engine::Ref;
using engine::Time;

namespace {

constexpr float RulesFreshSeconds = 15, RulesPatience = 2;
constexpr engine::Color TooDear = engine::Color::Hex(0xff8a7a);
std::array<Ref<SGWSlotPage>, SlotGames.size()> pages; // of the present scene

} // namespace

void SGWSlotPage::Open(SGWSlotVariantV1 machine)
{
    Ref<SGWSlotPage>& page = pages[size_t(machine)];
    if (!page) {
        static constexpr const char* Names[] = {"Standard", "Golden", "Super"};
        const auto canvas = ui::CreateCanvas(std::string("SLOTS PAGE - ") + Names[size_t(machine)],
                                             ui::Canvas::Scaling::Expand, {1364, 768}, kit::layer::Slots);
        page = build ? build(canvas->Owner(), machine) : canvas->Owner().Add<SGWSlotPage>(machine);
    }
    page->Show();
}

bool SGWSlotPage::IsAnyOpen()
{
    return std::ranges::any_of(pages, [](const Ref<SGWSlotPage>& page) { return page && page->IsVisible(); });
}

void SGWSlotPage::Show()
{
    Owner().Get<ui::Canvas>()->SetEnabled(true);
    engine::Input::OpenScreen(this);
    if (phase == Phase::Idle) prizeText->SetValue("0");
    trouble->SetValue("");
    if (!rulesLoading && phase != Phase::Asking) FetchRules();
}

void SGWSlotPage::Hide()
{
    Owner().Get<ui::Canvas>()->SetEnabled(false);
    engine::Input::CloseScreen(this);
}

bool SGWSlotPage::IsVisible() const { return Owner().Get<ui::Canvas>()->Enabled(); }

void SGWSlotPage::Update()
{
    if (!IsVisible()) return;
    spinButton->interactable = CanSpin();
    betText->color = phase == Phase::Idle && bet > Balance() ? TooDear : engine::White; // tells why it can't be placed
    if (engine::Input::TakeBack(this)) return help ? ui::Vanish(help) : Hide();
}

void SGWSlotPage::OnDestroy()
{
    engine::Input::CloseScreen(this);
    if (phase == Phase::Turning) SlotSpins::Claim(turning, {}, {}); // the home was left meanwhile
}

void SGWSlotPage::FetchRules()
{
    rulesLoading = true;
    SlotSpins::FetchRules(GameOf(machine), [page = Ref<SGWSlotPage>(this)](const auto& loaded) {
        if (!page) return;
        page->rulesLoading = false;
        if (loaded) page->ApplyRules(*loaded);
    });
}

void SGWSlotPage::ApplyRules(const RemoteSlotsConfig& newRules)
{
    rules = newRules;
    rulesFetchedAt = Time::Unscaled();
    bets = BetLadder(rules.bet, betChosen ? std::optional(bet) : std::nullopt);
    SetBet(NearestBet(bets, betChosen ? bet : rules.bet.usual));
}

void SGWSlotPage::SetBet(int64_t value)
{
    bet = value;
    ShowBet();
}

void SGWSlotPage::ShowBet() { betText->SetValue(engine::Grouped(bet)); }

void SGWSlotPage::ChangeBet(int direction)
{
    if (phase != Phase::Idle) return;
    const auto now = std::find(bets.begin(), bets.end(), NearestBet(bets, bet)) - bets.begin();
    betChosen = true;
    SetBet(bets[size_t(std::clamp<int64_t>(now + direction, 0, int64_t(bets.size()) - 1))]);
}

int64_t SGWSlotPage::Balance() const
{
    return GameOf(machine).usesGold ? PoolCurrency64::GetGold() : PoolCurrency64::GetCoins();
}

bool SGWSlotPage::CanSpin() const { return phase == Phase::Idle && rules.enabled && bet >= 1 && bet <= Balance(); }

void SGWSlotPage::OnSpinClicked()
{
    if (!CanSpin()) return;
    phase = Phase::Asking;
    trouble->SetValue("");
    betChosen = true;
    StartRoutine(Ask(bet));
}

// Who is silent about the rules holds nobody up: the server refuses what they don't allow.
engine::Routine SGWSlotPage::Ask(int64_t clickedBet)
{
    const float now = Time::Unscaled();
    if (!rulesLoading && now - rulesFetchedAt > RulesFreshSeconds) FetchRules();
    co_await engine::Until([&] { return !rulesLoading || Time::Unscaled() - now > RulesPatience; });
    if (bet != clickedBet || !rules.enabled) { // by rules that came just now: the player has not agreed to them
        phase = Phase::Idle;
        co_return;
    }
    SlotSpins::Spin(GameOf(machine), bet, &Owner(), [this](const ServerSpinAnswer* spin, const std::string& why) {
        if (phase == Phase::Asking) phase = Phase::Idle;
        trouble->SetValue(why);
        if (!spin) return;
        if (IsVisible()) return void(StartRoutine(Play(*spin)));
        SlotSpins::Claim(spin->spinId, {}, {}); // it tells a win
        if (spin->payout == 0) kit::NewsStrip::Tell(LostBet(spin->bet, GameOf(machine).usesGold ? GoldSign : CoinSign));
    });
}

engine::Routine SGWSlotPage::Play(ServerSpinAnswer spin)
{
    phase = Phase::Turning;
    turning = spin.spinId;
    ApplyRules(*spin.config);
    prizeText->SetValue("0");
    wallet->AnimateBalanceChange(GameOf(machine).usesGold, Balance() + spin.bet, Balance());
    sound->Begin(SlotReels::Reels);
    co_await reels->Spin(spin.grid, [this](int reel) {
        sound->OneLanded();
        HomeAudio::PlayHomeSfxV1043("reelStop", reel == SlotReels::Reels - 1 ? 1 : 0.85f);
        effects->Land(reel);
    });
    phase = Phase::Idle;
    SlotSpins::Claim(spin.spinId, IsVisible() ? &Owner() : nullptr, [this, won = spin.payout](const std::string& why) {
        if (won > 0) Paid(won, why);
    });
    if (IsVisible() && spin.payout > 0) StartRoutine(Celebrate(spin.payout, WinningLines(spin.grid)));
}

// The coins have flown to the counter, which shows them when the server has answered.
void SGWSlotPage::Paid(int64_t won, const std::string& why)
{
    if (phase != Phase::Asking) trouble->SetValue(why); // then it speaks of the next spin
    if (!why.empty()) return;
    const bool isGold = GameOf(machine).usesGold;
    if (!IsVisible()) return kit::NewsStrip::Tell(Received(won, isGold ? GoldSign : CoinSign));
    wallet->AnimateBalanceChange(isGold, std::max<int64_t>(Balance() - won, 0), Balance());
}

engine::Routine SGWSlotPage::Celebrate(int64_t payout, std::vector<SlotLine> lines)
{
    phase = Phase::Celebrating;
    StartRoutine(CountUp(payout));
    for (const SlotLine& line : lines) {
        HomeAudio::PlayHomeSfxV1043("thunder");
        effects->StartRoutine(effects->Strike(line));
        co_await engine::ScaledSeconds(1);
    }
    const bool isGold = GameOf(machine).usesGold;
    const engine::Vec2 counter = isGold ? places.gold : places.coins;
    coins->Fly(
        {.picture = isGold ? SGWSlotArtworkV1::Path("text_gSymbol") : "SlotsGoldenWheel/goldenWheel/gw_coin_chip",
         .from = places.prize,
         .to = counter,
         .label = "+" + engine::Grouped(payout),
         .labelAt = counter + CoinFlight::BesideCounter,
         .isHeard = true});
    co_await engine::ScaledSeconds(1);
    phase = Phase::Idle;
}

engine::Routine SGWSlotPage::CountUp(int64_t payout)
{
    constexpr float CountSeconds = 0.8f, BumpSeconds = 0.35f;
    for (float t = 0; t < CountSeconds; t += Time::Delta()) {
        const double part = 1 - std::pow(1 - t / CountSeconds, 3);
        prizeText->SetValue(engine::Grouped(engine::RoundToEven(part * double(payout))));
        co_await engine::NextFrame();
    }
    prizeText->SetValue(engine::Grouped(payout));
    for (float t = 0; t < BumpSeconds; t += Time::Delta()) {
        prizeText->Pose().SetLocalScale(1 + 0.35f * std::sin(engine::Pi * t / BumpSeconds));
        co_await engine::NextFrame();
    }
    prizeText->Pose().SetLocalScale(1);
}
