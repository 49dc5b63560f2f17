#include "home/wallet_effects.h"

#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/shapes.h"

#include <algorithm>

using engine::Clamp01;
using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Time;
using engine::Vec2;

namespace {

constexpr int OverEverything = 32767;
constexpr float NoteSeconds = 2.2f, FlightSeconds = 1.15f, FlashSeconds = 0.5f;
constexpr Color Ink = Color::Hex(0x111820), BetColor = Color::Hex(0xbc4a24), FeeColor = Color::Hex(0x263b80),
                CreditColor{0.4f, 1, 0.5f};
const std::string CoinPicture = "vantrelglobal/Texture2D/Coins Symbol";

std::vector<Ref<Object>> counters;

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
    const Ref<Object> seen = VisibleCounter();
    if (!seen) return {};
    const auto canvas =
        ui::CreateCanvas("WALLET DELTA EFFECTS", ui::Canvas::Scaling::MatchHeight, {1280, 768}, OverEverything);
    canvas->takesTouches = false;
    const auto effect = canvas->Owner().Add<VRXWalletDeltaFxV1>();
    effect->counter = MiddleOnScreen(*seen);
    effect->bornAt = Time::Unscaled();
    return effect;
}

void VRXWalletDeltaFxV1::PlayEntry(int64_t fee)
{
    const auto effect = fee > 0 ? Begin() : Ref<VRXWalletDeltaFxV1>{};
    if (effect) effect->AddNote(fee);
}

void VRXWalletDeltaFxV1::PlayWin(int64_t credit, const Object& from)
{
    const auto effect = credit > 0 ? Begin() : Ref<VRXWalletDeltaFxV1>{};
    if (!effect) return;
    effect->from = MiddleOnScreen(from);
    effect->AddFlight(credit);
}

Vec2 VRXWalletDeltaFxV1::Place(Vec2 screen) const { return ui::ScreenToLocal(Owner(), screen); }

void VRXWalletDeltaFxV1::AddNote(int64_t fee)
{
    constexpr float Height = 58, Below = 74, Edge = 8, Tip = 22;
    const Ref<Object> canvas(&Owner());
    const std::string amountText = engine::Grouped(fee);
    const float width = 236 + 14 * float(amountText.size()), room = Pose().LocalRect().w / 2 - width / 2 - Edge;
    const Vec2 at = Place(counter);
    const float x = std::clamp(at.x, -room, room);
    const auto bubble =
        ui::Build(canvas, {"You just bet - confirmed entry", ui::Empty{}, ui::Centre{x, at.y - Below, width, Height}});
    note = bubble->Add<ui::CanvasGroup>();
    const float tip = std::clamp(at.x - x, -width / 2 + Tip, width / 2 - Tip);
    const auto made = ui::Build(
        bubble, {{"Pointer to coin balance", ui::Box{}, ui::Centre{tip, Height / 2 - 2, 24, 24}},
                 {"Bubble", ui::Box{}, ui::Fill{}},
                 {"Bet caption", ui::Label{"You just bet", 24, ui::Bold, BetColor, engine::Anchor::MiddleRight, {}, 13},
                  ui::TopLeft{16, 0, 142, Height}},
                 {"Original coin", ui::Picture{CoinPicture, {}, true}, ui::TopLeft{168, 13, 32, 32}},
                 {"Actual entry amount", ui::Label{amountText, 25, ui::Bold, FeeColor, engine::Anchor::MiddleLeft},
                  ui::TopLeft{208, 0, width - 214, Height}}});
    made[0]->transform.SetLocalRotation(engine::TurnZ(45));
    made[1]->Get<ui::Image>()->sprite = engine::RoundedBox(14);
    made[1]->Get<ui::Image>()->type = ui::Image::Type::Sliced;

    const auto light = ui::Build(canvas, {"Reference wallet white flash", ui::Box{}, ui::Centre{at.x, at.y, 150, 56}});
    light->Get<ui::Image>()->sprite = engine::RoundedBox(26);
    light->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    flash = light->Add<ui::CanvasGroup>();
    Update();
}

void VRXWalletDeltaFxV1::AddFlight(int64_t credit)
{
    const Ref<Object> canvas(&Owner());
    for (auto& coin : coins)
        coin = ui::Build(canvas, {"Transfer coin", ui::Picture{CoinPicture, {}, true}, ui::Centre{0, 0, 42, 42}})
                   ->Get<ui::Image>();
    amount =
        ui::Build(canvas, {"Signed actual change", ui::Label{"+" + engine::Grouped(credit), 32, ui::Bold, CreditColor},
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
    const Vec2 start = Place(from), end = Place(counter);
    for (size_t i = 0; i < coins.size(); ++i) {
        const float since = age - 0.045f * float(i), e = Clamp01(since / 0.65f), left = 1 - e;
        const float bow = std::sin(engine::Pi * e);
        coins[i]->Pose().SetAnchoredPosition(start + (end - start) * (1 - left * left * left) +
                                             bow * Vec2(6 * float(i) - 18, 55));
        coins[i]->Pose().SetLocalScale(0.85f + 0.15f * bow);
        coins[i]->color = engine::White.WithAlpha(since < 0 ? 0 : 1 - Clamp01((e - 0.7f) / 0.3f));
    }
    amount->Pose().SetAnchoredPosition(end + Vec2(20, -80 + 35 * Clamp01(age / 1.1f)));
    amount->color = CreditColor.WithAlpha(1 - Clamp01((age - 0.65f) / 0.45f));
}

void VRXWalletDeltaFxV1::Update()
{
    const float age = Time::Unscaled() - bornAt;
    if (age >= (note ? NoteSeconds : FlightSeconds)) return engine::Destroy(Ref<Object>(&Owner()));
    if (amount) MoveFlight(age);
    if (!note) return;
    note->alpha = Clamp01(age / 0.12f) * (1 - Clamp01((age - 1.9f) / 0.3f));
    flash->alpha = 0.8f * std::sin(engine::Pi * Clamp01(age / FlashSeconds));
}
