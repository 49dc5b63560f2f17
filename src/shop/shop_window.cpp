#include "shop/shop_window.h"

#include "avatars/avatar_view.h"
#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/pref_keys.h"
#include "device/wallet.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log_parts.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/storage/preferences.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "kit/wallet_effects.h"
#include "shop/cue_inventory.h"
#include "shop/print_inventory.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/shop_catalog.h"
#include "shop/shop_parts.h"
#include "shop/shop_strip.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using shop::Art;
using shop::Words;
using PrintServer = VRXMobileTablePrintServerBridgeV355014C;
using Shop = VRXMobileTourShopV3550;

namespace {

constexpr float Width = 1274, Height = 720, HeaderHeight = 93, TabsHeight = 69;
constexpr int OverEverything = 32767, FramesBlockedAfterClosing = 2;
constexpr Color Dark = Color::Hex(0x181819), TabDark = Color::Hex(0x171718), TabLit = Color::Hex(0x919192),
                TabText = Color::Hex(0x828384);

Ref<Shop> open;
Ref<engine::Component> another; // the shop of players at a desk
int64_t blockedThroughFrame = -1;

Ref<Object> AddPage(Ref<Object> screen, const char* name, float edge)
{
    const engine::Vec2 at(edge, 0.5f);
    return ui::Build(screen, {name, ui::Empty{}, ui::Exactly{at, at, at, {0, 0}, {Width, Height}}});
}

} // namespace

void Shop::OpenForMobile(std::string_view section)
{
    another = Doors::Ask(Doors::openShop, section);
    if (another) return;
    if (!open) {
        const auto canvas = ui::CreateCanvas("TOUR 1.5.9 ORIGINAL SHOP | MOBILE ONLY", ui::Canvas::Scaling::Expand,
                                             {Width, Height}, OverEverything, true);
        open = canvas->Owner().Add<Shop>();
    }
    open->CloseDetail();
    open->JumpTo(engine::EqualIgnoringCase(section, "tableprints")    ? shop::Prints
                 : engine::EqualIgnoringCase(section, "celebrations") ? shop::Celebrations
                                                                      : shop::MyCues);
}

bool Shop::IsModalOpen() { return open || another; }

void Shop::CloseOpened()
{
    if (open) open->Close();
    if (another) ui::Vanish(&another->Owner());
}

Ref<Object> Shop::CustomersFace() { return open ? open->face : Ref<Object>{}; }

bool Shop::BlocksGameplayInput()
{
    if (IsModalOpen()) blockedThroughFrame = engine::Time::Frame() + FramesBlockedAfterClosing;
    return engine::Time::Frame() <= blockedThroughFrame;
}

void Shop::Awake()
{
    const auto ground = ui::Build(&Owner(), {"ORIGINAL FULLSCREEN DARK SHOP", ui::Box{Dark, true}, ui::Fill{}});
    const auto screen = ui::Build(&Owner(), {"SHOP PAGES", ui::Empty{}, ui::Fill{}});
    const auto area = ui::Build(
        screen,
        {"ORIGINAL HORIZONTAL SHOP STRIP", ui::Empty{},
         ui::Exactly{{0, 0.5f}, {1, 0.5f}, {0.5f, 0}, {0, -Height / 2}, {0, Height - HeaderHeight - TabsHeight}}});
    left = AddPage(screen, "LEFT PAGE", 0);
    middle = AddPage(screen, "MIDDLE PAGE", 0.5f);
    right = AddPage(screen, "RIGHT PAGE", 1);
    strip = area->Add<ShopStrip>(*this);
    BuildHeader();
    BuildTabs();
    catalogRevision = VantrelGlobalShopCatalog::VisibilityRevisionV204();
    strip->Fill();
    engine::Input::OpenScreen(this);
    ui::Appear(*ground, *screen);
    PrintServer::RefreshInventory([](const PrintResult& result) {
        if (result.ok)
            engine::LogInfo(
                {"VRX PRINT SYNC V16: OWNED=", result.ownedPrintIds.value_or(std::vector<std::string>()).size()});
        else
            engine::LogWarning("V35.50.14C: PRINTS inventory not synced: " + result.error);
        if (open) open->RefreshPrints();
    });
}

void Shop::BuildHeader()
{
    const auto back =
        ui::Build(left, {"BACK TO GAME", ui::Press{"", "", [this] { Close(); }}, ui::TopLeft{5, 13, 82, 64}});
    ui::Build(back, Art("ORIGINAL BACK ARROW", "atlas/shared__arrowPrev", {31, 9, 23, 45}));
    kit::AddClickSound(*back);

    const std::string name = engine::Preferences::GetString(prefs::ProfileName, "Player");
    const auto made =
        ui::Build(middle, {Words("SHOP CUSTOMER", name, {309, 17, 240, 57}, 34, engine::Anchor::MiddleRight),
                           {"SHOP CUSTOMER PICTURE", ui::Empty{}, ui::TopLeft{565, 9, 74, 74}}});
    made[0]->Get<ui::Text>()->foreign = true;
    face = made[1];
    PoolAvatarHudView::TryAttach(face);
    if (PoolLevelSceneUtility::IsGameplaySceneName(engine::Scenes::Active().name))
        PoolAvatarHudView::TryAttachOpponent(
            ui::Build(middle, {"SHOP OPPONENT PICTURE", ui::Empty{}, ui::TopLeft{649, 9, 74, 74}}));

    const auto number = [&](const char* label, const char* coin, float x) {
        return ui::Build(right, {Art(std::string("COIN ") + coin, coin, {x, 25, 41, 41}),
                                 Words(label, "", {x + 49, 25, 110, 41}, 26, engine::Anchor::MiddleLeft)})[1]
            ->Get<ui::Text>();
    };
    coins = number("LIVE CURRENCY C", "individual/text_cSymbolBig", 950);
    gold = number("LIVE CURRENCY G", "individual/text_gSymbolBig", 1110);
    ShowBalances();
    VRXWalletDeltaFxV1::RegisterCoinsCounter(&coins->Owner());
}

void Shop::BuildTabs()
{
    for (int shelf = 0; shelf < shop::ShelfCount; ++shelf) {
        const shop::ShelfLook& look = shop::LookOf(shelf);
        const auto tab = ui::Build(left, {std::string("CATEGORY ") + look.caption,
                                          ui::Press{"", look.caption, [this, shelf] { JumpTo(shelf); }, 28, TabText},
                                          ui::TopLeft{look.tabX, HeaderHeight, look.tabWidth, TabsHeight}});
        tab->Get<ui::Image>()->color = TabDark;
        tab->SetActive(shop::IsShelfVisible(shelf));
        kit::AddClickSound(*tab);
        tabs.push_back(tab);
    }
    // The caption that needs the most room gives all of them their size.
    constexpr float Margins = 0.1f;
    float share = 1;
    const auto caption = [](const Ref<Object>& tab) { return tab->Child(0)->Get<ui::Text>(); };
    for (size_t i = 0; i < tabs.size(); ++i)
        share = std::min(share, (1 - Margins) * shop::LookOf(int(i)).tabWidth / caption(tabs[i])->PreferredWidth());
    for (const auto& tab : tabs) caption(tab)->fontSize = int(float(caption(tab)->fontSize) * share);
}

void Shop::JumpTo(int shelf)
{
    if (!shop::IsShelfVisible(shelf))
        for (shelf = 0; shelf < shop::ShelfCount - 1 && !shop::IsShelfVisible(shelf);) ++shelf;
    CloseDetail();
    strip->ScrollTo(shelf);
}

void Shop::RefreshSelection()
{
    strip->RebuildCards();
    if (!detail) return;
    OpenDetail(std::string(shownProduct));
    if (prompt) prompt->SetSiblingIndex(Owner().ChildCount() - 1); // a question stays in front
}

// The server's word about prints comes late: whoever looks at a cue by now isn't disturbed.
void Shop::RefreshPrints()
{
    const ShopProduct* shown = detail ? VantrelGlobalShopCatalog::Find(shownProduct) : nullptr;
    shown && !shown->IsTablePrint() ? strip->RebuildCards() : RefreshSelection();
}

void Shop::ShowBalances()
{
    coins->SetValue(engine::Shortened(PoolCurrency64::GetCoins()));
    gold->SetValue(engine::Shortened(PoolCurrency64::GetGold()));
}

void Shop::Update()
{
    if (engine::Input::TakeBack(this)) return detail ? CloseDetail() : Close();
    ShowBalances();
    if (const int revision = VantrelGlobalShopCatalog::VisibilityRevisionV204(); revision != catalogRevision) {
        catalogRevision = revision;
        for (int shelf = 0; shelf < shop::ShelfCount; ++shelf)
            tabs[size_t(shelf)]->SetActive(shop::IsShelfVisible(shelf));
        const int inView = strip->ShelfInView();
        strip->Fill();
        JumpTo(inView);
    }
    const int inView = strip->ShelfInView();
    if (inView == litTab) return;
    litTab = inView;
    for (int shelf = 0; shelf < shop::ShelfCount; ++shelf) {
        tabs[size_t(shelf)]->Get<ui::Image>()->color = shelf == litTab ? TabLit : TabDark;
        tabs[size_t(shelf)]->Child(0)->Get<ui::Text>()->color = shelf == litTab ? engine::White : TabText;
    }
}

void Shop::Close() { ui::Vanish(&Owner()); }

void Shop::OnDestroy() { engine::Input::CloseScreen(this); }
