#include "home/home_screen.h"

#include "Online/online_runtime.h"
#include "app/home_bootstrap.h"
#include "app/level_access.h"
#include "app/level_scenes.h"
#include "app/prefs.h"
#include "app/remote_level_economy.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "home/balance_pills.h"
#include "home/hidden_levels.h"
#include "home/home_layout.h"
#include "home/home_menu.h"
#include "home/layout_poses.h"
#include "home/level_up_popup.h"
#include "home/match_result_view.h"
#include "home/match_search.h"
#include "home/match_start.h"
#include "home/rematch.h"
#include "home/reward_buttons.h"
#include "home/venue_carousel.h"
#include "shop/shop_window.h"
#include "tournaments/cups/overlay.h"
#include "tournaments/league/match_wait.h"
#include "tournaments/league/room.h"

#include <algorithm>

using engine::Preferences;
using home::At;
using Levels = PoolLevelAccessRequirements;

namespace {

constexpr int HomeOrder = 31900;
constexpr float TroubleSeconds = 2.5f, LevelLookEvery = 0.5f;
constexpr engine::Color FeeColor{0.8f, 0.95f, 0.58f};
constexpr const char* LeagueReturnKey = "VRX_WEEKLY_LEAGUE_RETURN_PAGE"; // after a match of the league
const std::string Art = "VRXMobileApkTour16V355052/";

} // namespace

void VRXMobileApkTourCarousel16V355052::Awake()
{
    const auto canvas = ui::CreateCanvas("VRX V35.50.52 ORIGINAL APK TOUR16 MOBILE ONLY",
                                         ui::Canvas::Scaling::MatchHeight, {home::Width, home::Height}, HomeOrder);
    screen = engine::Ref<engine::Object>(&canvas->Owner());
    ui::Build(screen, {"BACKGROUND",
                       ui::Picture{"VRXMobileApkHomeV355046/OriginalAtlas/backgroundBlueGradient", {}, false, true},
                       ui::Fill{}});
    stage = ui::Build(screen, {"ORIGINAL APK 1280x768 TOUR", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});

    if (Preferences::GetInt(LeagueReturnKey) == 1) {
        VRXPrefsV1::SetInt(LeagueReturnKey, 0);
        VRXPrefsV1::SetInt(LaunchKeys::Tour, VRXHiddenTourLevelsV1::LastDestination);
    }
    const int saved = VRXHiddenTourLevelsV1::Visible(Preferences::GetInt(LaunchKeys::Tour, 1), 1);
    carousel = stage->Add<VenueCarousel>(VenueCarousel::PositionOfV1(saved));
    passed = carousel->Passed.Subscribe([this] { RefreshEntryFee(); });
    landed = carousel->Landed.Subscribe([this] { SaveSelectedLevel(); });
    newPrices = PoolLevelEconomyRemoteV6::Updated.Subscribe([this] { RefreshEntryFee(); });
    BuildPlayButtons();

    const ui::Label name{Preferences::GetString("Vantrel.Profile.Player.DisplayName", "Player"), 28, ui::Bold,
                         engine::White, engine::Anchor::MiddleLeft};
    ui::Build(stage, {"APK ACTUAL ACCOUNT DISPLAY NAME", name, At(282, 53, 264, 46)});
    leagueBackdrop = LegendWeeklyRoom::AddBackdrop(stage);
    league = LegendWeeklyRoom::Install(stage);
    stage->Add<BalancePills>();
    stage->Add<HomeMenu>(app);
    stage->Add<SGWMobileHomeButtons>();
    FriendlyRematch::Ensure();
    stage->Add<VRXMobileHomeLayoutControlsV355076>();
    RefreshEntryFee();
    result = NormalMatchResultV181::ShowPending(*stage, [this] {
        engine::Destroy(engine::Ref<engine::Component>(result));
        ShowRoomAlone(false);
    });
    if (result) ShowRoomAlone(true);
}

void VRXMobileApkTourCarousel16V355052::BuildPlayButtons()
{
    actions = ui::Build(stage, {"ORIGINAL APK TWO ROW ACTION PANEL", ui::Empty{}, At(640, 384, 1280, 768)});
    const auto frame = home::AddFrame(actions, At(1080, 352, 364, 287));
    const auto win = home::AddButton(actions, "APK PLAY WIN", "", Art + "buttonLevelPlayWin", At(1078, 291, 349, 153),
                                     [this] { PlayWin(); });
    const auto withFriend =
        home::AddButton(actions, "APK PLAY WITH FRIEND", "Play with friend", Art + "buttonLevelPlayWithFriend",
                        At(1078, 433, 349, 103), [this] { PlayWithFriend(); });
    playButtons = {frame, win, withFriend};

    home::AddFrame(actions, At(1079, 549, 364, 100));
    home::AddButton(actions, "APK TOURNAMENTS - WEB SHARED", "Tournaments", Art + "buttonPracticeSingleplayer",
                    At(1078, 548, 349, 86), LegendTournamentUI::OpenShared);

    const auto shop = ui::Build(actions, {"ORIGINAL APK TOP LEFT CUE SHOP ICON",
                                          ui::Press{Art + "apkTopLeftCuesIconReference", "",
                                                    [] { VRXMobileTourShopV3550::OpenForMobile("cues"); }},
                                          At(94, 146, 94, 61)});
    shop->Get<ui::Image>()->type = ui::Image::Type::Simple;
    home::AddClickSound(*shop);

    const auto made = ui::Build(
        win,
        {{"APK PLAY WIN TITLE",
          ui::Label{"Play Win", 44, ui::Bold, engine::White, engine::Anchor::MiddleCenter, {}, 24},
          ui::Centre{0, 30, 310, 67}},
         {"APK PLAY WIN ENTRY FEE LABEL", ui::Label{"Entry fee", 27, ui::Bold, FeeColor, engine::Anchor::MiddleRight},
          ui::Centre{-82, -29, 136, 40}},
         {"APK ORIGINAL C CHIP - PLAY WIN",
          ui::Picture{"VRXMobileApkHomeV355046/OriginalAtlas/levelButtonPlayWinCoin", {}, true},
          ui::Centre{9, -29, 30, 30}},
         {"APK REAL SELECTED LEVEL ENTRY PRICE",
          ui::Label{"--", 29, ui::Bold, FeeColor, engine::Anchor::MiddleLeft, {}, 17}, ui::Centre{94, -29, 120, 40}}});
    winTitle = made[0]->Get<ui::Text>();
    fee = made[3]->Get<ui::Text>();
}

void VRXMobileApkTourCarousel16V355052::RefreshEntryFee()
{
    const int level = std::clamp(carousel->SelectedLevel(), 1, 16);
    fee->SetValue(engine::Grouped(std::max(Levels::GetEntryCoinCost(level), 0)));
}

void VRXMobileApkTourCarousel16V355052::SaveSelectedLevel()
{
    const int level = carousel->SelectedLevel();
    VRXPrefsV1::SetInt(LaunchKeys::Tour, level);
    VRXPrefsV1::SetInt("VRK_WEB_TOUR_PAGE_V74", std::clamp((level - 1) / 2, 0, 7));
    VRXPrefsV1::SetInt("VRK_CONTROL_MODE", level % 2 == 0);
    VRXPrefsV1::Save();
}

void VRXMobileApkTourCarousel16V355052::OpenWeeklyLeagueFromTournamentsV2()
{
    carousel->JumpTo(VenueCarousel::Positions);
}

void VRXMobileApkTourCarousel16V355052::PlayWithFriend()
{
    if (carousel->IsMoving()) return; // the choice is not made yet
    SaveSelectedLevel();
    StartFriendMatch(app, carousel->SelectedLevel());
}

void VRXMobileApkTourCarousel16V355052::PlayWin()
{
    if (carousel->IsMoving() || search) return;
    SaveSelectedLevel();
    const int level = carousel->SelectedLevel();
    if (const std::string why = WhyNoPaidMatch(level); !why.empty()) return ShowTrouble(why);
    ShowRoomAlone(true);
    const auto enter = [this] {
        PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        if (!EnterFoundMatch(app, online.matchLevel)) EndSearch("Could not start search");
    };
    search = stage->Add<ReferenceMatchWaitViewV178>(
        level, ReferenceMatchWaitViewV178::Doors{enter, [this](const std::string& trouble) { EndSearch(trouble); }});
}

// The league's matches and rematches come from the server alone.
void VRXMobileApkTourCarousel16V355052::AwaitMatchWithoutFee(bool isOfLeague)
{
    if (result) engine::Destroy(engine::Ref<engine::Component>(result));
    result = nullptr;
    if (isOfLeague && carousel->SelectedLevel() != VRXHiddenTourLevelsV1::LastDestination)
        OpenWeeklyLeagueFromTournamentsV2();
    ShowRoomAlone(true);
    const auto enter = [isOfLeague] {
        VRXPrefsV1::SetInt(LeagueReturnKey, isOfLeague);
        EnterMatchWithoutFee(PoolOnlineRuntime::Ensure()->matchLevel);
    };
    const ReferenceMatchWaitViewV178::Doors doors{enter, [this](const std::string& trouble) { EndSearch(trouble); }};
    if (isOfLeague)
        search = stage->Add<LeagueMatchWait>(1, doors);
    else
        search = stage->Add<RematchWait>(1, doors);
}

void VRXMobileApkTourCarousel16V355052::EndSearch(const std::string& trouble)
{
    if (search) engine::Destroy(engine::Ref<engine::Component>(search));
    search = nullptr;
    ShowRoomAlone(false);
    ShowTrouble(trouble);
}

void VRXMobileApkTourCarousel16V355052::ShowRoomAlone(bool alone)
{
    actions->SetActive(!alone);
    carousel->ShowChoices(!alone);
}

void VRXMobileApkTourCarousel16V355052::ShowWhatBelongsToRoom()
{
    const bool isLeague = carousel->SelectedLevel() == VRXHiddenTourLevelsV1::LastDestination;
    for (const auto& button : playButtons) button->SetActive(!isLeague);
    const bool isThere = isLeague && !carousel->IsMoving(), hasPlayers = search || result;
    league->SetActive(isThere && !hasPlayers);
    leagueBackdrop->SetActive(isThere && hasPlayers);
    carousel->ShowCards(!isThere);
}

void VRXMobileApkTourCarousel16V355052::ShowTrouble(const std::string& message)
{
    if (message.empty()) return;
    winTitle->SetValue(message);
    troubleUntil = engine::Time::Unscaled() + TroubleSeconds;
}

void VRXMobileApkTourCarousel16V355052::Update()
{
    // A screen that is narrower than the picture shows all of it, smaller.
    stage->transform.SetLocalScale(std::min(1.0f, screen->transform.LocalRect().w / home::Width));
    if (!search && LeagueMatchWait::IsDue()) AwaitMatchWithoutFee(true);
    if (!search && RematchWait::IsDue()) AwaitMatchWithoutFee(false);
    ShowWhatBelongsToRoom();
    if (!search && !result && engine::Time::Unscaled() >= nextLevelLook) {
        nextLevelLook = engine::Time::Unscaled() + LevelLookEvery;
        VRXLevelUpPopupV1::ShowPendingAfterMatch();
    }
    if (troubleUntil > 0 && engine::Time::Unscaled() >= troubleUntil) {
        winTitle->SetValue("Play Win");
        troubleUntil = 0;
    }
}

void VRXMobileApkTourCarousel16V355052::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
