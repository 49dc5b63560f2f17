// The shop for players at a desk: what stands where, and buying there against the real game server.
#include "author/shop/art_folders.h"
#include "author/shop/shop_designer.h"
#include "desk/profile/profile.h"
#include "desk/shop/card.h"
#include "desk/shop/hover.h"
#include "desk/shop/overlay.h"
#include "device/wallet.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/graphics/gpu.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "engine/ui/painter.h"
#include "game/signed_in.h"
#include "match/layout/screen_layout.h"
#include "shop/cue_inventory.h"
#include "shop/cue_shop_server.h"
#include "shop/print_inventory.h"
#include "shop/shop_catalog.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

namespace {

using namespace classic;
using testing::ElementsAre;
using Catalog = VantrelGlobalShopCatalog;
using Inventory = VantrelGlobalCueInventory;

class DeskShopSections : public RunningEngine {
protected:
    void TearDown() override // what a test has pushed ends with it
    {
        const auto packaged = engine::Assets::Text("VantrelGlobalV403/Data/ShopCatalog");
        EXPECT_TRUE(Catalog::ApplyDashboardCatalogJson(packaged.value_or("")));
        RunningEngine::TearDown();
    }
};

TEST_F(DeskShopSections, EveryProductStandsInOnePlaceAndNoneTwice)
{
    ASSERT_TRUE(Catalog::ApplyDashboardCatalogJson(R"({"products":[
        {"id":"cue_dear","group":"cue","enabled":true,"purchasable":true,"price":900,"visualPath":"x"},
        {"id":"cue_cheap","group":"cue","enabled":true,"purchasable":true,"price":100,"visualPath":"x"},
        {"id":"cue_Cheap_","group":"cue","enabled":true,"purchasable":true,"price":200,"visualPath":"x"},
        {"id":"cue_best","group":"cue","enabled":true,"purchasable":true,"power":8,"spin":8,"aim":8,"visualPath":"x"},
        {"id":"cue_alive","group":"cue","enabled":true,"purchasable":true,"animationKey":"a","visualPath":"x"},
        {"id":"cue_praised","group":"cue","enabled":true,"purchasable":true,"shopTab":"Recommended","visualPath":"x"},
        {"id":"cue_flagESP","group":"cue","enabled":true,"purchasable":true,"power":8,"spin":8,"aim":8,"visualPath":"x"},
        {"id":"cue_unseen","group":"cue","enabled":true,"purchasable":true},
        {"id":"cue_gone","group":"cue","enabled":true,"visualPath":"x"},
        {"id":"cue_mine","group":"cue","enabled":true,"purchasable":true,"visualPath":"x"},
        {"id":"print_wolf","group":"print","enabled":true,"purchasable":true},
        {"id":"print_flagBRA","group":"table_print","enabled":true,"purchasable":true,"skin":"Brazil"},
        {"id":"vip_video_print","group":"print","enabled":true,"purchasable":true}],
        "hiddenShopSections":["mysteryBoxes","celebrations","goldenWheel"]})"));
    Inventory::GrantOwned("cue_mine");
    EXPECT_THAT(ProductsOf(Standard), ElementsAre("cue_Cheap_", "cue_dear")) << "of two with one name the later stays";
    EXPECT_THAT(ProductsOf(Premium), ElementsAre("cue_best"));
    EXPECT_THAT(ProductsOf(Recommended), ElementsAre("cue_alive", "cue_praised"));
    EXPECT_THAT(ProductsOf(National), ElementsAre("cue_flagESP"));
    EXPECT_THAT(ProductsOf(AllPrints), ElementsAre("print_flagBRA", "print_wolf")) << "countries come first";
    EXPECT_THAT(ProductsOf(VideoPrint), ElementsAre("vip_video_print"));
    EXPECT_THAT(ProductsOf(OwnedCues), ElementsAre("cue_mine"));
    EXPECT_FALSE(IsVisible(Offers));
    EXPECT_TRUE(IsVisible(Cues));
}

TEST_F(DeskShopSections, NamesCanBeRead)
{
    const std::pair<ShopProduct, const char*> cases[] = {{{.id = "cue_cornerPub"}, "Corner Pub"},
                                                         {{.id = "avatar_darkPrince"}, "Dark Prince"},
                                                         {{.id = "x", .skin = "ABCdef"}, "ABCdef"},
                                                         {{.id = "print_flagbra"}, "Brazil"},
                                                         {{.id = "cue_flagXYZ"}, "XYZ"}};
    for (const auto& [product, name] : cases) EXPECT_EQ(NameOf(product), name);
}

TEST_F(DeskShopSections, TheDesignerTakesStepsBackAndKeepsWhatItDoesNotShow)
{
    engine::Preferences::SetString(
        ScreenLayout::Shop.name,
        R"({"elements":[{"key":"ON ANOTHER PAGE","x":5},{"key":"CUE CARDS/CARD 1","y":-40},{"key":"SHOP TITLE","x":90}]})");
    AddShopDesigner();
    AuthorKeys::Listen();
    PoolClassicShopOverlay::Open("tableprints");
    engine->Step(60);
    const auto title = engine::FindObject("SHOP TITLE");
    const engine::Vec2 built = title->transform.AnchoredPosition(), at = ui::ScreenBox(*title).Center();
    EXPECT_EQ(built, engine::Vec2(90, 417)) << "the height was not told";
    const auto secondCard = [] {
        return engine::FindObject("CUE CARDS")->GetBelow<VantrelGlobalShopProductMarker>().at(1)->Owner().transform;
    };
    EXPECT_EQ(secondCard().AnchoredPosition().y, -40);
    const auto play = [&](const std::string& script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    const auto place = [](engine::Vec2 screen) {
        return std::to_string(int(screen.x)) + " " + std::to_string(engine::Screen::Height() - int(screen.y)) + " ";
    };
    play("key F10\nkey Tab\ndrag " + place(at) + place(at + engine::Vec2(40, -30)) + "0.1\n");
    const engine::Vec2 moved = title->transform.AnchoredPosition();
    EXPECT_GT(moved.x, built.x + 20);
    EXPECT_EQ(moved, glm::round(moved)) << "by whole steps";
    play("key Ctrl+Z\n");
    EXPECT_EQ(title->transform.AnchoredPosition(), built);
    play("key Ctrl+Y\nkey Ctrl+S\nkey Escape\n");
    const auto kept = LayoutFormat::Shop.Read(engine::Preferences::GetString(ScreenLayout::Shop.name)).record->elements;
    ASSERT_EQ(kept.size(), 3u);
    EXPECT_EQ(kept[0].key, "ON ANOTHER PAGE");
    EXPECT_EQ(kept[2].x, moved.x);
}

TEST_F(DeskShopSections, TheSalePriceFollowsATriedPriceUntilItIsTriedItself)
{
    ASSERT_TRUE(Catalog::ApplyDashboardCatalogJson(
        R"({"products":[{"id":"cue_tried","group":"cue","enabled":true,"price":100,"visualPath":"x"}]})"));
    const auto prices = [] {
        const ShopProduct* cue = Catalog::Find("cue_tried");
        return std::pair(cue->Price(), cue->SellPrice());
    };
    Catalog::TryPrices("cue_tried", 300, 50);
    EXPECT_EQ(prices(), std::pair(300, 150)) << "half of it, as before";
    Catalog::TryPrices("cue_tried", 300, 250);
    Catalog::TryPrices("cue_tried", -700, 250);
    EXPECT_EQ(prices(), std::pair(0, 250));
}

TEST_F(DeskShopSections, AuthorsTryCuesAndCardsAsTheyHaveFiledThem)
{
    namespace fs = std::filesystem;
    const fs::path package = fs::path(BUILD_FOLDER) / ("filed-" + std::to_string(getpid())),
                   art = package / "VANTREL_SHOP";
    fs::copy("assets", package, fs::copy_options::recursive | fs::copy_options::create_hard_links);
    const engine::OnExit asPackaged([&] {
        engine::Assets::Open("assets");
        Choices::Looks().Choose("Art folders", 0);
        fs::remove_all(package);
    });
    fs::create_directories(art / "CUES_FOLDERS/New/Frames");
    fs::copy(art / "CUES_FOLDERS/Amber/cue.png", art / "CUES_FOLDERS/New/Frames/1.png");
    fs::copy(art / "EXTRAS/FULLCARD__Spain.png", art / "EXTRAS/FULLCARD__Cue Egypt shop card.png");
    std::ofstream(art / "CUES_FOLDERS/New.json") << R"({"id":"cue_new","name":"New","category":"Recommended",
                                                        "folderPath":"VANTREL_SHOP/CUES_FOLDERS/New/"})";
    engine::Assets::Open(package);
    AddArtFolders();
    Choices::Looks().Choose("Art folders", 1);
    EXPECT_THAT(ProductsOf(Recommended), testing::Contains("cue_new"));
    EXPECT_TRUE(finishedCards.contains("cue_flagEGY"));
}

TEST_F(DeskShopSections, WhatTheMouseHasRaisedGoesOnFromWhereItIs)
{
    engine::Gpu::draws = false;
    PoolClassicShopOverlay::Open("cues");
    engine->Step(60);
    const auto card = &engine::FindObject("CUE CARDS")->GetBelow<VantrelGlobalShopProductMarker>().at(0)->Owner();
    const auto cue = card->FindBelow(CueOnCard);
    const engine::Vec2 over = ui::ScreenBox(*card).Center();
    const float atRest = cue->transform.LocalScale().x;
    // How far they jump from one picture to the next.
    const auto jump = [&](engine::Vec2 mouse, int frames) {
        float cueJump = 0, windowJump = 0;
        engine::Input::FeedMouse(mouse);
        for (int i = 0; i < frames; ++i) {
            const auto window = engine::FindObject("CUE HOVER INFO PANEL V474");
            const float before = cue->transform.LocalScale().x, size = window ? window->transform.LocalScale().x : 0;
            engine->Step();
            cueJump = std::max(cueJump, std::abs(cue->transform.LocalScale().x - before));
            if (window) windowJump = std::max(windowJump, std::abs(window->transform.LocalScale().x - size));
        }
        return std::pair(cueJump, windowJump);
    };
    for (const int frames : {3, 18, 21, 24, 27, 30}) {
        jump(over, frames);
        const auto [cueJump, windowJump] = jump({0, 0}, 4);
        EXPECT_LT(cueJump, 0.03f) << frames;
        EXPECT_LT(windowJump, 0.04f) << frames;
        EXPECT_LT(jump(over, 2).first, 0.03f) << frames;
        jump({0, 0}, 30);
        EXPECT_EQ(cue->transform.LocalScale().x, atRest);
    }
    for (const auto& [isShown, frames] : {std::pair(true, 60), {false, 1}, {true, 1}}) { // as an author tunes it
        CueHover::isShown = isShown;
        engine->Step(frames);
    }
    EXPECT_NEAR(cue->transform.LocalScale().x, atRest, 0.03f) << "he sees the whole way";
    CueHover::isShown = false;
}

class DeskShop : public SignedIn {
protected:
    void Play(const std::string& script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()) << script; }
};

TEST_F(DeskShop, SellsThroughTheServerAndAsksFirst)
{
    engine::Gpu::draws = false;
    Connect();
    const auto shop = PoolClassicShopOverlay::Open("cues");
    ASSERT_TRUE(Until([] { return VRXMobileTablePrintServerBridgeV355014C::HasInventory(); }));
    Play("wait 0.5\ntap \"FILTER Standard\"\nwait 0.3\ntap \"BUY cue_midnight\"\nwait 0.1\n");
    EXPECT_FALSE(engine::FindObject("CONFIRM PAGE")) << "there are too few coins";
    Play("hover \"BUY cue_maple\"\nwait 0.3\nexpect \"CUE HOVER INFO PANEL V474\"\n"
         "tap \"BUY cue_maple\"\nwait 0.3\nexpect \"CONFIRM PAGE\"\n");
    EXPECT_EQ(PoolCurrency64::GetCoins(), 1000);
    Play("tap \"CONFIRM TRANSACTION V2\"\n");
    ASSERT_TRUE(Until([] { return Inventory::IsOwned("cue_maple"); }));
    EXPECT_EQ(PoolCurrency64::GetCoins(), 500);
    Play("wait 0.5\n");
    EXPECT_FALSE(engine::FindObject("CUE HOVER INFO PANEL V474")) << "its card has gone";
    Play("tap \"PURCHASED OK V1\"\nwait 0.3\ntap \"TAB Purchased\"\nwait 0.1\ntap \"SELECT cue_maple\"\nwait "
         "0.1\n");
    EXPECT_EQ(Inventory::SelectedCue(), "cue_maple");
    ASSERT_TRUE(Until([] { return !Inventory::IsServerHearing; }));
    Play("tap \"SELL cue_maple\"\nwait 0.3\ntap \"CONFIRM TRANSACTION V2\"\n");
    ASSERT_TRUE(Until([] { return !Inventory::IsOwned("cue_maple"); }));
    Play("wait 0.5\nkey Escape\nwait 0.5\n");
    EXPECT_FALSE(shop);
}

class DeskAvatarShop : public DeskShop {
protected:
    DeskAvatarShop() { player = "rich"; }
};

TEST_F(DeskAvatarShop, SellsOnceItKnowsWhatIsOwnedAndPlacesWhatWasPutOnLast)
{
    engine::Gpu::draws = false;
    Connect();
    server.Hold(true);
    const auto profile = DeskProfile::Open();
    const auto says = [&](const char* name) { return profile->FindBelow(name)->Get<ui::Text>()->Value(); };
    const std::string hat = "tap \"AVATAR CATEGORY Fan Zone\"\nwait 0.4\ntap \"AVATAR SHOP ITEM avatar_elfCheerHat\"\n",
                      glasses =
                          "tap \"AVATAR CATEGORY Glasses\"\nwait 0.4\ntap \"AVATAR SHOP ITEM avatar_goldenShutter\"\n",
                      buy = "wait 0.4\ntap \"BUY CART\"\n";
    Play("wait 0.5\ntap \"TAB Avatar\"\nwait 0.4\ntap \"SHOP AVATAR BUTTON\"\nwait 0.4\n" + hat + glasses + buy);
    server.Hold(false);
    ASSERT_TRUE(Until([&] { return says("AVATAR STATUS") == "INVENTORY SYNCED - TAP BUY AGAIN"; }));
    Play(buy);
    ASSERT_TRUE(Until([] { return PoolAvatarShopServerBridgeV1::IsServerOwned("avatar_goldenShutter"); }));

    Play("wait 0.4\n" + glasses + hat + "wait 0.4\ntap \"ADJUST POSITION\"\nwait 0.4\n");
    EXPECT_EQ(says("AVATAR STATUS"), "POSITION EDIT: Elf Cheer Hat");
    EXPECT_EQ(profile->FindBelow("CHOSEN PART")->Find("NAME")->Get<ui::Text>()->Value(), "SELECTED: ELF CHEER HAT");
}

} // namespace
