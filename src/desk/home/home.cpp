#include "desk/home/home.h"

#include "desk/home/card_areas.h"
#include "desk/home/cups.h"
#include "desk/home/head.h"
#include "desk/home/host.h"
#include "desk/home/league.h"
#include "desk/home/lower_page.h"
#include "desk/home/places.h"
#include "desk/home/play_row.h"
#include "desk/home/rooms.h"
#include "desk/home_keys.h"
#include "desk/layout/store.h"
#include "engine/core/time.h"
#include "home/hidden_levels.h"
#include "home/home_matches.h"
#include "home/rematch.h"
#include "home/venue_carousel.h"
#include "kit/home_layout.h"
#include "kit/layers.h"
#include "lobby/match_card.h"
#include "lobby/match_start.h"
#include "table/rules/levels.h"
#include "tournaments/cups/overlay.h"

#include <algorithm>
#include <cmath>

using engine::Object;
using engine::Ref;

namespace {

constexpr float PhoneUnit = desk::Height / home::Height, Air = 20, ShiftRate = 12;

// A drag sideways over the rooms steps to the next one. The page follows a drag that goes up or down: until then it is
// held where it was, as no hand swipes quite level.
class RoomSwipe final : public engine::Component, public ui::PointerTarget {
public:
    RoomSwipe(DeskRooms& rooms, ui::ScrollView& page) : rooms(rooms), page(page) {}
    bool TakesPress() const override { return false; }
    bool TakesDrag() const override { return true; }
    void BeginDrag(const ui::PointerEvent&) override
    {
        held = page.Normalized();
        isHeld = page.Enabled();
    }
    void Drag(const ui::PointerEvent& event) override
    {
        if (!isHeld) return;
        constexpr float Steeper = 1.05f;
        const engine::Vec2 way = glm::abs(event.position - event.pressPosition);
        isHeld = way.y <= Steeper * way.x;
        page.SetNormalized(held);
        if (!isHeld) page.BeginDrag(event); // from where the finger is now
    }
    void EndDrag(const ui::PointerEvent& event) override
    {
        constexpr float Shortest = 55, Flatter = 1.1f;
        const engine::Vec2 way =
            ui::ScreenToLocal(Owner(), event.position) - ui::ScreenToLocal(Owner(), event.pressPosition);
        if (std::abs(way.x) < Shortest || std::abs(way.x) <= Flatter * std::abs(way.y)) return;
        if (rooms.IsUnder(event.pressPosition) && !LegendTournamentUI::IsShown()) rooms.Step(way.x < 0 ? 1 : -1);
    }

private:
    DeskRooms& rooms;
    ui::ScrollView& page;
    engine::Vec2 held{0, 1};
    bool isHeld = false;
};

} // namespace

void DeskHome::Awake()
{
    const auto canvas =
        ui::CreateCanvas("DESK HOME", ui::Canvas::Scaling::Expand, {desk::Narrowest, desk::Height}, kit::layer::Home);
    screen = Ref<Object>(&canvas->Owner());
    ui::Build(screen, {"GROUND", ui::Picture{.path = "DeskHome/Ground", .isTarget = true}, ui::Fill{}});
    BuildPage();
    layout = ui::Build(page, {"TOUR UI - MANUAL LAYOUT", ui::Empty{}, ui::Fill{}})->Add<PoolTourManualLayout>();
    rooms = page->Add<DeskRooms>(*layout, HomeMatches::FirstPosition());
    scroll->Owner().Add<RoomSwipe>(*rooms, *scroll);
    PoolTourInteractiveHotspotsV210::ShowWhenChosen(*rooms);
    host = ui::Build(page, {"DESK HOST", ui::Empty{}, ui::Centre(desk::Room)})->Add<DeskHost>(*rooms, *layout);
    landed = rooms->Landed.Subscribe(this, [this] {
        HomeMatches::RememberLevel(rooms->Level());
        row->ShowFee();
        BindRoom();
    });
    row = ui::Build(page, {"DESK PLAY ROW", ui::Empty{}, ui::Fill{}})
              ->Add<DeskPlayRow>(*rooms, *layout, DeskPlayRow::Doors{[this] { Play(); }, [this] { PlayWithFriend(); }});
    league = ui::Build(page, {"DESK LEAGUE", ui::Empty{}, ui::Fill{}});
    league->Add<DeskLeague>();
    ui::Build(page, {"DESK CUPS", ui::Empty{}, ui::Centre(desk::Cups)})->Add<DeskCups>(*screen, scroll);
    lower = ui::Build(page, {"DESK LOWER PAGE", ui::Empty{}, ui::Fill{}});
    windows = ui::Build(screen, {"DESK WINDOWS", ui::Empty{}, ui::Centre{0, 0, home::Width, home::Height}});
    windows->transform.SetLocalScale(PhoneUnit); // they are as large as on the phone
    lower->Add<DeskLowerPage>(*rooms, *layout, scroll, windows);
    BuildMatches();
    head = ui::Build(screen, {"DESK HEAD", ui::Empty{}, ui::Fill{}})->Add<DeskHead>(app);
    BuildStrip();
    windows->MakeLast();
    BindLayout();
    matches->ShowResult();
    ShowWhatBelongsToRoom();
}

bool DeskHome::HasWindowAt(engine::Vec2 at) const
{
    const auto hits = ui::HitsAt(at);
    return !hits.empty() && (!hits.front()->IsBelow(*screen) || hits.front()->IsBelow(*windows));
}

// What authors may place. The page is as long as all that stands on it.
void DeskHome::BindLayout()
{
    using Places = PoolTourManualLayout::LayoutData;
    layout->Bind("Keys above the rooms", strip, &Places::topTabs);
    layout->Bind("Level dots", page->Find("DESK LEVEL DOTS"), &Places::starStrip);
    layout->Bind("Settings", head->SettingsButton(), &Places::settingsButton);
    const auto fit = [this] {
        column->transform.SetSizeDelta({1, layout->CalculateRequiredContentHeight() - desk::HeadHeight});
        scroll->wheelStep = std::clamp(layout->layout.tourScrollSensitivity, 40.0f, 250.0f);
    };
    placed = layout->Changed.Subscribe(this, fit);
    fit();
    BindRoom();
}

void DeskHome::BindRoom()
{
    const bool hasOwnPlaces = rules::IsVenue(rooms->Level());
    layout->BindRoom(hasOwnPlaces ? std::vector{rooms->Sign(), host->Words()}
                                  : std::vector<PoolTourManualLayout::Piece>{});
}

// Everything but the head scrolls, and ends below it.
void DeskHome::BuildPage()
{
    const auto view =
        ui::Build(screen, {"DESK SCROLL", ui::Box{engine::Clear, ui::Touchable}, ui::Fill{0, 0, 0, desk::HeadHeight}});
    view->Add<ui::RectMask>();
    column = ui::Build(
        view, {"DESK COLUMN", ui::Empty{},
               ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {1, desk::PageHeight - desk::HeadHeight}}});
    page = ui::Build(
        column, {"DESK PAGE", ui::Empty{},
                 ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, desk::HeadHeight}, {desk::Width, desk::Height}}});
    scroll = view->Add<ui::ScrollView>();
    scroll->content = column;
}

void DeskHome::BuildStrip()
{
    strip = ui::Build(page, {"DESK STRIP", ui::Empty{}, ui::Centre(desk::Strip)});
    HomeKeys{[this] { head->TakeFreeCoins(); }}.AddTo(strip);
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
        HomeMatches::Doors{showRoomAlone, [this](const std::string& message) { row->ShowTrouble(message); },
                           [this] { rooms->JumpTo(VenueCarousel::Positions); }});
}

void DeskHome::Play()
{
    if (!rooms->IsMoving()) matches->PlayWin(rooms->Level()); // while it moves, the choice is not made yet
}

void DeskHome::PlayWithFriend()
{
    if (!rooms->IsMoving()) StartFriendMatch(rooms->Level());
}

// The phone has its room at the left. So it is here, too, while a result has its buttons at the right; a search stands
// in the middle.
void DeskHome::PlaceMatches()
{
    constexpr float Left = (MatchCard::MiddleX - home::Width / 2) * PhoneUnit;
    const float middle = matches->IsSearching() ? -Left : 0;
    stage->transform.SetAnchoredPosition({middle, 0});
    rooms->StandAside(matches->HasPlayers() ? Left + middle : 0);
}

void DeskHome::ShowWhatBelongsToRoom()
{
    const bool isLeague = rooms->Level() == VRXHiddenTourLevelsV1::LastDestination;
    const bool isThere = isLeague && !rooms->IsMoving(), hasPlayers = matches && matches->HasPlayers();
    row->Owner().SetActive(!hasPlayers);
    for (const auto& section : {strip, lower}) section->SetActive(!hasPlayers);
    head->ShowGifts(!hasPlayers);
    if (hasPlayers) scroll->SetNormalized({0, 1});
    scroll->SetEnabled(!hasPlayers);
    league->SetActive(isThere && !hasPlayers);
}

void DeskHome::Update()
{
    const float aside = std::max((desk::Width - screen->transform.LocalRect().w) / 2, 0.0f);
    ShowWhatBelongsToRoom();
    PlaceMatches();
    // The league has facts at its right: a narrow window shows them all, and less of the room before.
    const bool showsFacts = league->IsActive() && !LegendTournamentUI::IsShown();
    const float end = desk::LeagueFacts.x + desk::LeagueFacts.w + Air - desk::Width,
                wanted = showsFacts ? std::max(aside + end, 0.0f) : 0;
    shift += (wanted - shift) * std::min(engine::Time::UnscaledDelta() * ShiftRate, 1.0f);
    const bool isWide = screen->transform.LocalRect().w >= desk::RoomForDrawer;
    const float left = std::max(shift, isWide ? desk::DrawerPush * head->DrawerShown() : 0);
    page->transform.SetAnchoredPosition({-left, desk::HeadHeight});
    rooms->KeepInSight(aside, left);
}

void DeskHome::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
