#include "home/top_players/window.h"

#include "engine/data/log.h"
#include "home/top_players/panel.h"
#include "home/top_players/weekly_rewards.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "match/layout/screen_layout.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"

using engine::Object;
using engine::Ref;

namespace {

constexpr float Header = 85;

} // namespace

Ref<Object> TopPlayersWindow::Open()
{
    const auto screen = kit::NewScreen("VRX V35.50.88 MOBILE WEB TOP PLAYERS SHARED", kit::layer::TopPlayers);
    screen->Add<TopPlayersWindow>();
    PoolOnlineRuntime::Ensure()->account.ComeBackHere();
    engine::LogInfo("TOP_WEB_OPEN=YES; web_component=VantrelGlobalTopPlayersDonorV114; tabs=FRIENDS_COUNTRY_WORLD; "
                    "periods=DAILY_WEEKLY_ALLTIME");
    return screen;
}

void TopPlayersWindow::Awake()
{
    const auto window = kit::BuildWindow(&Owner(), {.name = "TOP WEB SHARED WINDOW",
                                                    .title = "TOP PLAYERS",
                                                    .place = {0, 0, 1232, 585},
                                                    .darkness = 0.87f,
                                                    .header = Header,
                                                    .letters = 42});
    title = window->Find("TITLE")->Get<ui::Text>();
    title->Owner().SetName("TOP PLAYERS - WEB SHARED");
    host = ui::Build(window, {"WEB TOP V114 DONOR HOST", ui::Empty{}, ui::Centre{0, -42, 1168, 416}});
    host->Add<VantrelGlobalTopPlayersDonorV114>();
    AddWeeklyRewards(window);
    window->Add<ScreenLayout>(ScreenLayout::TopPlayers);
}

void TopPlayersWindow::OnDestroy() { engine::LogInfo("TOP_WEB_CLOSE=YES"); }

// They take the place of the list while they are shown.
void TopPlayersWindow::AddWeeklyRewards(Ref<Object> window)
{
    rewards = ui::Build(window, {"MOBILE WEEKLY REWARDS", ui::Empty{}, ui::Centre{0, -40, 942, 300}});
    rewards->transform.SetLocalScale(1.2f);
    rewards->Add<VRXWeeklyTop3RewardButtonsV1>(window, [this] {
        ShowWeeklyRewardsV1(false);
        host->Get<VantrelGlobalTopPlayersDonorV114>()->Select(ranking::Tab::World, period::Week, false);
    });
    const auto change = [this] { ShowWeeklyRewardsV1(!rewards->IsActive()); };
    toggle = ui::Build(window, {"MOBILE TOP WEEKLY REWARDS BUTTON V1", kit::Button("", change, kit::Style::Dark, 27),
                                ui::Centre{-463.5f, 250, 262, 57}});
    ShowWeeklyRewardsV1(false);
}

void TopPlayersWindow::ShowWeeklyRewardsV1(bool show)
{
    rewards->SetActive(show);
    host->SetActive(!show);
    constexpr const char *List = "TOP PLAYERS", *Rewards = "WEEKLY REWARDS";
    title->SetValue(show ? Rewards : List);
    kit::SetCaption(*toggle, show ? List : Rewards);
}
