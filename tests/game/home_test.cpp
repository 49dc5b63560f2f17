#include "device/control_mode.h"
#include "device/level_access.h"
#include "device/remote_level_economy.h"
#include "device/visual_settings.h"
#include "engine/data/text.h"
#include "engine/running_engine.h"
#include "engine/storage/preferences.h"
#include "game/at_home.h"
#include "home/home_menu.h"
#include "home/layout_poses.h"
#include "home/room_lock.h"
#include "home/venue_carousel.h"
#include "online/match/matchmaking.h"
#include "settings/home_settings.h"

using engine::Ref;
using engine::Vec2;
using Visuals = PoolRuntimeVisualSettingsV1044;

class Home : public RunningEngine {
protected:
    Ref<engine::Object> stage;
    void SetUp() override
    {
        RunningEngine::SetUp();
        stage = ui::Build(Canvas(), {"STAGE", ui::Empty{}, ui::Centre{0, 0, 800, 400}});
    }
    static void Tap(const char* name) { ui::EventSystem::Click(*engine::FindObject(name)); }
};

TEST_F(Home, PosesFollowWhatTheHomeMovesByItself)
{
    const auto card = ui::Build(
        stage, {"ROW",
                ui::Empty{},
                ui::Centre{},
                {{"CARD", ui::Box{}, ui::Centre{10, 20, 100, 50}}, {"CARD", ui::Box{}, ui::Centre{0, 0, 30, 30}}}});
    const auto poses = stage->Add<VRXMobileHomeLayoutControlsV355076>();
    poses->settings.elements = {
        {.path = "ROW/CARD", .moveX = 5, .extraWidth = -1000, .scaleX = 10},
        {.path = "ROW/CARD#1", .hasSavedPose = true, .savedPosition = {7, 8}, .savedSize = {9, 9}},
        {.path = "ROW/NOT BUILT", .moveY = 3}};
    engine->Step(3);
    auto& first = card->Child(0)->transform;
    EXPECT_EQ(first.AnchoredPosition(), Vec2(15, 20));
    EXPECT_EQ(first.SizeDelta(), Vec2(5, 50));
    EXPECT_EQ(first.LocalScale().x, 5);
    EXPECT_EQ(card->Child(1)->transform.AnchoredPosition(), Vec2(7, 8));

    first.SetAnchoredPosition({100, 0}); // the strip runs
    engine->Step(3);
    EXPECT_EQ(first.AnchoredPosition(), Vec2(105, 0));
}

TEST_F(Home, PosesReachTheSignsOfTheCards)
{
    stage->Add<VenueCarousel>(1);
    const auto sign = engine::FindObjects("APK AIM / NO AIM SIGN", true).at(0);
    const Vec2 usual = sign->transform.AnchoredPosition();
    stage->Add<VRXMobileHomeLayoutControlsV355076>()->settings.elements = {{.path = "@SIGNS", .moveY = 9}};
    engine->Step(3);
    EXPECT_EQ(sign->transform.AnchoredPosition(), usual + Vec2(0, 9));
}

TEST_F(Home, TheAvatarStaysACircleWhateverItsButtonsSize)
{
    const auto button = AddAvatarButton(stage, {0, 0, 70, 70}, [] {});
    stage->Add<VRXMobileHomeLayoutControlsV355076>()->settings.elements = {
        {.path = "APK HOME PROFILE", .extraWidth = 60}};
    engine->Step(3);
    const Vec2 ring = button->Child(0)->transform.LocalRect().Size();
    EXPECT_EQ(ring.x, ring.y);
    EXPECT_GT(ring.x, 70);
}

// Each tap that comes while the cards rest counts, though another card lies there each time.
TEST_F(Home, QuickTapsBesideTheMiddleFlipThroughTheRooms)
{
    const auto rooms = stage->Add<VenueCarousel>(1);
    engine->Step(5);
    for (int taps = 0; taps < 20; ++taps) {
        RunningEngine::Tap(550, 200);
        engine->Step(5);
    }
    EXPECT_GE(VenueCarousel::PositionOfV1(rooms->SelectedLevel()), 6);
}

TEST_F(Home, ALockedRoomTellsWhatItLacksAndOpensWithIt)
{
    using Levels = PoolLevelAccessRequirements;
    const int points = Levels::GetWinnerRequired(11), coins = Levels::GetCoinRequired(11);
    const auto lock = stage->Add<RoomLock>();
    Levels::SetWinnerBalance(points - 1, false);
    Levels::SetCoinBalance(coins, false);
    lock->Show(11);
    ASSERT_TRUE(lock->IsLocked());
    EXPECT_TRUE(RoomLock::IsShort(0, 11));
    EXPECT_FALSE(RoomLock::IsShort(1, 11));
    EXPECT_TRUE(engine::FindObject("WINNER POINTS")->Get<ui::Text>()->Value().ends_with(engine::Grouped(points)));
    Levels::SetWinnerBalance(points, false);
    lock->Show(11);
    EXPECT_FALSE(lock->IsLocked());
    EXPECT_FALSE(engine::FindObject("ROOM LOCK") && engine::FindObject("ROOM LOCK")->IsActive());
}

TEST_F(Home, SettingsTakeEffectAndShowIt)
{
    bool signedOut = false, closed = false;
    stage->Add<VRXMobileTopSettingsV355089>([&] { closed = true; }, [&] { signedOut = true; });
    const auto caption = [](const char* name) {
        const auto object = engine::FindObject(name);
        return (object->Find("CAPTION") ? object->Find("CAPTION") : object)->Get<ui::Text>()->Value();
    };

    Tap("SOUND");
    EXPECT_EQ(caption("SOUND"), "Sound: Off");
    Tap("PRECISE");
    EXPECT_EQ(VRXMobileControlProV122565::Mode(), VRXMobileControlProV122565::Precise);
    Tap("MOBILE GRAPHICS");
    Tap("QUALITY 2");
    Tap("FPS 30");
    engine->Step(2);
    EXPECT_EQ(Visuals::GetQualityPreset(), Visuals::Hd);
    EXPECT_EQ(engine::Screen::Height(), 1080);
    EXPECT_THAT(caption("GRAPHICS STATUS"), testing::StartsWith("Quality: HD\nSelected FPS: 30\n"));
    Tap("GRAPHICS BACK");
    engine->Step(2);

    Tap("LANGUAGE");
    Tap("LANGUAGE 6");
    engine->Step(2);
    EXPECT_EQ(caption("LANGUAGE"), "Language: French  ▼");

    Tap("LOG OUT");
    Tap("CANCEL");
    engine->Step(10); // its picture fades
    EXPECT_FALSE(signedOut);
    Tap("LOG OUT");
    Tap("CONFIRM LOGOUT");
    Tap("CLOSE");
    EXPECT_TRUE(signedOut && closed);
}

TEST_F(Home, FrameRatesAreOneOfThree)
{
    for (const auto& [wanted, kept] : {std::pair{0, 30}, {45, 30}, {46, 60}, {90, 60}, {91, 120}, {500, 120}}) {
        Visuals::SetTargetFps(wanted);
        EXPECT_EQ(Visuals::GetTargetFps(), kept) << wanted;
    }
    engine::Preferences::SetInt("POOL_V368_TARGET_FPS", 144); // from another kind of device
    Visuals::ApplyBeforeSceneLoad();
    EXPECT_EQ(engine::Preferences::GetInt("POOL_V368_TARGET_FPS"), 60);
    EXPECT_EQ(engine::Preferences::GetInt("VRX_V1044_RENDER_QUALITY"), Visuals::Balanced);
}

class PlayWin : public AtHome {};

TEST_F(PlayWin, SearchesForNobodyWhoSlidesAwayAgain)
{
    const auto searches = [&](int slide) {
        const std::string there = "1 1650 409\nwait 0.1\n", away = "1 " + std::to_string(1650 + slide) + " 409\n";
        EXPECT_TRUE(engine::ScriptPlayer(*engine, "press " + there + "move " + away + "wait 0.05\nmove " + there +
                                                      "release 1\nwait 0.05\n")
                        .Run());
        return PoolOnlineRuntime::Ensure()->search.IsSearching();
    };
    engine->Step(30);
    EXPECT_FALSE(searches(300));
    EXPECT_TRUE(searches(15)) << "a thumb that rolls, and presses again at once";
}

TEST_F(PlayWin, LooksLockedAsLongAsTheServerHasTheLevelClosed)
{
    for (const bool isOpen : {false, true})
        Until(isOpen ? "an open level" : "a lock", [&] { // the server's own table may come in between
            PoolLevelEconomyRemoteV6::ApplyJson(engine::ToJson(LevelResponse{true, {{.level = 1, .enabled = isOpen}}}));
            return IsSeen("APK PLAY WIN LOCK") != isOpen;
        });
}
