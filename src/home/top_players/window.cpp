#include "home/top_players/window.h"

#include "engine/graphics/shapes.h"
#include "engine/input/input.h"
#include "home/home_layout.h"
#include "home/top_players/panel.h"
#include "home/top_players/weekly_rewards.h"

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr int OverTheHome = 32080;

void AddClose(Ref<Object> window, std::function<void()> close)
{
    static const auto disc = engine::RoundedGradient(192, 192, 96, engine::White, engine::White);
    const auto button = ui::Build(window, {"CLOSE WEB TOP",
                                           ui::Press{"", "", std::move(close)},
                                           ui::Centre{561, 243, 64, 64},
                                           {{"TOP CLOSE INSET",
                                             ui::Box{Color::Hex(0x104f9b)},
                                             ui::Centre{0, 0, 58, 58},
                                             {{"TOP CLOSE STROKE 0", ui::Box{}, ui::Centre{0, 0, 27, 4}},
                                              {"TOP CLOSE STROKE 1", ui::Box{}, ui::Centre{0, 0, 27, 4}}}}}});
    const auto inset = button->Child(0);
    button->Get<ui::Image>()->color = Color::Hex(0x6ecfff);
    button->Get<ui::Image>()->sprite = inset->Get<ui::Image>()->sprite = disc;
    button->Get<ui::Image>()->type = ui::Image::Type::Simple;
    inset->Child(0)->transform.SetLocalRotation(engine::TurnZ(45));
    inset->Child(1)->transform.SetLocalRotation(engine::TurnZ(-45));
    home::AddClickSound(*button);
}

} // namespace

Ref<Object> TopPlayersWindow::Open()
{
    const auto canvas = ui::CreateCanvas("VRX V35.50.88 MOBILE WEB TOP PLAYERS SHARED", ui::Canvas::Scaling::Expand,
                                         {home::Width, home::Height}, OverTheHome);
    canvas->Owner().Add<TopPlayersWindow>();
    return &canvas->Owner();
}

void TopPlayersWindow::Awake()
{
    const Ref<Object> canvas(&Owner());
    ui::Build(canvas, {"TOP WEB MODAL INPUT SHIELD", ui::Box{{0, 0, 0, 0.87f}, true}, ui::Fill{}});
    const auto window =
        ui::Build(canvas, {"TOP WEB SHARED WINDOW", ui::Box{Color::Hex(0x0c2a55), true}, ui::Centre{0, 0, 1232, 585}});
    const auto rim = window->Add<ui::Shadow>();
    rim->outline = true;
    rim->color = Color::Hex(0x409de6);
    rim->offset = {2, -2};

    const auto header = ui::Build(window, {"TOP BLUE HEADER", ui::Box{}, ui::Centre{0, 241, 1232, 103}});
    header->Get<ui::Image>()->sprite = engine::RoundedGradient(4, 128, 0, Color::Hex(0x228be0), Color::Hex(0x0c428c));
    ui::Build(window,
              {{"TOP CYAN EDGE", ui::Box{Color::Hex(0x59c4ff, 0.9f)}, ui::Centre{0, 190.5f, 1232, 2}},
               {"TOP PLAYERS - WEB SHARED", ui::Label{"TOP PLAYERS", 42, ui::Bold}, ui::Centre{0, 243, 900, 66}}});
    AddClose(window, [canvas] { engine::Destroy(canvas); });
    host = ui::Build(window, {"WEB TOP V114 DONOR HOST", ui::Empty{}, ui::Centre{0, -42, 1168, 416}});
    host->Add<VantrelGlobalTopPlayersDonorV114>();
    AddWeeklyRewards(window);
    engine::Input::OpenScreen(this);
}

// They take the place of the list while they are shown.
void TopPlayersWindow::AddWeeklyRewards(Ref<Object> window)
{
    rewards = ui::Build(window, {"MOBILE WEEKLY REWARDS", ui::Empty{}, ui::Centre{0, -40, 942, 300}});
    rewards->transform.SetLocalScale(1.2f);
    rewards->Add<VRXWeeklyTop3RewardButtonsV1>(window, [this] {
        ShowWeeklyRewardsV1(false);
        host->Get<VantrelGlobalTopPlayersDonorV114>()->Select(ranking::Tab::World, "weekly", false);
    });
    toggle = dark::AddKey(window, "MOBILE TOP WEEKLY REWARDS BUTTON V1", "", {-452, 243, 262, 58}, 23,
                          [this] { ShowWeeklyRewardsV1(!rewards->IsActive()); });
    toggle.body->color = Color::Hex(0x4fa8ea);
    toggle.inset->color = Color::Hex(0x1565b8);
    ShowWeeklyRewardsV1(false);
}

void TopPlayersWindow::ShowWeeklyRewardsV1(bool show)
{
    rewards->SetActive(show);
    host->SetActive(!show);
    toggle.caption->SetValue(show ? "TOP PLAYERS" : "WEEKLY REWARDS");
}

void TopPlayersWindow::Update()
{
    if (engine::Input::TakeBack(this)) engine::Destroy(Ref<Object>(&Owner()));
}

void TopPlayersWindow::OnDestroy() { engine::Input::CloseScreen(this); }
