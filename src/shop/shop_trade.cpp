// What the shop asks before it buys or sells, and what comes of it.
#include "device/account_session.h"
#include "device/game_api.h"
#include "device/wallet.h"
#include "engine/data/text.h"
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

std::string ReasonOf(const std::string& error) { return "SERVER: " + (error.empty() ? "REQUEST FAILED" : error); }

bool IsBusy() { return CueServer::IsBusy() || PrintServer::IsBusy() || Celebrations::IsBusy(); }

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
    const bool canPay = sell || product->Price() <= (isGold ? PoolCurrency64::GetGold() : PoolCurrency64::GetCoins());
    const std::string amount = sell ? "SELL  " + shop::SellPriceText(*product) + " C"
                                    : "BUY  " + shop::PriceText(*product) + (isGold ? " G" : " C");
    const char* const note = canPay ? "SERVER CONFIRMS FINAL PRICE" : isGold ? "Not enough Gold" : "Not enough Coins";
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
    made[4]->Get<ui::Button>()->interactable = canPay;
}

// While the server is asked the prompt stays: what was agreed to goes through.
void Shop::ClosePrompt()
{
    if (!asking && prompt) ui::Vanish(prompt);
}

void Shop::Trade(const std::string& productId, bool sell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (asking) return;
    if (!product) return status->SetValue("Not available right now"); // taken off the list meanwhile
    if (IsBusy()) return status->SetValue("SHOP BUSY - TRY AGAIN");
    if (!CanTrade(*product, sell)) return status->SetValue("OWNERSHIP CHANGED - REFRESH INVENTORY");
    status->SetValue("CONTACTING SERVER...");
    asking = prompt;
    const int64_t before = PoolCurrency64::GetCoins();
    const std::string bought = sell ? "" : product->id;
    if (product->IsCelebration())
        Celebrations::Purchase(productId, [before, bought](const CelebrationResult& result) {
            if (const auto shop = engine::FindFirst<Shop>()) shop->Traded(result, shop::Celebrations, before, bought);
        });
    else if (product->IsTablePrint())
        (sell ? PrintServer::Sell : PrintServer::Purchase)(productId, [before, bought](const PrintResult& result) {
            if (const auto shop = engine::FindFirst<Shop>()) shop->Traded(result, shop::Prints, before, bought);
        });
    else
        (sell ? CueServer::Sell : CueServer::Purchase)(productId, [before, bought](const CueResult& result) {
            if (const auto shop = engine::FindFirst<Shop>()) shop->Traded(result, shop::MyCues, before, bought);
        });
}

// The shop may have been closed and opened again meanwhile: then its shelves are renewed, and no prompt is touched.
template <class Result>
void Shop::Traded(const Result& result, int shelf, int64_t coinsBefore, const std::string& bought)
{
    const bool isThisPrompt = bool(std::exchange(asking, {}));
    if (!result.ok) {
        if (isThisPrompt && status) status->SetValue(ReasonOf(result.error));
        return;
    }
    if (isThisPrompt && prompt) {
        VRXWalletDeltaFxV1::PlayWin(PoolCurrency64::GetCoins() - coinsBefore, *prompt); // after a sale
        ui::Vanish(prompt);
    }
    Fill();
    JumpTo(shelf);
    const auto card = strip->Welcome(bought);
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(bought);
    if (!card || !product) return;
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
    if (PrintServer::IsBusy()) return;
    PrintServer::Equip(productId, [shop = Ref<Shop>(this)](const PrintResult& result) {
        if (!shop) return;
        result.ok ? shop->RefreshSelection() : shop->ShowPrintServerMessage(ReasonOf(result.error));
    });
}

// Who is signed in need not do it again because the server was out of reach as the shop opened.
void Shop::ShowWhyPrintsAreUnknown()
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession())
        return ShowPrintServerMessage("LOGIN / PRINT INVENTORY SYNC REQUIRED");
    if (PrintServer::IsBusy()) return ShowPrintServerMessage("SHOP BUSY - TRY AGAIN");
    ShowPrintServerMessage(GameApi::NoAnswer);
    PrintServer::RefreshInventory([shop = Ref<Shop>(this)](const PrintResult& result) {
        if (shop && result.ok) shop->RefreshPrints();
    });
}

void Shop::ShowPrintServerMessage(const std::string& message, const char* title)
{
    if (asking) return;
    const auto panel = AddPrompt(&Owner(), prompt, title, [this] { ClosePrompt(); });
    ui::Build(panel, {Words("PRINT SERVER DETAIL", message, At(29, 106, 800, 210), 32),
                      {"OK", kit::Button("OK", [this] { ClosePrompt(); }), At(251, 338, 356, 106)}});
}
