#include "home/home_screen.h"

#include "device/account_level.h"
#include "device/level_access.h"
#include "device/level_scenes.h"
#include "device/player_identity.h"
#include "device/remote_level_economy.h"
#include "device/wallet.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/spends.h"
#include "home/hidden_levels.h"
#include "home/home_bootstrap.h"
#include "home/home_matches.h"
#include "home/home_menu.h"
#include "home/layout_poses.h"
#include "home/rematch.h"
#include "home/reward_buttons.h"
#include "home/room_lock.h"
#include "home/venue_carousel.h"
#include "kit/button.h"
#include "kit/home_layout.h"
#include "kit/layers.h"
#include "kit/line.h"
#include "kit/signs.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "lobby/balance_pills.h"
#include "lobby/match_start.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "rewards/top_up.h"
#include "shop/shop_window.h"
#include "table/rules/levels.h"
#include "tournaments/cups/overlay.h"
#include "tournaments/league/room.h"

#include <algorithm>

using home::At;
using Levels = PoolLevelAccessRequirements;

namespace {

constexpr float TroubleSeconds = 2.5f;
constexpr engine::Color FeeColor{0.8f, 0.95f, 0.58f}, Locked = engine::Color::Hex(0xc9d3e2),
                                                      Lacking = engine::Color::Hex(0xff5a4a);
const std::string Art = "VRXMobileApkTour16V355052/";

// The covers come while the finger is still on the button: whoever only looks at the home has no use for them.
class CoversAhead final : public engine::Component, public ui::PointerTarget {
public:
    void PointerDown(const ui::PointerEvent&) override { LegendTournamentUI::LoadPicturesAhead(); }
};

// Who slides away from where he has pressed thinks better of it, also when his finger ends on the button: a match costs
// coins. The button looks let go then, and does nothing before the next press.
class FirmPress final : public engine::Component, public ui::PointerTarget {
public:
    void Awake() override
    {
        button = Owner().Get<ui::Button>();
        button->tints.disabled = button->tints.normal;
    }
    void PointerDown(const ui::PointerEvent& event) override
    {
        press = event;
        button->interactable = true;
    }
    void PointerUp(const ui::PointerEvent&) override { press.reset(); }
    void Update() override
    {
        constexpr float Pixels = 8, Share = 0.025f; // of the screen's smaller side: a thumb rolls that far
        const float most = std::max(Pixels, Share * float(std::min(engine::Screen::Width(), engine::Screen::Height())));
        for (const engine::Touch& touch : engine::Input::Touches())
            if (press && touch.id == press->finger && glm::length(touch.position - press->position) > most)
                button->interactable = false;
    }

private:
    engine::Ref<ui::Button> button;
    std::optional<ui::PointerEvent> press;
};

} // namespace

void VRXMobileApkTourCarousel16V355052::Awake()
{
    const auto canvas =
        ui::CreateCanvas("VRX V35.50.52 ORIGINAL APK TOUR16 MOBILE ONLY", ui::Canvas::Scaling::MatchHeight,
                         {home::Width, home::Height}, kit::layer::Home);
    screen = engine::Ref<engine::Object>(&canvas->Owner());
    ui::Build(screen,
              {"BACKGROUND",
               ui::Picture{.path = "VRXMobileApkHomeV355046/OriginalAtlas/backgroundBlueGradient", .isTarget = true},
               ui::Fill{}});
    stage = ui::Build(screen, {"ORIGINAL APK 1280x768 TOUR", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});

    carousel = stage->Add<VenueCarousel>(HomeMatches::FirstPosition());
    passed = carousel->Passed.Subscribe(this, [this] { RefreshEntryFee(); });
    landed = carousel->Landed.Subscribe(this, [this] {
        SaveSelectedLevel();
        if (carousel->SelectedLevel() == VRXHiddenTourLevelsV1::LastDestination) menu->CloseMobileMenuV355075();
        const auto press = std::exchange(onLanding, nullptr);
        if (press && !PoolOnlineRuntime::Ensure()->match.HasActiveMatch()) press(); // else he was called on the way
    });
    newPrices = PoolLevelEconomyRemoteV6::Updated.Subscribe(this, [this] { hasNews = true; });
    newLanguage =
        VantrelGlobalLanguageSelectorV172::LanguageChanged.Subscribe(this, [this](const auto&) { hasNews = true; });
    for (auto* balance : {&PoolCurrency64::BalancesChanged, &Levels::WinnerBalanceChangedV182})
        balances.push_back(balance->Subscribe(this, [this] { hasNews = true; }));
    BuildPlayButtons();

    const auto name =
        ui::Label{PlayerIdentity::Name(), 28, ui::Bold, engine::White, engine::Anchor::MiddleLeft}.ShrinksTo(14);
    playerName = ui::Build(stage, {"APK ACTUAL ACCOUNT DISPLAY NAME", name, At(282, 53, 264, 46)})->Get<ui::Text>();
    playerName->foreign = true;
    playerName->wraps = false;
    leagueBackdrop = LegendWeeklyRoom::AddBackdrop(stage);
    league = LegendWeeklyRoom::Install(stage);
    pills = stage->Add<BalancePills>(OpenTopUp);
    menu = stage->Add<HomeMenu>(app);
    stage->Add<SGWMobileHomeButtons>(*menu);
    FriendlyRematch::Ensure();
    const auto goToLeague = [this] {
        if (carousel->SelectedLevel() != VRXHiddenTourLevelsV1::LastDestination) OpenWeeklyLeagueFromTournamentsV2();
    };
    LegendTournamentUI::goToLeague = [home = engine::Ref(this)] {
        if (home) home->OpenWeeklyLeagueFromTournamentsV2();
    };
    matches = stage->Add<HomeMatches>(HomeMatches::Doors{[this](bool alone) { ShowRoomAlone(alone); },
                                                         [this](const std::string& message) { ShowTrouble(message); },
                                                         goToLeague});
    stage->Add<VRXMobileHomeLayoutControlsV355076>();
    RefreshLocks();
    matches->ShowResult();
    PlaceStage(); // the first picture is already the right one
    ShowWhatBelongsToRoom();
}

// A screen that is narrower than the picture shows all of it, smaller.
void VRXMobileApkTourCarousel16V355052::PlaceStage()
{
    stage->transform.SetLocalScale(std::min(1.0f, screen->transform.LocalRect().w / home::Width));
}

void VRXMobileApkTourCarousel16V355052::BuildPlayButtons()
{
    actions = ui::Build(stage, {"ORIGINAL APK TWO ROW ACTION PANEL", ui::Empty{}, At(640, 384, 1280, 768)});
    const auto frame = kit::AddFrame(actions, At(1080, 352, 364, 287));
    const auto win = kit::AddButton(actions, "APK PLAY WIN", "", Art + "buttonLevelPlayWin", At(1078, 291, 349, 153),
                                    [this] { PlayWin(); });
    win->Add<FirmPress>();
    win->Add<ui::Spends>();
    const auto withFriend =
        kit::AddButton(actions, "APK PLAY WITH FRIEND", "Play with friend", Art + "buttonLevelPlayWithFriend",
                       At(1078, 433, 349, 103), [this] { PlayWithFriend(); });
    playButtons = {frame, win, withFriend};

    const auto cupsFrame = kit::AddFrame(actions, At(1079, 549, 364, 100));
    cupButtons = {cupsFrame, kit::AddButton(actions, "APK TOURNAMENTS - WEB SHARED", "Tournaments",
                                            Art + "buttonPracticeSingleplayer", At(1078, 548, 349, 86),
                                            LegendTournamentUI::OpenShared)};
    cupButtons.back()->Add<CoversAhead>();

    const auto shop = ui::Build(actions, {"ORIGINAL APK TOP LEFT CUE SHOP ICON",
                                          ui::Press{Art + "apkTopLeftCuesIconReference", "",
                                                    [] { VRXMobileTourShopV3550::OpenForMobile("cues"); }},
                                          At(94, 146, 94, 61)});
    shop->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*shop);

    const auto title = ui::Label{"Play Win", 44, ui::Bold, engine::White}.ShrinksTo(24);
    winTitle = ui::Build(win, {"APK PLAY WIN LABEL", title, ui::Centre{0, 30, 310, 67}})->Get<ui::Text>();
    winPlate = win->Get<ui::Button>()->graphic;
    winLock = ui::Build(win, {"APK PLAY WIN LOCK", kit::Lock(), ui::Centre{152.5f, 53, 51, 51}});
}

void VRXMobileApkTourCarousel16V355052::RefreshLocks()
{
    carousel->ShowLocks();
    RefreshEntryFee();
}

void VRXMobileApkTourCarousel16V355052::RefreshEntryFee()
{
    const int level = rules::NearestVenue(carousel->SelectedLevel());
    // A room that doesn't open yet has a dark button. It can still be pressed, and tells why.
    const bool isLocked = RoomLock::IsLocked(carousel->SelectedLevel()) || Levels::IsClosed(level);
    winLock->SetActive(isLocked);
    winTitle->color = isLocked ? Locked : engine::White;
    winTitle->Pose().SetSizeDelta({isLocked ? 244.0f : 310.0f, 67}); // clear of the lock
    engine::Object& win = *winLock->Parent();
    ShowEntryFee(engine::Grouped(std::max(Levels::GetEntryCoinCost(level), 0)), isLocked ? Locked : FeeColor);
    const auto own = win.Get<ui::Image>();
    winPlate->Owner().SetActive(!isLocked);
    if (isLocked) return kit::SetStyle(win, kit::Style::Dark);
    own->sprite = nullptr;
    own->color = engine::Clear;
}

void VRXMobileApkTourCarousel16V355052::ShowEntryFee(const std::string& amount, const engine::Color& color)
{
    constexpr float Letters = 39;
    if (fee) engine::Destroy(fee);
    fee = kit::AddLine(
        winLock->Parent(), "ENTRY FEE", ui::Centre{0, -29, 310, 40},
        {{.name = "APK PLAY WIN ENTRY FEE LABEL",
          .size = Letters,
          .text = "Entry fee",
          .color = color,
          .meaning = "Entry Fees"},
         {.name = "APK ORIGINAL C CHIP - PLAY WIN", .size = Letters, .picture = "vantrelglobal/Texture2D/Coins Symbol"},
         {.name = "APK REAL SELECTED LEVEL ENTRY PRICE", .size = Letters, .text = amount, .color = color}});
}

void VRXMobileApkTourCarousel16V355052::SaveSelectedLevel() { HomeMatches::RememberLevel(carousel->SelectedLevel()); }

void VRXMobileApkTourCarousel16V355052::OpenWeeklyLeagueFromTournamentsV2()
{
    carousel->JumpTo(VenueCarousel::Positions);
}

void VRXMobileApkTourCarousel16V355052::PlayWithFriend()
{
    if (carousel->IsMoving()) {
        onLanding = [this] { PlayWithFriend(); };
        return;
    }
    SaveSelectedLevel();
    StartFriendMatch(carousel->SelectedLevel());
}

void VRXMobileApkTourCarousel16V355052::PlayWin()
{
    if (matches->IsSearching()) return;
    if (carousel->IsMoving()) { // to the room that the player has chosen
        onLanding = [this] { PlayWin(); };
        return;
    }
    SaveSelectedLevel();
    matches->PlayWin(carousel->SelectedLevel());
}

void VRXMobileApkTourCarousel16V355052::ShowRoomAlone(bool alone)
{
    carousel->ShowChoices(!alone);
    ShowWhatBelongsToRoom();
}

void VRXMobileApkTourCarousel16V355052::ShowWhatBelongsToRoom()
{
    const bool isLeague = carousel->SelectedLevel() == VRXHiddenTourLevelsV1::LastDestination;
    const bool isThere = isLeague && !carousel->IsMoving(), hasPlayers = matches && matches->HasPlayers();
    actions->SetActive(!isThere); // it has its own ways to play
    for (const auto& button : playButtons) button->SetActive(!isLeague && !hasPlayers);
    for (const auto& button : cupButtons) button->SetActive(!hasPlayers);
    league->SetActive(isThere && !hasPlayers);
    leagueBackdrop->SetActive(isThere && hasPlayers);
    carousel->ShowCards(!isThere);
}

void VRXMobileApkTourCarousel16V355052::ShowTrouble(const std::string& message)
{
    winTitle->SetValue(message);
    troubleUntil = engine::Time::Unscaled() + TroubleSeconds;
    carousel->ShowWhatLacks();
}

// The balance that is too small flares up with its row on the room's card.
void VRXMobileApkTourCarousel16V355052::WarnOfBalances()
{
    const float since = engine::Time::Unscaled() - (troubleUntil - TroubleSeconds);
    const int level = carousel->SelectedLevel();
    for (const size_t pill : {size_t(0), size_t(1)}) {
        const bool isShort = troubleUntil > 0 && IsFlaring(since) && RoomLock::IsShort(pill, level);
        pills->Colour(pill, isShort ? Lacking : engine::White);
    }
}

void VRXMobileApkTourCarousel16V355052::Update()
{
    PlaceStage();
    ShowWhatBelongsToRoom();
    playerName->SetValue(PlayerIdentity::Name());      // the server may send another one
    if (std::exchange(hasNews, false)) RefreshLocks(); // several come at once
    WarnOfBalances();
    if (troubleUntil > 0 && engine::Time::Unscaled() >= troubleUntil) {
        winTitle->SetValue("Play Win");
        troubleUntil = 0;
    }
}

void VRXMobileApkTourCarousel16V355052::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
