// What the shop asks before it buys or sells, and what comes of it.
#include "app/wallet.h"
#include "engine/data/text.h"
#include "home/wallet_effects.h"
#include "shop/cue_inventory.h"
#include "shop/cue_shop_server.h"
#include "shop/print_inventory.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_strip.h"
#include "shop/shop_window.h"

using engine::Color;
using engine::Object;
using engine::Ref;
using shop::Words;
using CueServer = PoolCueShopServerBridgeV72;
using PrintServer = VRXMobileTablePrintServerBridgeV355014C;
using Shop = VRXMobileTourShopV3550;

namespace {

constexpr Color PanelColor = Color::Hex(0x171718);

// A panel over a darkened screen.
Ref<Object> AddPanel(Ref<Object> screen, Ref<Object>& cover, float w, float h)
{
    if (cover) engine::Destroy(cover);
    cover = ui::Build(screen, {"SHOP INPUT SHIELD", ui::Box{{0, 0, 0, 0.75f}, true}, ui::Fill{}});
    const auto panel = ui::Build(cover, {"SHOP DIALOG", ui::Box{PanelColor, true}, ui::Centre{0, 0, w, h}});
    const auto rim = panel->Add<ui::Shadow>();
    rim->outline = true;
    rim->color = Color::Hex(0x6a6b6e);
    rim->offset = {2, -2};
    return panel;
}

void AddKey(Ref<Object> panel, const char* caption, const char* picture, const ui::TopLeft& place,
            std::function<void()> click)
{
    const auto key = shop::AddPlate(panel, caption, picture, place, std::move(click));
    ui::Build(key, Words("LABEL", caption, {4, 0, place.w - 8, place.h}, 26));
}

std::string ReasonOf(const std::string& error) { return "SERVER: " + (error.empty() ? "REQUEST FAILED" : error); }

bool IsBusy() { return CueServer::IsBusy() || PrintServer::IsBusy(); }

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
    if (!product) return;
    if (product->IsTablePrint() && !PrintServer::HasInventory())
        return ShowPrintServerMessage("LOGIN / PRINT INVENTORY SYNC REQUIRED");
    if (sell && shop::StandingOf(*product).isOnlyHere)
        return ShowPrintServerMessage("PREVIOUS PURCHASE: SYNC THIS PRINT TO YOUR SERVER ACCOUNT BEFORE SELLING. "
                                      "NO COINS HAVE BEEN CHANGED.");
    if (!CanTrade(*product, sell)) return RefreshSelection();

    const auto panel = AddPanel(&Owner(), prompt, 572, 312);
    const std::string amount =
        sell ? "SELL  " + shop::SellPriceText(*product) + " C"
             : "BUY  " + shop::PriceText(*product) + (shop::IsPricedInGold(*product) ? " G" : " C");
    status =
        ui::Build(panel,
                  {Words("SERVER TRANSACTION TITLE", sell ? "CONFIRM SALE" : "CONFIRM PURCHASE", {22, 12, 528, 51}, 30),
                   Words("SERVER TRANSACTION ITEM", shop::NameOf(*product), {20, 70, 530, 38}, 23),
                   Words("DASHBOARD TRANSACTION AMOUNT", amount, {30, 115, 510, 37}, 22),
                   Words("SERVER STATUS", "SERVER CONFIRMS FINAL PRICE", {25, 156, 522, 39}, 16,
                         engine::Anchor::MiddleCenter, Color::Hex(0xdcdcdc))})[3]
            ->Get<ui::Text>();
    AddKey(panel, "CANCEL", "individual/buttonBuy", {51, 220, 200, 66}, [this] { engine::Destroy(prompt); });
    AddKey(panel, "CONFIRM", "individual/buttonMainSimpleGreen", {321, 220, 200, 66},
           [this, productId, sell] { Trade(productId, sell); });
}

void Shop::Trade(const std::string& productId, bool sell)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    if (!product) return;
    if (IsBusy()) return status->SetValue("SHOP BUSY - TRY AGAIN");
    if (!CanTrade(*product, sell)) return status->SetValue("OWNERSHIP CHANGED - REFRESH INVENTORY");
    status->SetValue("CONTACTING SERVER...");
    const Ref<Shop> shop(this); // may be closed when the answer comes
    const int64_t before = PoolCurrency64::GetCoins();
    if (product->IsTablePrint())
        (sell ? PrintServer::Sell : PrintServer::Purchase)(productId, [shop, before](const PrintResult& result) {
            if (shop) shop->Traded(result, shop::Prints, before);
        });
    else
        (sell ? CueServer::Sell : CueServer::Purchase)(productId, [shop, before](const CueResult& result) {
            if (shop) shop->Traded(result, shop::MyCues, before);
        });
}

template <class Result>
void Shop::Traded(const Result& result, int shelf, int64_t coinsBefore)
{
    if (!result.ok) {
        if (status) status->SetValue(ReasonOf(result.error));
        return;
    }
    if (prompt) {
        VRXWalletDeltaFxV1::PlayWin(PoolCurrency64::GetCoins() - coinsBefore, *prompt); // after a sale
        engine::Destroy(prompt);
    }
    strip->Fill();
    JumpTo(shelf);
}

void Shop::Select(const std::string& productId)
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(productId);
    const shop::Standing standing = product ? shop::StandingOf(*product) : shop::Standing{};
    if (!standing.isOwned) return;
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

void Shop::ShowPrintServerMessage(const std::string& message)
{
    const auto panel = AddPanel(&Owner(), prompt, 612, 258);
    ui::Build(panel, {Words("PRINT SERVER WARNING", "PRINTS SERVER", {20, 19, 572, 47}, 27),
                      Words("PRINT SERVER DETAIL", message, {24, 78, 564, 84}, 20)});
    AddKey(panel, "OK", "individual/buttonBuy", {206, 176, 200, 62}, [this] { engine::Destroy(prompt); });
}
