// The home and the profile at a desk: where authors put things stays there, and avatars wear what fits together.
#include "avatars/account_avatars.h"
#include "desk/banner_line.h"
#include "desk/home/card_areas.h"
#include "desk/home/home.h"
#include "desk/home/looks.h"
#include "desk/home/places.h"
#include "desk/home/purse.h"
#include "desk/home/rooms.h"
#include "desk/layout/editor.h"
#include "desk/layout/store.h"
#include "desk/profile/face.h"
#include "desk/profile/profile.h"
#include "desk/profile/wear.h"
#include "desk/profile/worn.h"
#include "desk/settings/home_settings.h"
#include "desk/slots/page.h"
#include "device/prefs.h"
#include "device/wallet.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/graphics/gpu.h"
#include "engine/running_engine.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "engine/ui/painter.h"
#include "home/home_bootstrap.h"
#include "kit/typed_text.h"
#include "languages/arabic_shaping.h"
#include "languages/language_selector.h"
#include "tournaments/cups/overlay.h"

#include <gmock/gmock.h>

namespace {

using Store = PoolTourManualLayout;
using engine::Preferences;

constexpr const char* SaveKey = "VRK_TOUR_MANUAL_LAYOUT_V141_CLEAN_COMPOSITION";

class DeskHomeLayout : public RunningEngine {
protected:
    // As when the game starts anew.
    Store& Open()
    {
        if (home) engine::Destroy(home);
        home = engine::Object::CreateRect("HOME");
        play = ui::Build(home, {"PLAY", ui::Empty{}, ui::Centre(desk::Play)});
        players = ui::Build(home, {"PLAYERS", ui::Empty{}, ui::Centre(desk::TopPlayers)});
        const auto store = home->Add<Store>();
        store->Bind("Play", play, &Store::LayoutData::entryFees);
        store->Bind("Top players", players, &Store::LayoutData::leaderboardPanel);
        return *store;
    }
    engine::Ref<engine::Object> home, play, players;
};

} // namespace

TEST_F(DeskHomeLayout, APieceStaysWhereItWasPutUntilTheTextIsBroken)
{
    Store& store = Open();
    const engine::Vec2 usual = play->transform.AnchoredPosition();
    play->transform.SetAnchoredPosition(usual + engine::Vec2(40, -10));
    play->transform.SetLocalScale(1.5f);
    store.Capture(store.Pieces().front());
    store.SaveNow();

    Open();
    EXPECT_LT(glm::length(play->transform.AnchoredPosition() - usual - engine::Vec2(40, -10)), 0.01f);
    EXPECT_FLOAT_EQ(play->transform.LocalScale().x, 1.5f);

    VRXPrefsV1::SetString(SaveKey, R"({"entryFees":{"x":)");
    Open();
    EXPECT_EQ(play->transform.AnchoredPosition(), usual);
    VRXPrefsV1::SetString(SaveKey, R"({"lowerSectionsOffsetY":300})");
    EXPECT_EQ(Open().layout.lowerSectionsOffsetY, 300);
    EXPECT_EQ(play->transform.AnchoredPosition(), usual) << "what the text lacks is as ever";
}

TEST_F(DeskHomeLayout, TheFirstResetIsTakenBackOnceAndALockedLevelOutlivesAll)
{
    Store& store = Open();
    store.layout.level05.sign.x = 99;
    store.layout.lowerSectionsOffsetY = 50;
    store.SaveAndLockLevelLayoutV221(5);
    store.ResetToDefaults();
    EXPECT_EQ(store.layout.lowerSectionsOffsetY, 0);
    EXPECT_EQ(store.layout.level05.sign.x, 99);

    EXPECT_EQ(Open().layout.lowerSectionsOffsetY, 50);
    Open().ResetToDefaults();
    EXPECT_EQ(Open().layout.lowerSectionsOffsetY, 0) << "the second reset is meant";
    EXPECT_EQ(Open().layout.level05.sign.x, 99);

    Store::UnlockLevelLayoutV221(5);
    EXPECT_NE(Open().layout.level05.sign.x, 99);
}

TEST_F(DeskHomeLayout, ThePageEndsBelowTheLowestPieceThatIsSeen)
{
    Store& store = Open();
    const float before = store.CalculateRequiredContentHeight(), y = players->transform.AnchoredPosition().y;
    store.layout.lowerSectionsOffsetY = 300;
    store.ApplyNow();
    EXPECT_EQ(store.CalculateRequiredContentHeight(), before + 300);
    EXPECT_EQ(players->transform.AnchoredPosition().y, y - 300);
    store.Capture(store.Pieces().back());
    EXPECT_EQ(store.layout.leaderboardPanel.y, desk::TopPlayers.y) << "it was lowered already";

    store.layout.entryFees.y = 3000;
    EXPECT_EQ(store.CalculateRequiredContentHeight(), 3000 + desk::Play.h + store.layout.freeOverlayBottomPadding);
    store.layout.entryFees.visible = false;
    EXPECT_EQ(store.CalculateRequiredContentHeight(), before + 300);
}

TEST_F(DeskHomeLayout, WhatIsHiddenTakesNoTouch)
{
    int presses = 0;
    const auto page = ui::CreateCanvas("PAGE", ui::Canvas::Scaling::Expand, {desk::Width, desk::Height}, 1);
    const auto key = ui::Build(&page->Owner(), {"KEY", ui::Press{"", "", [&] { ++presses; }}, ui::Centre(desk::Play)});
    const auto store = page->Owner().Add<Store>();
    store->Bind("Play", key, &Store::LayoutData::entryFees);
    const auto press = [&](bool isVisible) {
        store->layout.entryFees.visible = isVisible;
        store->ApplyNow();
        EXPECT_TRUE(engine::ScriptPlayer(*engine, "wait 1\ntap \"KEY\"\nwait 0.1\n").Run());
        return std::exchange(presses, 0);
    };
    EXPECT_EQ(press(true), 1);
    EXPECT_EQ(press(false), 0);
    EXPECT_EQ(press(true), 1);
}

TEST_F(DeskHomeLayout, AnOlderHomesLayoutKeepsWhatItsAuthorHasChosenButItsPlaces)
{
    VRXPrefsV1::SetString(SaveKey, R"({"levelCard":{"x":182.4,"y":151.6,"width":1581.8,"height":1220},
        "entryFees":{"x":662,"y":1383,"width":560,"height":224},"dialogueCharactersPerSecond":50})");
    Store& store = Open();
    const engine::Vec2 usual = play->transform.AnchoredPosition();
    EXPECT_EQ(usual.y, ui::Centre(desk::Play).y);
    EXPECT_EQ(store.layout.dialogueCharactersPerSecond, 50);
    play->transform.SetAnchoredPosition(usual + engine::Vec2(40, 0));
    store.Capture(store.Pieces().front());
    store.SaveNow();
    Open();
    EXPECT_EQ(play->transform.AnchoredPosition(), usual + engine::Vec2(40, 0)) << "that was this home's";
}

class DeskHomePage : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        const auto owner = engine::Object::Create("APP");
        owner->SetActive(false); // nobody signs in
        app = owner->Add<PoolAppBootstrap>();
    }
    engine::Ref<PoolAppBootstrap> app;
};

TEST_F(DeskHomePage, ASlantedSwipeStepsThroughTheRoomsOrScrolls)
{
    engine::Object::Create("HOME")->Add<DeskHome>(*app);
    const auto rooms = engine::FindFirst<DeskRooms>();
    const auto column = engine::FindObject("DESK COLUMN");
    const auto swipe = [&](const char* drag) {
        const float before = column->transform.AnchoredPosition().y;
        EXPECT_TRUE(engine::ScriptPlayer(*engine, std::string(drag) + "\nwait 0.6\n").Run());
        return column->transform.AnchoredPosition().y - before;
    };
    const int first = rooms->Level();
    EXPECT_EQ(swipe("drag 450 200 300 170 0.25"), 0);
    EXPECT_NE(rooms->Level(), first);
    const int second = rooms->Level();
    EXPECT_GT(swipe("drag 400 250 450 150 0.25"), 50);
    EXPECT_EQ(rooms->Level(), second);
}

TEST_F(DeskHomePage, TheSettingsHangOnTheirGearWhereverItStands)
{
    for (const engine::Vec2 at : {engine::Vec2(852, -494), {66, -126}, {-900, 400}, {-900, 0}, {900, 100}}) {
        const auto gear = ui::Build(Canvas(), {"DESK SETTINGS", ui::Empty{}, ui::Centre{at.x, at.y, 52, 52}});
        const auto window = DeskHomeSettings::Open(*app);
        engine->Step(60);
        const engine::Rect panel = ui::ScreenBox(*window->FindBelow("DESK SETTINGS PANEL")),
                           own = ui::ScreenBox(*window->FindBelow("DESK SETTINGS GEAR"));
        EXPECT_TRUE(panel.x > 0 && panel.y > 0 && panel.Right() < 800 && panel.Top() < 400) << at.x << " " << at.y;
        const float apart =
            std::max({panel.x - own.Right(), own.x - panel.Right(), panel.y - own.Top(), own.y - panel.Top()});
        EXPECT_NEAR(apart, 26 * 400 / desk::Height, 1) << at.x << " " << at.y;
        engine::Destroy(window);
        engine::Destroy(gear);
        engine->Step(2);
    }
}

TEST_F(DeskHomePage, NobodyMovesAPieceOfALockedLevel)
{
    engine::Object::Create("HOME")->Add<DeskHome>(*app);
    AddHomeLayoutEditor();
    AuthorKeys::Listen();
    EXPECT_TRUE(engine::ScriptPlayer(*engine, "key F3\nkey Tab\n").Run());
    const auto rooms = engine::FindFirst<DeskRooms>();
    const auto sign = rooms->Sign().object;
    const auto drag = [&] {
        const engine::Vec2 before = sign->transform.AnchoredPosition(), at = ui::ScreenBox(*sign).Center();
        const std::string x = std::to_string(at.x), y = std::to_string(400 - at.y);
        EXPECT_TRUE(engine::ScriptPlayer(*engine, "drag " + x + " " + y + " 400 200 0.2\n").Run());
        return glm::length(sign->transform.AnchoredPosition() - before);
    };
    engine::FindFirst<Store>()->SaveAndLockLevelLayoutV221(rooms->Level());
    EXPECT_EQ(drag(), 0);
    Store::UnlockLevelLayoutV221(rooms->Level());
    EXPECT_GT(drag(), 20);
}

TEST_F(DeskHomePage, AnAreaOfTheRoomShowsThePictureThatItsAuthorHasChosen)
{
    const auto packaged = std::filesystem::path(engine::Files::Folder()) / "packaged",
               pictures = packaged / "PoolUI/TourCarousel/InteractiveSelected";
    std::filesystem::create_directories(pictures);
    std::filesystem::copy_file(SOURCE_FOLDER "/assets/DeskHome/Arrow.png", pictures / "ShopSelected_03.png");
    engine::Object::Create("HOME")->Add<DeskHome>(*app);
    engine::Assets::Open(packaged);
    const auto colorOf = [](int variant) {
        PoolTourInteractiveHotspotsV210::SavedData saved;
        saved.Level(engine::FindFirst<DeskRooms>()->Level()).cueShop.selectedVariant = variant;
        VRXPrefsV1::SetString("VRK_HOME_INTERACTIVE_HOTSPOTS_V210", engine::ToJson(saved));
        PoolTourInteractiveHotspotsV210::Show(true);
        return engine::FindFirst<PoolTourInteractiveHotspotsV210>()->Areas()[0].picture->Get<ui::Image>()->color;
    };
    EXPECT_EQ(colorOf(3), engine::White);
    EXPECT_NE(colorOf(2), engine::White) << "it has none, and glows";
    const auto placeIn = [](const char* record) {
        VRXPrefsV1::SetString("VRK_HOME_INTERACTIVE_HOTSPOTS_V210", record);
        PoolTourInteractiveHotspotsV210::Show(true);
        return engine::FindFirst<PoolTourInteractiveHotspotsV210>()->saved.level05.cueShop.x;
    };
    EXPECT_EQ(placeIn(R"({"level05":{"cueShop":{"selectedVariant":2}}})"), placeIn("")) << "it tells no place";
    PoolTourInteractiveHotspotsV210::Show(false);
}

TEST_F(DeskHomePage, TheProgressBarsFollowTheAccount)
{
    AddDeskLooks();
    Choices::Looks().Choose("Progress bars", 1);
    const auto filled = [&](int64_t coins) {
        PoolCurrency64::SetCoins(coins, false);
        engine->Step(2);
        return engine::FindObject("COINS FILL")->transform.LocalRect().w;
    };
    EXPECT_EQ(filled(0), 0);
    EXPECT_EQ(filled(1'000'000'000), 340);
    Choices::Looks().Choose("Progress bars", 0);
}

TEST_F(DeskHomePage, ArabicIsSpokenLetterByLetter)
{
    VantrelGlobalLanguageSelectorV172::SetLanguage("ar");
    const auto words = ui::Build(Canvas(), {"WORDS", ui::Label{""}, ui::Fill{}})->Add<TypedText>();
    words->Say("Welcome to Corner Pub! Win matches here to begin your tour.");
    int letters = 0;
    for (size_t before = 0; words->IsSpeaking(); before = words->Typed()) {
        engine->Step();
        letters += words->Typed() > before;
    }
    EXPECT_GT(letters, 50);
    EXPECT_TRUE(VRXArabicV1::BeginsAtRight(words->Owner().Get<ui::Text>()->Value()));
}

class Purse : public RunningEngine {};

TEST_F(Purse, CountsUpWhatComesAndShowsAtOnceWhatGoes)
{
    PoolCurrency64::SetCoins(5000, false);
    const auto purse = ui::Build(Canvas(), {"PURSE", ui::Empty{}, ui::Fill{}});
    purse->Add<DeskPurse>();
    const auto coins = [&] {
        return purse->FindBelow("DESK COINS")->Parent()->Find("BALANCE")->Get<ui::Text>()->Value();
    };
    const auto after = [&](float seconds) {
        engine->Step(int(seconds * 60));
        return coins();
    };
    EXPECT_EQ(coins(), "0");
    EXPECT_EQ(after(1.5f), "2.5K") << "the game has just begun";
    EXPECT_EQ(after(2), "5K");

    PoolCurrency64::SetCoins(9000, false);
    EXPECT_EQ(after(0.5f), "5,000");
    const std::string onTheWay = after(0.3f);
    EXPECT_GT(onTheWay, "5,000");
    EXPECT_LT(onTheWay, "9,000");
    EXPECT_EQ(after(1), "9,000");
    EXPECT_EQ(after(1.5f), "9K");
    PoolCurrency64::SetCoins(1234, false);
    EXPECT_EQ(after(0.05f), "1.2K");
}

class DeskCupsPage : public RunningEngine {};

TEST_F(DeskCupsPage, TheCupsStandOnTheHomeUntilItGoes)
{
    const auto isBelow = [](const char* name, const char* ancestor) {
        const auto object = engine::FindObject(name), above = engine::FindObject(ancestor);
        return object && above && object->IsBelow(*above);
    };
    const auto place = ui::Build(Canvas(), {"PLACE", ui::Empty{}, ui::Centre(desk::Cups)});
    LegendTournamentUI::StandOn(place);
    LegendTournamentUI::OpenShared();
    EXPECT_TRUE(isBelow("Enter super8", "PLACE"));
    EXPECT_FALSE(engine::FindObject("Back to the home")) << "the home has a head of its own";

    engine::Destroy(place);
    engine->Step(2);
    EXPECT_TRUE(isBelow("Enter super8", "Legend Tournaments Overlay"));
    EXPECT_TRUE(engine::FindObject("Back to the home"));
}

class DeskSlots : public RunningEngine {};

TEST_F(DeskSlots, ThePaytableTellsWhatTheBetWins)
{
    const auto canvas = ui::CreateCanvas("SLOTS", ui::Canvas::Scaling::Expand, {1250, 1080}, 0);
    canvas->Owner().Add<DeskSlotPage>(SGWSlotVariantV1::Standard)->Show();
    const auto press = [](const char* name) { engine::FindObject(name)->Get<ui::Button>()->Click(); };
    const auto crowns = [] { return engine::FindObject("Amount")->Get<ui::Text>()->Value(); };
    press("Web Paytable Info");
    EXPECT_EQ(crowns(), "40");
    press("Bet Plus");
    EXPECT_EQ(crowns(), "200");
}

TEST_F(DeskHomeLayout, BannersFollowTheLineAndWhatStandsBelowOnlyEverMovesDown)
{
    const auto page = Canvas();
    const auto put = [&](const char* name, float y, float height) {
        return ui::Build(page, {name, ui::Empty{}, ui::TopLeft{0, y, 400, height}});
    };
    const auto layout = put("PAGE", 0, 10)->Add<PoolWeeklyTop3UnderLineV11>();
    EXPECT_FALSE(layout->ApplyLayout()) << "nothing is named yet";
    layout->divider = put("LINE", 100, 10);
    for (auto& banner : layout->banners) banner = put("BANNER", 0, 60);
    const auto results = put("RESULTS", 250, 100), chat = put("CHAT", 400, 100);
    const auto line = ui::Build(chat, {"LINE OF CHAT", ui::Empty{}, ui::TopLeft{0, 0, 400, 20}});
    layout->lowerUiGroups = {line, results, chat};
    const auto top = [](const engine::Ref<engine::Object>& piece) { return -piece->transform.AnchoredPosition().y; };
    ASSERT_TRUE(layout->ApplyLayout());
    EXPECT_NEAR(top(layout->banners[0]), 115, 0.1f);
    EXPECT_NEAR(top(layout->banners[2]), 115 + 2 * 64, 0.1f);
    const float end = 115 + 2 * 64 + 60 + 7;
    EXPECT_NEAR(top(results), end, 0.1f);
    EXPECT_NEAR(top(chat), end + 150, 0.1f);
    EXPECT_NEAR(top(line), 0, 0.1f) << "it went along";

    layout->divider->transform.SetAnchoredPosition({0, -50});
    layout->ApplyLayout();
    EXPECT_NEAR(top(layout->banners[0]), 65, 0.1f);
    EXPECT_NEAR(top(results), end, 0.1f);
}

class Wear : public RunningEngine {};

TEST_F(Wear, OneOfAKindButFourThingsOnTheHead)
{
    using namespace avatar_wear;
    AvatarLayers layers = VRXAvatarPlusData::DefaultLayers();
    const auto worn = [&] {
        std::vector<std::string> names;
        for (const auto& layer : layers)
            if (!layer.IsBase()) names.push_back(layer.n);
        return names;
    };
    for (const char* thing : {"avatar_redVision", "avatar_sportShirt", "avatar_blackRound"})
        layers = Wearing(std::move(layers), thing);
    EXPECT_THAT(worn(), testing::ElementsAre("avatar_sportShirt", "avatar_blackRound"));
    for (const char* thing :
         {"avatar_goldenHalo", "avatar_shadowHorns", "avatar_infernoHorns", "avatar_coolHair", "avatar_mindReflector"})
        layers = Wearing(std::move(layers), thing);
    EXPECT_EQ(worn().size(), 6u);
    EXPECT_FALSE(CanWear(layers, "avatar_mindReflector"));
    layers = Trying(std::move(layers), "avatar_mindReflector");
    EXPECT_THAT(worn(), testing::ElementsAre("avatar_sportShirt", "avatar_blackRound", "avatar_goldenHalo",
                                             "avatar_shadowHorns", "avatar_infernoHorns", "avatar_mindReflector"));

    const auto glasses = DefaultLayer("avatar_redVision");
    EXPECT_EQ(glasses.sX, glasses.sY) << "pictures keep their shape";
}

TEST_F(Wear, AHeadLeavesTheFaceBelowItAsItWas)
{
    using namespace avatar_wear;
    ASSERT_TRUE(VRXAvatarPlusData::SelectLocalAvatar("Select/Male/Tom"));
    worn::Save(Wearing(Wearing(worn::Shown(), "avatar_coolHair"), "avatar_darkPrince"));
    avatar_face::ShowFigure();
    EXPECT_EQ(VRXAvatarPlusData::PackagedPicture(), "Select/Male/Tom");
    const AvatarLayers layers = worn::Shown();
    ASSERT_EQ(layers.size(), 3u);
    EXPECT_EQ(layers[1].n, "avatar_darkPrince") << "below the hair";
}

TEST_F(Wear, APartStaysAsLargeAndAsHighAsItWasLeft)
{
    engine::Gpu::draws = false;
    AvatarLayers layers = VRXAvatarPlusData::DefaultLayers();
    for (const char* thing : {"avatar_elfCheerHat", "avatar_goldenShutter"})
        layers = avatar_wear::Wearing(std::move(layers), thing);
    worn::Save(layers);
    const auto page = DeskProfile::Open();
    const auto play = [&](const std::string& script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    const auto value = [&](const char* of) { return page->FindBelow(of)->Find("NUMBER")->Get<ui::Text>()->Value(); };
    play("wait 0.5\ntap \"TAB Avatar\"\nwait 0.4\ntap \"EDIT AVATAR BUTTON\"\nwait 0.4\n");
    const engine::Rect slider = ui::ScreenBox(*page->FindBelow("Size SLIDER"));
    play("tap " + std::to_string(int(slider.Right()) - 2) + " " +
         std::to_string(engine::Screen::Height() - int(slider.Center().y)) + "\nwait 0.4\n");
    const std::string largest = value("Size VALUE");
    EXPECT_NE(largest, "1.00");

    play("tap \"Next\"\nwait 0.4\ntap \"One Up\"\nwait 0.4\n"
         "tap \"SELECT AVATAR BUTTON\"\nwait 0.4\ntap \"EDIT AVATAR BUTTON\"\nwait 0.4\n");
    EXPECT_EQ(value("Depth VALUE"), "3 / 3");
    play("tap \"Next\"\nwait 0.4\n");
    EXPECT_EQ(value("Depth VALUE"), "1 / 3");
    EXPECT_EQ(value("Size VALUE"), largest) << "others see it as large";
}

TEST_F(Wear, TheQuickSliderCountsNoFurtherThanThePartGrows)
{
    engine::Gpu::draws = false;
    const auto page = DeskProfile::Open();
    const auto play = [&](const std::string& script) { ASSERT_TRUE(engine::ScriptPlayer(*engine, script).Run()); };
    const auto number = [&] { return page->FindBelow("QUICK EDIT VALUE")->Get<ui::Text>()->Value(); };
    const auto drag = [&](float to) {
        const engine::Rect slider = ui::ScreenBox(*page->FindBelow("QUICK EDIT SLIDER"));
        play("tap " + std::to_string(int(slider.x + to * slider.w)) + " " +
             std::to_string(engine::Screen::Height() - int(slider.Center().y)) + "\nwait 0.4\n");
    };
    play("wait 0.5\ntap \"TAB Avatar\"\nwait 0.4\ntap \"EDIT AVATAR BUTTON\"\nwait 0.4\n");
    drag(1);
    EXPECT_EQ(number(), "+100") << "twice the face's usual size is the most";
    play("tap \"QUICK EDIT MODE\"\nwait 0.4\n"); // it counts from there
    drag(0);
    EXPECT_EQ(number(), "-197") << "thinner than that nobody would see it";
}

TEST_F(Wear, AnAvatarApartKeepsItsPlacesAndLeavesTodaysAlone)
{
    worn::isApart = true;
    PoolAvatarAccountPrefsV1::SwitchToAccount("Ann");
    const engine::OnExit together([] { worn::isApart = false; });
    const std::string today = engine::ToJson(VRXAvatarPlusData::LoadLocal().front());
    AvatarLayers layers = worn::Shown();
    for (const char* thing : {"avatar_blackRound", "avatar_goldenHalo", "avatar_coolHair"})
        layers = avatar_wear::Wearing(std::move(layers), thing);
    layers[1].pos = {250, 140};
    layers[1].sX *= 2;
    layers[1].a = -30;
    layers[1].fX = true;
    std::swap(layers[0], layers[3]); // the face in front of all
    worn::Save(layers);
    PoolAvatarAccountPrefsV1::SwitchToAccount("Ben");
    EXPECT_EQ(worn::Shown().size(), 1u) << "they are Ann's";
    PoolAvatarAccountPrefsV1::SwitchToAccount("Ann");

    const AvatarLayers again = worn::Shown();
    ASSERT_EQ(again.size(), layers.size());
    for (size_t i = 0; i < layers.size(); ++i) {
        EXPECT_EQ(again[i].n, layers[i].n);
        EXPECT_NEAR(again[i].X(), layers[i].X(), 0.01f);
        EXPECT_NEAR(again[i].Y(), layers[i].Y(), 0.01f);
        EXPECT_NEAR(again[i].sX, layers[i].sX, 0.001f);
        EXPECT_NEAR(again[i].sY, layers[i].sY, 0.001f);
        EXPECT_EQ(again[i].a, layers[i].a);
        EXPECT_EQ(again[i].fX, layers[i].fX);
    }
    EXPECT_EQ(VRXAvatarPlusData::LoadLocal().size(), 1u);
    EXPECT_EQ(engine::ToJson(VRXAvatarPlusData::LoadLocal().front()), today);
    EXPECT_EQ(worn::SetOwnPicture("no picture"), "UNSUPPORTED IMAGE");
    EXPECT_EQ(worn::SetOwnPicture(std::string(102401, 'x')), "IMAGE TOO LARGE - MAX 100 KB");
}
