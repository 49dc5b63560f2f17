#include "desk/home/lower_page.h"

#include "desk/home/places.h"
#include "desk/home/rooms.h"
#include "desk/layout/store.h"
#include "home/hidden_levels.h"
#include "home/top_players/panel.h"
#include "home/top_players/weekly_rewards.h"
#include "home/venue_carousel.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "tournaments/cups/overlay.h"

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr float Foot = 996; // all tabs stand on one line
constexpr float BannerScale = 1.08f, BannerStep = 74;
constexpr engine::Vec2 Current{192, 74}, Other{79, 60};
constexpr Color Line{0.62f, 0.8f, 1, 0.55f};
constexpr struct {
    const char *words, *picture;
    float size;
} Tabs[] = {{"World Tour", "DeskHome/World", 42},
            {"Weekly League", "vantrelglobal/Texture2D/Level Start", 38},
            {"Tournaments", "vantrelglobal/Texture2D/VRXOrig trophiesicon", 38}};

const kit::Look Lit{
    14, {{0, Color::Hex(0xaae2fb)}, {0.5f, Color::Hex(0x56ace8)}, {1, Color::Hex(0x1667c0)}}, Color::Hex(0xe2f4ff), 2};
const kit::Look Dark{
    14, {{0, Color::Hex(0x103270)}, {0.5f, Color::Hex(0x092e5a)}, {1, Color::Hex(0x051b4a)}}, Color::Hex(0x96b4e0), 2};

} // namespace

void DeskLowerPage::Awake()
{
    const Ref<Object> page(&Owner());
    for (int i = 0; i < int(tabs.size()); ++i) {
        const auto& tab = Tabs[i];
        tabs[size_t(i)] = ui::Build(page, {std::string(tab.words) + " tab",
                                           ui::Press{"", "", [this, i] { Press(Tab(i)); }},
                                           ui::Centre{},
                                           {{"Icon", ui::Fitted(tab.picture), ui::Centre{}},
                                            {"Label", ui::Label{tab.words, 20, ui::Bold}.ShrinksTo(12),
                                             ui::Centre{0, -22, Current.x - 16, 28}}}});
        kit::AddClickSound(*tabs[size_t(i)]);
    }
    ui::Build(page, {"Tabs base line", ui::Box{Line}, ui::Centre(desk::Place{285, Foot - 1, 1350, 2})});

    const auto players = ui::Build(page, {"DESK TOP PLAYERS", ui::Empty{}, ui::Centre(desk::TopPlayers)});
    const auto panel = players->Add<VantrelGlobalTopPlayersDonorV114>();
    layout.Bind("Top players", players, &PoolTourManualLayout::LayoutData::leaderboardPanel);
    const auto rewards = ui::Build(page, {"DESK WEEKLY REWARDS", ui::Empty{}, ui::Centre(desk::WeeklyRewards)});
    rewards->transform.SetLocalScale(BannerScale);
    rewards->Add<VRXWeeklyTop3RewardButtonsV1>(
        screen, [panel] { panel->Select(ranking::Tab::World, period::Week, false); }, BannerStep / BannerScale);
    Update();
}

void DeskLowerPage::Press(Tab tab)
{
    scroll->SetNormalized({0, 1}); // what it leads to stands above the tabs
    if (tab == Cups) return LegendTournamentUI::OpenShared();
    LegendTournamentUI::CloseShared();
    const bool isLeague = rooms.Level() == VRXHiddenTourLevelsV1::LastDestination;
    if (isLeague != (tab == Weekly)) rooms.JumpTo(tab == Weekly ? VenueCarousel::Positions : lastRoom);
}

void DeskLowerPage::ShowTab(Tab chosen)
{
    shown = chosen;
    float x = desk::Width / 2 - (Current.x + 2 * Other.x - 4) / 2;
    for (int i = 0; i < int(tabs.size()); ++i) {
        Object& tab = *tabs[size_t(i)];
        const bool isCurrent = i == chosen;
        const engine::Vec2 size = isCurrent ? Current : Other;
        ui::Put(tab, ui::Centre(desk::Place{x, Foot - size.y, size.x, size.y}));
        kit::Dress(tab, isCurrent ? Lit : Dark);
        tab.Child(1)->SetActive(isCurrent);
        ui::Put(*tab.Child(0), ui::Centre{0, isCurrent ? 13.0f : 0, Tabs[i].size, Tabs[i].size});
        x += size.x - 2;
    }
}

void DeskLowerPage::Update()
{
    const bool isLeague = rooms.Level() == VRXHiddenTourLevelsV1::LastDestination;
    if (!isLeague && !rooms.IsMoving()) lastRoom = VenueCarousel::PositionOfV1(rooms.Level());
    const Tab now = LegendTournamentUI::IsShown() ? Cups : isLeague ? Weekly : World;
    if (now != shown) ShowTab(now);
}
