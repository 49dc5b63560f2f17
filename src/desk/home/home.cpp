#include "desk/home/home.h"

#include "app/level_access.h"
#include "app/pref_keys.h"
#include "app/prefs.h"
#include "app/remote_level_economy.h"
#include "desk/home/head.h"
#include "desk/home/host.h"
#include "desk/home/lower_page.h"
#include "desk/home/places.h"
#include "desk/home/rooms.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "home/hidden_levels.h"
#include "home/home_layout.h"
#include "home/home_matches.h"
#include "home/match_start.h"
#include "home/rematch.h"
#include "home/venue_carousel.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "kit/window.h"
#include "rewards/golden_wheel/wheel_page.h"
#include "rewards/slots/selector.h"
#include "rewards/slots/slot_spins.h"
#include "shop/shop_window.h"
#include "tournaments/cups/overlay.h"
#include "tournaments/league/room.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Ref;
using Levels = PoolLevelAccessRequirements;

namespace {

constexpr int HomeOrder = 31900;
constexpr float TroubleSeconds = 2.5f, PhoneUnit = desk::Height / home::Height, WheelStep = 95;
const std::string Art = "VRXMobileApkTour16V355052/";

} // namespace

void DeskHome::Awake()
{
    const auto canvas =
        ui::CreateCanvas("DESK HOME", ui::Canvas::Scaling::Expand, {desk::Narrowest, desk::Height}, HomeOrder);
    screen = Ref<Object>(&canvas->Owner());
    ui::Build(screen,
              {"GROUND", ui::Picture{"VRXMobileApkHomeV355046/OriginalAtlas/backgroundBlueGradient", {}, false, true},
               ui::Fill{}});
    BuildPage();
    if (Preferences::GetInt(prefs::LeagueReturn) == 1) {
        VRXPrefsV1::SetInt(prefs::LeagueReturn, 0);
        VRXPrefsV1::SetInt(prefs::TourLevel, VRXHiddenTourLevelsV1::LastDestination);
    }
    const int saved = VRXHiddenTourLevelsV1::Visible(Preferences::GetInt(prefs::TourLevel, 1), 1);
    rooms = page->Add<DeskRooms>(VenueCarousel::PositionOfV1(saved));
    ui::Build(page, {"DESK HOST", ui::Empty{}, ui::Fill{}})->Add<DeskHost>(*rooms);
    landed = rooms->Landed.Subscribe([this] {
        HomeMatches::RememberLevel(rooms->Level());
        ShowFee();
    });
    newPrices = PoolLevelEconomyRemoteV6::Updated.Subscribe([this] { ShowFee(); });
    BuildPlayRow();
    BuildLeague();
    lower = ui::Build(page, {"DESK LOWER PAGE", ui::Empty{}, ui::Fill{}});
    lower->Add<DeskLowerPage>(*rooms, screen);
    BuildMatches();
    head = ui::Build(screen, {"DESK HEAD", ui::Empty{}, ui::Fill{}})->Add<DeskHead>(app);
    BuildStrip();
    matches->ShowResult();
    ShowWhatBelongsToRoom();
}

void DeskHome::BuildPlayRow()
{
    row = ui::Build(page, {"DESK PLAY ROW", ui::Empty{}, ui::Fill{}});
    kit::AddFrame(row, desk::ButtonRow);
    kit::AddButton(
        row, "DESK PLAY WITH FRIEND", "Play with friend", Art + "buttonLevelPlayWithFriend", desk::WithFriend,
        [this] { PlayWithFriend(); }, 30);
    kit::AddButton(row, "DESK TOURNAMENTS", "Tournaments", Art + "buttonPracticeSingleplayer", desk::Tournaments,
                   LegendTournamentUI::OpenShared, 35);
    const auto play = kit::AddButton(row, "DESK PLAY", "", Art + "buttonLevelPlayWin", desk::Play, [this] { Play(); });
    const auto made = ui::Build(
        play, {{"TITLE", ui::Label{"Play Win", 50, ui::Bold, engine::White, engine::Anchor::MiddleCenter, {}, 24},
                ui::Centre{0, 18, 390, 62}},
               {"FEE", ui::Label{"", 28, ui::Bold, engine::White, engine::Anchor::MiddleCenter, {}, 17},
                ui::Centre{0, -30, 390, 36}}});
    playTitle = made[0]->Get<ui::Text>();
    fee = made[1]->Get<ui::Text>();
    ShowFee();
}

// Everything but the head scrolls, and ends below it.
void DeskHome::BuildPage()
{
    const auto view =
        ui::Build(screen, {"DESK SCROLL", ui::Box{engine::Clear, true}, ui::Fill{0, 0, 0, desk::HeadHeight}});
    view->Add<ui::RectMask>();
    const auto column = ui::Build(
        view, {"DESK COLUMN", ui::Empty{},
               ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {1, desk::PageHeight - desk::HeadHeight}}});
    page = ui::Build(
        column, {"DESK PAGE", ui::Empty{},
                 ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, desk::HeadHeight}, {desk::Width, desk::Height}}});
    scroll = view->Add<ui::ScrollView>();
    scroll->content = column;
    scroll->wheelStep = WheelStep;
}

void DeskHome::BuildStrip()
{
    strip = ui::Build(page, {"DESK STRIP", ui::Empty{}, ui::Fill{}});
    const auto key = [this](const char* name, const char* words, const char* picture, const desk::Place& place,
                            std::function<void()> press) {
        const auto made = kit::AddKey(strip, name, words, place, 22, std::move(press));
        kit::Dress(*made, {8, {{0, Color::Hex(0x3d5f96)}, {1, Color::Hex(0x12264c)}}, Color::Hex(0x7fa3d8), 1.5f});
        ui::Put(*made->Find("CAPTION"), ui::Fill{44, 0, 8, 0});
        ui::Build(made, {"ICON", ui::Picture{picture, {}, true}, ui::Centre{22 - place.w / 2, 0, 36, 34}});
    };
    key("DESK SHOP", "Shop", "VRXMobileApkTour16V355052/apkTopLeftCuesIconReference", desk::Shop,
        [] { VRXMobileTourShopV3550::OpenForMobile("cues"); });
    key("DESK GET COINS", "Get FREE Coins", "vantrelglobal/Texture2D/Coins Symbol", desk::GetCoins,
        [this] { head->TakeFreeCoins(); });
    key("SGW MOBILE GOLDEN WHEEL BUTTON", "Golden Wheel", "SlotsGoldenWheel/goldenWheel/GW_spin", desk::GoldenWheel,
        SGWGoldenWheelPage::Open);
    key("SGW MOBILE SLOTS BUTTON", "Slots", "SlotsGoldenWheel/mobile/SlotsCircle", desk::Slots,
        [] { SGWSlotSelectorV1::Open(); });
    SlotSpins::ClaimForgotten();
}

void DeskHome::BuildLeague()
{
    const auto room = ui::Build(page, {"DESK LEAGUE", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});
    room->transform.SetLocalScale(PhoneUnit);
    leagueBackdrop = LegendWeeklyRoom::AddBackdrop(room);
    league = LegendWeeklyRoom::Install(room);
    league->transform.SetLocalScale(0.85f); // the dots below it stay in sight
    league->transform.SetAnchoredPosition(league->transform.AnchoredPosition() + engine::Vec2(0, 57));
}

void DeskHome::BuildMatches()
{
    const auto frame =
        ui::Build(screen, {"DESK MATCHES", ui::Empty{},
                           ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {desk::Width, desk::Height}}});
    stage = ui::Build(frame, {"DESK STAGE", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});
    stage->transform.SetLocalScale(PhoneUnit);
    FriendlyRematch::Ensure();
    const auto showRoomAlone = [this](bool alone) {
        rooms->ShowChoices(!alone);
        ShowWhatBelongsToRoom();
    };
    matches = stage->Add<HomeMatches>(
        app, HomeMatches::Doors{showRoomAlone, [this](const std::string& message) { ShowTrouble(message); },
                                [this] { rooms->JumpTo(VenueCarousel::Positions); }});
}

void DeskHome::Play()
{
    if (!rooms->IsMoving()) matches->PlayWin(rooms->Level()); // while it moves, the choice is not made yet
}

void DeskHome::PlayWithFriend()
{
    if (!rooms->IsMoving()) StartFriendMatch(app, rooms->Level());
}

void DeskHome::ShowFee()
{
    const int level = std::clamp(rooms->Level(), 1, 16);
    fee->SetValue("Entry fee 🪙 " + engine::Grouped(std::max(Levels::GetEntryCoinCost(level), 0)));
}

void DeskHome::ShowTrouble(const std::string& message)
{
    playTitle->SetValue(message);
    troubleUntil = engine::Time::Unscaled() + TroubleSeconds;
}

void DeskHome::ShowWhatBelongsToRoom()
{
    const bool isLeague = rooms->Level() == VRXHiddenTourLevelsV1::LastDestination;
    const bool isThere = isLeague && !rooms->IsMoving(), hasPlayers = matches && matches->HasPlayers();
    row->SetActive(!isThere && !hasPlayers);
    for (const auto& section : {strip, lower}) section->SetActive(!hasPlayers);
    head->ShowGifts(!hasPlayers);
    if (hasPlayers) scroll->SetNormalized({0, 1});
    scroll->SetEnabled(!hasPlayers);
    league->SetActive(isThere && !hasPlayers);
    leagueBackdrop->SetActive(isThere && hasPlayers);
    rooms->ShowCards(!isThere);
}

void DeskHome::Update()
{
    rooms->KeepInSight(std::max((desk::Width - screen->transform.LocalRect().w) / 2, 0.0f));
    ShowWhatBelongsToRoom();
    if (troubleUntil <= 0 || engine::Time::Unscaled() < troubleUntil) return;
    playTitle->SetValue("Play Win");
    troubleUntil = 0;
}

void DeskHome::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
