// What the shop asks before it buys or sells, and what comes of it.
#include "device/account_session.h"
#include "device/game_api.h"
#include "device/wallet.h"
#include "engine/data/text.h"
#include "engine/ui/spends.h"
#include "kit/button.h"
#include "kit/home_audio.h"
#include "kit/wallet_effects.h"
#include "kit/window.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_inventory.h"
#include "shop/cue_shop_server.h"
#include "shop/print_inventory.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_strip.h"
#include "shop/shop_window.h"
#include "shop/video_link.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using shop::At;
using shop::Pixel;
using shop::Words;
using Celebrations = PoolCelebrationServerBridge;
using CueServer = PoolCueShopServerBridgeV72;
using PrintServer = VRXMobileTablePrintServerBridgeV355014C;
using Shop = VRXMobileTourShopV3550;

namespace {

constexpr Color TooDear = Color::Hex(0xff8a7a);

// One prompt at a time, over a darkened shop.
Ref<Object> AddPrompt(Ref<Object> screen, Ref<Object>& prompt, const char* title, std::function<void()> close)
{
    if (prompt) engine::Destroy(prompt);
    prompt = ui::Build(screen, {"SHOP INPUT SHIELD", ui::Empty{}, ui::Fill{}});
    return kit::BuildWindow(prompt, {.name = "SHOP DIALOG",
                                     .title = title,
                                     .place = {0, -10 * Pixel, 858 * Pixel, 492 * Pixel},
                                     .close = std::move(close),
                                     .darkness = 0.75f,
                                     .header = 92 * Pixel,
                                     .letters = 48 * Pixel});
}

// A print can only be sold where the server knows of it.
bool CanTrade(const ShopProduct& product, bool sell)
{
    const shop::Standing standing = shop::StandingOf(product);
    return sell == (standing.isOwned && !standing.isOnlyHere);
}

} // namespace

void Shop::ShowTransactionPrompt(const std::string& productId, bool sell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (!product || asking) return;
    if (product->IsTablePrint() && !PrintServer::HasInventory()) return ShowWhyPrintsAreUnknown();
    if (sell && shop::StandingOf(*product).isOnlyHere)
        return ShowPrintServerMessage(detail ? "THIS PRINT IS OWNED LOCALLY. ACCOUNT MIGRATION IS REQUIRED BEFORE "
                                               "SERVER SELL. YOUR WALLET WAS NOT CHANGED."
                                             : "PREVIOUS PURCHASE: SYNC THIS PRINT TO YOUR SERVER ACCOUNT BEFORE "
                                               "SELLING. NO COINS HAVE BEEN CHANGED.");
    if (!CanTrade(*product, sell)) return RefreshSelection();

    const auto panel =
        AddPrompt(&Owner(), prompt, sell ? "CONFIRM SALE" : "CONFIRM PURCHASE", [this] { ClosePrompt(); });
    const bool isGold = shop::IsPricedInGold(*product);
    const bool canPay = sell || product->Price() <= (isGold ? PoolCurrency64::GetGold() : PoolCurrency64::GetCoins()),
               isLocked = shop::IsLocked(*product);
    const std::string amount = sell ? "SELL  " + shop::SellPriceText(*product) + " C"
                                    : "BUY  " + shop::PriceText(*product) + (isGold ? " G" : " C");
    const std::string note = isLocked ? "RANK " + std::to_string(product->fromRank)
                             : canPay ? "SERVER CONFIRMS FINAL PRICE"
                             : isGold ? "Not enough Gold"
                                      : "Not enough Coins";
    const auto made = ui::Build(
        panel,
        {Words("SERVER TRANSACTION ITEM", shop::NameOf(*product), At(29, 116, 800, 64), 42),
         Words("DASHBOARD TRANSACTION AMOUNT", amount, At(29, 184, 800, 60), 40, engine::Anchor::MiddleCenter,
               canPay ? engine::White : TooDear),
         Words("SERVER STATUS", note, At(29, 252, 800, 48), 28, engine::Anchor::MiddleCenter, Color::Hex(0xdcdcdc)),
         {"CANCEL", kit::Button("CANCEL", [this] { ClosePrompt(); }), At(56, 338, 356, 106)},
         {"CONFIRM",
          kit::Button(
              "CONFIRM", [this, productId, sell] { Trade(productId, sell); }, kit::Style::Go),
          At(446, 338, 356, 106)}});
    status = made[2]->Get<ui::Text>();
    cancel = made[3];
    confirm = made[4]->Get<ui::Button>();
    confirm->interactable = canPay && !isLocked;
    if (!sell) made[4]->Add<ui::Spends>();
}

// What was agreed to goes through all the same.
void Shop::ClosePrompt()
{
    if (prompt) ui::Vanish(prompt);
}

void Shop::Trade(const std::string& productId, bool sell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (!product) return status->SetValue("Not available right now"); // taken off the list meanwhile
    if (!CanTrade(*product, sell)) return status->SetValue("OWNERSHIP CHANGED - REFRESH INVENTORY");
    status->SetValue(Errands::StillAsking);
    confirm->interactable = false;
    kit::SetCaption(*cancel, "CLOSE"); // it can't be cancelled any more
    asking = prompt;
    const auto traded = [this, id = product->id, sell](const ShopAnswer& answer) { Traded(answer, id, sell); };
    if (product->IsCelebration())
        Celebrations::Purchase(productId, prompt, traded);
    else if (product->IsTablePrint())
        (sell ? PrintServer::Sell : PrintServer::Purchase)(productId, prompt, traded);
    else
        (sell ? CueServer::Sell : CueServer::Purchase)(productId, prompt, traded);
}

// Who has closed the prompt by then reads it at the screen's edge, and the shelves show by themselves what is true.
void Shop::Traded(const ShopAnswer& answer, const std::string& productId, bool sell)
{
    asking = {};
    if (!answer.ok) {
        const bool canTryAgain = answer.error == GameApi::NoAnswer; // everything else stays as it is
        confirm->interactable = canTryAgain;
        if (canTryAgain) kit::SetCaption(*cancel, "CANCEL");
        return status->SetValue(shop::ReasonOf(answer.error));
    }
    if (sell) VRXWalletDeltaFxV1::PlayWin(answer.refund, *prompt);
    ui::Vanish(prompt);
    Fill();
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (!product) return;
    JumpTo(product->IsCue() ? shop::MyCues : shop::ShelfOf(*product));
    const auto card = sell ? Ref<Object>{} : strip->Welcome(productId);
    if (!card) return;
    HomeAudio::PlayHomeSfxV1043("CoinsBet");
    const bool isGold = shop::IsPricedInGold(*product);
    VRXWalletDeltaFxV1::PlayPurchase(product->Price(), isGold, (isGold ? gold : coins)->Owner(), *card);
}

// A print is put on at once; everything else is looked at first.
void Shop::TapCard(const std::string& productId)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    const shop::Standing standing = product ? shop::StandingOf(*product) : shop::Standing{};
    const bool isPutOn = product && product->IsTablePrint() && standing.isOwned && !standing.isChosen;
    isPutOn ? Select(productId) : OpenDetail(productId);
}

void Shop::Select(const std::string& productId)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    const shop::Standing standing = product ? shop::StandingOf(*product) : shop::Standing{};
    if (!standing.isOwned) return;
    if (standing.isChosen) return detail ? void() : OpenDetail(productId);
    if (product->id == VRXVipVideoPrintSettings::ProductId) // it is nothing to be seen before it has a film
        return ShowPrintServerMessage("Choose its film in a match: under Table Prints, tap the card marked VIP.",
                                      "VIP VIDEO PRINT");
    if (product->IsCue() || standing.isOnlyHere) {
        product->IsCue() ? VantrelGlobalCueInventory::Equip(productId) : PrintsOnDevice::Select(product->id);
        return RefreshSelection();
    }
    PrintServer::Equip(productId, [shop = Ref<Shop>(this)](const ShopAnswer& answer) {
        if (!shop) return;
        answer.ok ? shop->RefreshSelection() : shop->ShowPrintServerMessage(shop::ReasonOf(answer.error));
    });
}

// Who is signed in need not do it again because the server was out of reach as the shop opened.
void Shop::ShowWhyPrintsAreUnknown()
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession())
        return ShowPrintServerMessage("LOGIN / PRINT INVENTORY SYNC REQUIRED");
    ShowPrintServerMessage(GameApi::NoAnswer);
    PrintServer::RefreshInventory([shop = Ref<Shop>(this)](const ShopAnswer& answer) {
        if (shop && answer.ok) shop->RefreshPrints();
    });
}

void Shop::ShowPrintServerMessage(const std::string& message, const char* title)
{
    if (asking) return;
    const auto panel = AddPrompt(&Owner(), prompt, title, [this] { ClosePrompt(); });
    ui::Build(panel, {Words("PRINT SERVER DETAIL", message, At(29, 106, 800, 210), 32),
                      {"OK", kit::Button("OK", [this] { ClosePrompt(); }), At(251, 338, 356, 106)}});
}
