/*
 * Shows coins and gold on a canvas of their own and hides the home's purse for as long as this
 * component lives. Awake builds the head and calls Update, which keeps the numbers current,
 * centres the head on wide screens and removes a receipt whose time is over. Receipts are built
 * inside the head, so they move with it. Whether there are plus signs depends on the callback
 * given to Open.
 */
#include "desk/shop/balances.h"

#include "desk/home/purse.h"
#include "desk/shop/parts.h"
#include "device/wallet.h"
#include "engine/core/time.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "kit/wallet_effects.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr engine::Vec2 Reference{1680, 1080}; // the home's units
constexpr float Frame = 1920;                 // a wider home stands in the middle
constexpr float ReceiptSeconds = 5;
constexpr const char* Plate = "VantrelGlobalV392/Texture2D/VRXBlue Balance";
constexpr Color Paper = Color::Hex(0xedf3fb), Dark = Color::Hex(0x10203a);

} // namespace

Ref<ui::Text> ShopBalances::AddBalance(Ref<Object> head, const char* name, const char* mark, const char* plate, float x,
                                       float width)
{
    constexpr float Mark = 62, Top = 23, BarTop = 31, BarHeight = 46;
    // The plate starts 22 into the mark, which is built after it and so covers its left end. The
    // number begins where the mark ends and stops 38 before the plate does, leaving space for a
    // plus.
    const auto made = ui::Build(
        head, {{name, ui::Sliced(plate), ui::TopLeft{x + 22, BarTop, width, BarHeight}},
               {"MARK", ui::Fitted(mark), ui::TopLeft{x, Top, Mark, Mark}},
               {"BALANCE", ui::Label{"", 28, ui::Bold}, ui::TopLeft{x + Mark, BarTop, width - 78, BarHeight}}});
    return made[2]->Get<ui::Text>();
}

Ref<ShopBalances> ShopBalances::Open(int order, std::function<void(bool gold)> more)
{
    return ui::CreateCanvas("SHOP BALANCES", ui::Canvas::Scaling::Expand, Reference, order)
        ->Owner()
        .Add<ShopBalances>(std::move(more));
}

void ShopBalances::Awake()
{
    head = ui::Build(&Owner(), {"HEAD", ui::Empty{}, ui::TopLeft{0, 0, Frame, 110}});
    // The plate with plus signs in its picture is used only when they can be pressed.
    const char* plate = more ? Plate : "DeskHome/Pill";
    coins = AddBalance(head, "REFERENCE COINS WALLET", "vantrelglobal/Texture2D/Coins Symbol", plate, 530, 170);
    gold = AddBalance(head, "REFERENCE GOLD WALLET", "vantrelglobal/Texture2D/Gold_Symbol", plate, 738, 148);
    const auto addPlus = [this](const char* name, bool ofGold, float x) { // over the sign in the picture
        const auto plus =
            ui::Build(head, {name, ui::Press{"", "", [this, ofGold] { more(ofGold); }}, ui::TopLeft{x, 31, 46, 46}});
        // Invisible, as the sign is already in the plate's picture; the press area is all that is
        // added.
        plus->Get<ui::Image>()->color = engine::Clear;
        kit::AddClickSound(*plus);
    };
    // An empty `more` would throw when called, so no key for it may exist. Both keys end with
    // their plates: 530 + 22 + 170 = 722 = 676 + 46 for coins, and 738 + 22 + 148 = 908 = 862 + 46
    // for gold.
    if (more) {
        addPlus("ADD COINS", false, 676);
        addPlus("ADD GOLD", true, 862);
    }
    VRXWalletDeltaFxV1::RegisterCoinsCounter(&coins->Owner());
    // There may be no home purse. The one found is remembered so that OnDestroy can show it again.
    if (const auto purse = engine::FindFirst<DeskPurse>()) ofTheHome = &purse->Owner();
    if (ofTheHome) ofTheHome->SetActive(false);
    // Fills in the numbers and the position at once, so the labels do not start empty.
    Update();
}

void ShopBalances::OnDestroy()
{
    if (ofTheHome) ofTheHome->SetActive(true);
}

void ShopBalances::Update()
{
    // A canvas 2400 wide moves the head by 240; at 1920 or less it stays at 0 instead of going
    // negative.
    const float left = std::max((Owner().transform.LocalRect().w - Frame) / 2, 0.0f);
    head->transform.SetAnchoredPosition({left, 0});
    // Coins on the way are held back from the number: 1500 owned with 200 on the way counts as
    // 1300.
    coins->SetValue(FormatWalletAmount(PoolCurrency64::GetCoins() - VRXWalletDeltaFxV1::OnTheWay()));
    gold->SetValue(FormatWalletAmount(PoolCurrency64::GetGold()));
    // Relies on the Ref being false after the cross has destroyed the receipt, as nothing clears
    // it.
    if (receipt && engine::Time::Real() > receiptUntil) engine::Destroy(receipt);
}

void ShopBalances::ShowReceipt(const std::string& text)
{
    // One receipt at a time: a new one replaces the old and starts its own five seconds.
    if (receipt) engine::Destroy(receipt);
    constexpr float Width = 466, Height = 80; // a sale's longer line fits, whatever was paid
    receipt = ui::Build(head, {"TABLE PRINT TRANSACTION RECEIPT", ui::Empty{}, ui::TopLeft{509, 94, Width, Height}});
    const auto made = ui::Build(
        receipt, {classic::Shadow({0, 0, Width, Height}, 5),
                  {"POINTER", ui::Box{engine::White}, ui::Centre{111.5f - Width / 2, 38, 22, 22}},
                  {"PAPER", ui::Box{{}, ui::Touchable}, ui::Fill{}},
                  {"RECEIPT TEXT",
                   ui::Label{text, 22, ui::Bold, Dark, engine::Anchor::MiddleCenter, engine::Font::Get("black"), 12},
                   ui::Fill{20, 4, 34, 4}},
                  {"CLOSE RECEIPT", ui::Press{"", "×", [this] { engine::Destroy(receipt); }, 26, Color::Hex(0x808694)},
                   ui::TopLeft{Width - 34, 2, 32, 32}}});
    made[1]->transform.SetLocalRotation(engine::TurnZ(45));
    kit::Dress(*made[2], {12, {{0, engine::White}, {1, Paper}}});
    made[4]->Get<ui::Image>()->color = engine::Clear;
    kit::AddClickSound(*made[4]);
    receiptUntil = float(engine::Time::Real()) + ReceiptSeconds;
}
