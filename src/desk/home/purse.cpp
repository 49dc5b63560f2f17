#include "desk/home/purse.h"

#include "desk/shop/balances.h"
#include "device/wallet.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/hover.h"
#include "kit/wallet_effects.h"

#include <algorithm>
#include <cmath>

using engine::Clamp01;
using engine::Object;
using engine::Ref;
using engine::Time;

namespace {

constexpr float MarkWidth = 62, BarLeft = 22, Height = 110, LongestBar = 310;
constexpr float BesideNumber = 48, AirAtNumber = 18; // the mark and the round end
constexpr float StartSeconds = 3, WaitForCount = 0.55f, CountSeconds = 0.9f, WholeAfterCount = 1.2f;
constexpr float WholeAfterPress = 0.85f, PulseSeconds = 0.34f, Rate = 12, HoveredSize = 1.045f;

int64_t Between(int64_t from, int64_t to, float share) { return from + std::llround(double(to - from) * share); }

} // namespace

DeskPurse::Pill DeskPurse::AddPill(Ref<Object> head, const char* name, const char* mark, float left, float width)
{
    Pill pill;
    pill.left = left;
    pill.usualWidth = pill.width = width;
    pill.root =
        ui::Build(head, {std::string(name) + " PILL", ui::Empty{}, ui::TopLeft{left, 0, BarLeft + width, Height}});
    pill.number = ShopBalances::AddBalance(pill.root, name, mark, "DeskHome/Pill", 0, width);
    pill.bar = pill.root->Find(name);
    pill.bar->Get<ui::Image>()->isTarget = true;
    return pill;
}

void DeskPurse::Awake()
{
    const Ref<Object> head(&Owner());
    coins = AddPill(head, "DESK COINS", "vantrelglobal/Texture2D/Coins Symbol", 530, 164);
    gold = AddPill(head, "DESK GOLD", "vantrelglobal/Texture2D/Gold_Symbol", 738, 140);
    for (Pill* pill : {&coins, &gold}) {
        pill->bar->Add<ui::Button>()->OnClick([pill] {
            pill->pressedAt = Time::Unscaled();
            pill->wholeUntil = pill->pressedAt + WholeAfterPress;
        });
        kit::AddClickSound(*pill->bar);
    }
    VRXWalletDeltaFxV1::RegisterCoinsCounter(&coins.number->Owner());
    if (startedAt < 0) startedAt = Time::Unscaled();
    Update(); // the first picture has the figures already
}

// What flies into the counter shows as it lands; what comes without a sign waits a moment, so that it is seen.
int64_t DeskPurse::CountCoins(float now)
{
    const int64_t onTheWay = VRXWalletDeltaFxV1::OnTheWay(), balance = PoolCurrency64::GetCoins() - onTheWay;
    if (balance != target) {
        const bool isWon = target >= 0 && balance > target, landed = isWon && now < countsSince + CountSeconds;
        flashes = isWon && !landed && onTheWay == 0;
        countedFrom = isWon ? shown : balance;
        countsSince = now + (flashes ? WaitForCount : 0);
        target = balance;
        if (isWon) coins.wholeUntil = countsSince + CountSeconds + WholeAfterCount;
    }
    if (flashes && now >= countsSince) {
        VRXWalletDeltaFxV1::FlashEntryCounter();
        flashes = false;
    }
    const float left = 1 - Clamp01((now - countsSince) / CountSeconds);
    return shown = Between(countedFrom, target, 1 - left * left);
}

void DeskPurse::Show(Pill& pill, int64_t amount, float aside)
{
    const float now = Time::Unscaled(), step = 1 - std::exp(-Rate * std::max(Time::UnscaledDelta(), 0.0001f));
    const bool isUnderMouse = IsUnderMouse(*pill.bar), isWhole = isUnderMouse || now < pill.wholeUntil;
    pill.number->SetValue(isWhole ? engine::Grouped(amount) : FormatWalletAmount(amount));
    const float wanted = isWhole ? pill.number->PreferredWidth() + AirAtNumber + BesideNumber : 0;
    pill.width += (std::clamp(wanted, pill.usualWidth, LongestBar) - pill.width) * step;
    pill.size += ((isUnderMouse ? HoveredSize : 1) - pill.size) * step;
    const float begun = (now - startedAt) / StartSeconds, pulse = Clamp01((now - pill.pressedAt) / PulseSeconds);
    const float start = begun < 1 ? 0.9f + 0.1f * Clamp01(engine::EaseOutBack(begun)) : 1;

    pill.bar->transform.SetSizeDelta({pill.width, pill.bar->transform.SizeDelta().y});
    ui::Put(pill.number->Owner(), ui::TopLeft{MarkWidth, 31, pill.width - BesideNumber, 46});
    const float size = pill.size * start * (1 + 0.1f * std::sin(engine::Pi * pulse));
    const engine::Vec2 middle((BarLeft + pill.width) / 2, -54);
    pill.root->transform.SetLocalScale(size);
    pill.root->transform.SetAnchoredPosition(engine::Vec2(pill.left + aside, 0) + middle * (1 - size));
}

void DeskPurse::Update()
{
    const float now = Time::Unscaled(), begun = Clamp01((now - startedAt) / StartSeconds);
    Show(coins, Between(0, CountCoins(now), begun), 0);
    Show(gold, Between(0, PoolCurrency64::GetGold(), begun), coins.width - coins.usualWidth);
}
