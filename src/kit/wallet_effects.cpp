#include "kit/wallet_effects.h"

#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/shapes.h"
#include "kit/layers.h"
#include "kit/looks.h"

#include <algorithm>

using engine::Clamp01;
using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using engine::Vec2;

namespace {

constexpr float NoteSeconds = 2.2f, NoteStays = 1.9f, FlightSeconds = 1.15f, FlashSeconds = 0.5f,
                MostWaitForCounter = 1;
constexpr float CoinsApart = 0.045f, CoinSeconds = 0.65f;
constexpr Color Ink = Color::Hex(0x111820), CrossColor = Color::Hex(0xb3b3b3), CreditColor{0.4f, 1, 0.5f},
                PriceColor = Color::Hex(0xff8a7a);
const std::string CoinPicture = "vantrelglobal/Texture2D/Coins Symbol",
                  GoldPicture = "vantrelglobal/Texture2D/Gold_Symbol";

std::vector<Ref<Object>> counters;
std::vector<Ref<VRXWalletDeltaFxV1>> flights;
struct {
    int64_t credit = 0;
    float until = -1;
} announced;
const engine::PerRun run(counters, flights, announced);

Ref<Object> VisibleCounter()
{
    std::erase_if(counters, [](const Ref<Object>& counter) { return !counter; });
    const auto seen = std::find_if(counters.rbegin(), counters.rend(),
                                   [](const Ref<Object>& counter) { return counter->IsActiveInHierarchy(); });
    return seen == counters.rend() ? Ref<Object>{} : *seen;
}

Vec2 MiddleOnScreen(const Object& object)
{
    const auto corners = object.transform.WorldCorners();
    return Vec2(corners[0] + corners[2]) / 2.0f;
}

} // namespace

void VRXWalletDeltaFxV1::RegisterCoinsCounter(Ref<Object> counter) { counters.push_back(std::move(counter)); }

Ref<VRXWalletDeltaFxV1> VRXWalletDeltaFxV1::Begin()
{
    const auto canvas = ui::CreateCanvas("WALLET DELTA EFFECTS", ui::Canvas::Scaling::MatchHeight, {1280, 768},
                                         kit::layer::WalletEffects,
                                         true); // a bet is seen while its table opens
    canvas->takesTouches = false;
    const auto effect = canvas->Owner().Add<VRXWalletDeltaFxV1>();
    if (const Ref<Object> seen = VisibleCounter()) effect->counter = MiddleOnScreen(*seen);
    effect->bornAt = Time::Unscaled();
    return effect;
}

void VRXWalletDeltaFxV1::PlayEntry(int64_t fee)
{
    if (fee > 0) Tell("You just <color=#BC4A24>bet</color> 🪙 " + engine::Grouped(fee) + ".");
}

void VRXWalletDeltaFxV1::Tell(const std::string& words)
{
    if (VisibleCounter()) Begin()->AddNote(words);
}

void VRXWalletDeltaFxV1::FlashEntryCounter()
{
    if (VisibleCounter()) Begin()->AddFlash();
}

void VRXWalletDeltaFxV1::Announce(int64_t credit, float seconds)
{
    announced = {std::max<int64_t>(credit, 0), Time::Unscaled() + seconds};
}

int64_t VRXWalletDeltaFxV1::OnTheWay()
{
    std::erase_if(flights, [](const Ref<VRXWalletDeltaFxV1>& flight) { return !flight; });
    int64_t all = Time::Unscaled() < announced.until ? announced.credit : 0;
    for (const auto& flight : flights) all += flight->NotYetLanded();
    return all;
}

int64_t VRXWalletDeltaFxV1::NotYetLanded() const
{
    const float sinceFirst = Time::Unscaled() - bornAt - CoinSeconds;
    const int landed = sinceFirst < 0 ? 0 : std::min(int(sinceFirst / CoinsApart) + 1, int(coins.size()));
    return credit - credit * landed / int64_t(coins.size());
}

void VRXWalletDeltaFxV1::PlayWin(int64_t credit, const Object& from)
{
    announced = {};
    if (credit <= 0) return;
    const auto effect = Begin();
    effect->from = MiddleOnScreen(from);
    effect->credit = credit;
    effect->counterUntil = Time::Unscaled() + MostWaitForCounter;
    flights.push_back(effect);
    effect->LookForCounter();
}

void VRXWalletDeltaFxV1::PlayPurchase(int64_t price, bool isGold, const Object& balance, const Object& bought)
{
    const auto effect = Begin();
    effect->isLeaving = true;
    effect->counter = MiddleOnScreen(balance);
    effect->from = MiddleOnScreen(bought);
    effect->AddFlight(-price, isGold ? GoldPicture : CoinPicture);
}

void VRXWalletDeltaFxV1::LookForCounter()
{
    bornAt = Time::Unscaled();
    if (const Ref<Object> seen = VisibleCounter()) {
        counter = MiddleOnScreen(*seen);
        AddFlight(credit, CoinPicture);
    } else if (bornAt >= counterUntil) {
        engine::Destroy(Ref<Object>(&Owner()));
    }
}

Vec2 VRXWalletDeltaFxV1::Place(Vec2 screen) const { return ui::ScreenToLocal(Owner(), screen); }

void VRXWalletDeltaFxV1::AddNote(const std::string& says)
{
    constexpr float Height = 58, Below = 74, Edge = 8, Tip = 22;
    const Ref<Object> canvas(&Owner());
    const auto bubble = ui::Build(canvas, {"You just bet - confirmed entry", ui::Empty{}, ui::Centre{}});
    note = bubble->Add<ui::CanvasGroup>();
    const auto words = ui::Build(bubble, {"Bet caption", ui::Label{says, 25, ui::Bold, Ink}, ui::Fill{}});
    words->Get<ui::Text>()->wraps = false;
    const float width = words->Get<ui::Text>()->PreferredWidth() + 2 * Tip + 20;
    const Vec2 at = Place(counter);
    const float room = Pose().LocalRect().w / 2 - width / 2 - Edge, x = std::clamp(at.x, -room, room);
    ui::Put(*bubble, ui::Centre{x, at.y - Below, width, Height});
    const float tip = std::clamp(at.x - x, -width / 2 + Tip, width / 2 - Tip);
    const auto made = ui::Build(
        bubble,
        {{"Pointer to coin balance", ui::Box{}, ui::Centre{tip, Height / 2 - 2, 24, 24}},
         {"Bubble", ui::Box{}, ui::Fill{}},
         {"Dismiss decoration", ui::Label{"×", 18, false, CrossColor}, ui::Centre{width / 2 - 13, 17, 20, 20}}});
    made[0]->transform.SetLocalRotation(engine::TurnZ(45));
    made[1]->Get<ui::Image>()->sprite = engine::RoundedBox(14);
    made[1]->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    words->MakeLast();
    Update();
}

void VRXWalletDeltaFxV1::AddFlash()
{
    const Ref<Object> canvas(&Owner());
    const Vec2 at = Place(counter);
    const auto light =
        kit::AddLight(canvas, "Reference wallet white flash", ui::Centre{at.x, at.y, 240, 110}, engine::White);
    flash = light->Add<ui::CanvasGroup>();
    Update();
}

Color VRXWalletDeltaFxV1::ColorOfChange() const { return isLeaving ? PriceColor : CreditColor; }

void VRXWalletDeltaFxV1::AddFlight(int64_t change, const std::string& picture)
{
    const Ref<Object> canvas(&Owner());
    for (auto& coin : coins)
        coin = ui::Build(canvas, {"Transfer coin", ui::Fitted(picture), ui::Centre{0, 0, 42, 42}})->Get<ui::Image>();
    amount =
        ui::Build(canvas, {"Signed actual change",
                           ui::Label{(change < 0 ? "" : "+") + engine::Grouped(change), 32, ui::Bold, ColorOfChange()},
                           ui::Centre{0, 0, 250, 46}})
            ->Get<ui::Text>();
    const auto shadow = amount->Owner().Add<ui::Shadow>();
    shadow->color = Ink;
    shadow->offset = {1.5f, -1.5f};
    Update();
}

// The coins leave one after the other and fan out on their way.
void VRXWalletDeltaFxV1::MoveFlight(float age)
{
    const Vec2 start = Place(isLeaving ? counter : from), end = Place(isLeaving ? from : counter);
    for (size_t i = 0; i < coins.size(); ++i) {
        const float since = age - CoinsApart * float(i), e = Clamp01(since / CoinSeconds), left = 1 - e;
        const float bow = std::sin(engine::Pi * e);
        coins[i]->Pose().SetAnchoredPosition(start + (end - start) * (1 - left * left * left) +
                                             bow * Vec2(6 * float(i) - 18, 55));
        coins[i]->Pose().SetLocalScale(0.85f + 0.15f * bow);
        coins[i]->color = engine::White.WithAlpha(since < 0 ? 0 : 1 - Clamp01((e - 0.7f) / 0.3f));
    }
    // Left of the cross that a window may have there, and still under its own counter.
    const Vec2 below(isLeaving ? 0 : -66, isLeaving ? -36 : -80 + 35 * Clamp01(age / 1.1f));
    amount->Pose().SetAnchoredPosition(Place(counter) + below);
    amount->color = ColorOfChange().WithAlpha(1 - Clamp01((age - 0.65f) / 0.45f));
}

void VRXWalletDeltaFxV1::Update()
{
    if (credit > 0 && !amount) return LookForCounter();
    if (note && !VisibleCounter() && !tableOpens) // it would point at a player at the table
        bornAt = std::min(bornAt, Time::Unscaled() - NoteStays);
    const float age = Time::Unscaled() - bornAt;
    if (age >= (note ? NoteSeconds : flash ? FlashSeconds : FlightSeconds))
        return engine::Destroy(Ref<Object>(&Owner()));
    if (amount) MoveFlight(age);
    if (note) note->alpha = Clamp01(age / 0.12f) * (1 - Clamp01((age - NoteStays) / (NoteSeconds - NoteStays)));
    if (flash) flash->alpha = 0.5f * std::sin(engine::Pi * Clamp01(age / FlashSeconds));
}
