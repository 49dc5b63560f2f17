#include "desk/home/head.h"

#include "desk/credits.h"
#include "desk/home/level_rewards.h"
#include "desk/home/places.h"
#include "desk/home/purse.h"
#include "desk/settings/home_settings.h"
#include "device/account_level.h"
#include "device/level_access.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "home/home_bootstrap.h"
#include "home/home_menu.h"
#include "home/pass_button.h"
#include "kit/button.h"
#include "kit/hover.h"
#include "kit/plate.h"
#include "profile/my_profile.h"
#include "rewards/daily_spin.h"
#include "rewards/free_coins.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using Levels = PoolAccountLevelProgression;

namespace {

constexpr float LookEvery = 0.5f, Rim = 4;
constexpr Color Ink = Color::Hex(0x21180b), BarInk = Color::Hex(0x1d2a44);
const std::string Common = "vantrelglobal/Texture2D/";

Ref<Object> AddRound(Ref<Object> parent, const char* name, const char* picture, const desk::Place& place,
                     std::function<void()> click)
{
    const auto button = ui::Build(parent, {name, ui::Press{picture, "", std::move(click)}, ui::Centre(place)});
    button->Get<ui::Image>()->type = ui::Image::Type::Simple;
    button->Get<ui::Image>()->keepAspect = true;
    kit::AddClickSound(*button);
    return button;
}

} // namespace

void DeskHead::Awake()
{
    const auto group = [this](const char* name) {
        return ui::Build(&Owner(), {name, ui::Empty{},
                                    ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {desk::Width, desk::Height}}});
    };
    player = group("DESK PLAYER");
    gifts = group("DESK GIFTS");
    corner = ui::Build(&Owner(), {"DESK CORNER", ui::Empty{},
                                  ui::Exactly{{1, 0}, {1, 0}, {1, 0}, {0, 0}, {desk::Width, desk::Height}}});
    BuildPlayer();
    BuildGifts();
    BuildCorner();
    Update();
}

void DeskHead::BuildPlayer()
{
    AddAvatarButton(player, desk::Avatar, [this] { OpenOnce([] { return PoolMyProfileOverlay::OpenMyProfile(); }); });
    winnerBar = ui::Build(player, {"DESK WINNER BAR", ui::Box{{}, ui::Touchable}, ui::Centre(desk::WinnerBar)});
    kit::Dress(*winnerBar, {8, {{0, Color::Hex(0x0a1a38)}, {1, Color::Hex(0x13294f)}}, Color::Hex(0x4f86d9), 3});
    progress = ui::Build(winnerBar, {"PROGRESS", ui::Box{}, ui::TopLeft{Rim, Rim, 40, desk::WinnerBar.h - 2 * Rim}});
    kit::Dress(*progress, {6, {{0, Color::Hex(0x8fe05a)}, {0.5f, Color::Hex(0x4cb02c)}, {1, Color::Hex(0x2b8415)}}});
    const auto made =
        ui::Build(winnerBar, {{"WINNER MARK", ui::Fitted(Common + "Winning symbol"), ui::Centre{-118, 0, 32, 32}},
                              {"WINNERS", ui::Label{"", 26, ui::Bold}, ui::Fill{36, 0, 30, 0}}});
    winners = made[1]->Get<ui::Text>();
    const auto edge = made[1]->Add<ui::Shadow>();
    edge->outline = true;
    edge->color = {0, 0, 0, 0.6f};
    level = ui::Build(player, {"DESK ACCOUNT LEVEL",
                               ui::Picture{.path = Common + "Level Start", .keepAspect = true, .isTarget = true},
                               ui::Centre(desk::AccountLevel),
                               {{"NUMBER", ui::Label{"", 34, ui::Bold, Ink}.ShrinksTo(20), ui::Fill{16, 14, 16, 16}}}})
                ->Child(0)
                ->Get<ui::Text>();
    ui::Build(player, {"DESK BALANCES", ui::Empty{}, ui::TopLeft{0, 0, desk::Width, 110}})->Add<DeskPurse>();

    ui::Build(player, {"SILVER RING", ui::Picture{"DeskHome/Silver Ring"}, ui::Centre(desk::Avatar)});
    hint = ui::Build(player, {"DESK WINNER HINT", ui::Box{}, ui::Centre(desk::WinnerHint)});
    kit::Dress(*hint, {12, {{0, engine::White}, {1, Color::Hex(0xedf3fb)}}});
    const auto words =
        ui::Build(hint, {{"HAVE", ui::Label{"", 20, ui::Bold, BarInk}, ui::Centre{0, 16, 372, 30}},
                         {"NEED", ui::Label{"", 18.5f, ui::Bold, BarInk}.ShrinksTo(12), ui::Centre{0, -15, 372, 28}}});
    ui::Build(hint, {"TIP", ui::Picture{Common + "VRXOrig speechBubbleTip"},
                     ui::Centre{-52, desk::WinnerHint.h / 2 + 5, 26, 14}});
    mark = ui::Build(hint, {"WINNER MARK", ui::Fitted(Common + "Winning symbol"), ui::Centre{0, 16, 28, 28}});
    have = words[0]->Get<ui::Text>();
    need = words[1]->Get<ui::Text>();
}

void DeskHead::BuildGifts()
{
    const auto pass = ui::Build(gifts, {"ROYAL PASS TOP BUTTON", ui::Empty{},
                                        ui::Centre{ui::Centre(desk::Pass).x, ui::Centre(desk::Pass).y, 272, 80}});
    pass->transform.SetLocalScale(desk::Pass.w / 272);
    pass->Add<PassButton>();
    const auto wheel = AddRound(gifts, "VRX DAILY SPIN HOME BUTTON", "DailySpinOriginal/dailySpinHomeIcon",
                                desk::DailyWheel, [this] { OpenOnce(VRXDailySpinControllerV1::Open); });
    wheel->Get<ui::Image>()->sprite = VRXDailySpinControllerV1::Icon();
    freeCoins = gifts->Add<VRXFreeCoinsV1>(desk::FreeCoins);
    levelRewards = gifts->Add<VRXLevelRewardsV1>();
}

void DeskHead::BuildCorner()
{
    AddHelpButton(corner, "DESK HELP", ui::Centre(desk::Help));
    settings = AddRound(corner, "DESK SETTINGS", "VRXMobileHomeNavV355078/SettingsCircleGear", desk::Settings,
                        [this] { OpenOnce([this] { return DeskHomeSettings::Open(app); }); });
    AddRound(corner, "DESK FULL SCREEN", "SlotsGoldenWheel/mobile/FullScreenCircle", desk::FullScreen,
             engine::Screen::ToggleFull);
}

void DeskHead::OpenOnce(const std::function<Ref<Object>()>& open)
{
    if (!window) window = open();
}

float DeskHead::DrawerShown() const { return levelRewards->HowFarOpen(); }

void DeskHead::TakeFreeCoins() { freeCoins->Press(); }
void DeskHead::ShowGifts(bool on) { gifts->SetActive(on); }

// A window narrower than the page has the player at its left edge and the gifts at its right one.
void DeskHead::LayOut()
{
    const float aside = std::max((desk::Width - Pose().LocalRect().w) / 2, 0.0f);
    player->transform.SetAnchoredPosition({aside, 0});
    gifts->transform.SetAnchoredPosition({-aside, 0});
    constexpr float StripEnds = desk::Strip.x + desk::Strip.w - desk::Width / 2, Air = 8;
    freeCoins->BeginBubbleAt(StripEnds + aside + Air);
}

void DeskHead::ShowWinners()
{
    const int64_t points = PoolLevelAccessRequirements::GetWinnerBalance();
    const int now = Levels::ResolveAccountLevel();
    const float way = Levels::GetWinnerProgressToNextAccountLevel01(), inside = desk::WinnerBar.w - 2 * Rim;
    winners->SetValue(engine::Grouped(points));
    level->SetValue(std::to_string(now));
    progress->SetActive(way > 0);
    progress->transform.SetSizeDelta({std::max(way * inside, 12.0f), desk::WinnerBar.h - 2 * Rim});
    const int64_t missing = Levels::GetNextLevelWinnerTarget() - points;
    have->SetValue("You have " + engine::Grouped(points) + " Winner points");
    const float half = have->PreferredWidth() / 2, room = mark->transform.SizeDelta().x / 2 + 5;
    ui::Put(have->Owner(), ui::Centre{-room, 16, 2 * half + 4, 30});
    mark->transform.SetAnchoredPosition({half + 2, 16});
    need->SetValue(now >= Levels::MaxAccountLevel ? "Maximum account level reached."
                   : missing > 0 ? "You need " + engine::Grouped(missing) + " more points to reach Level " +
                                       std::to_string(now + 1) + "."
                                 : "You need more coins to reach Level " + std::to_string(now + 1) + ".");
}

void DeskHead::Update()
{
    LayOut();
    hint->SetActive(IsUnderMouse(*winnerBar) || IsUnderMouse(*level->Owner().Parent()));
    freeCoins->isQuiet = DrawerShown() > 0;
    if (engine::Time::Unscaled() < nextLook) return;
    nextLook = engine::Time::Unscaled() + LookEvery;
    ShowWinners();
}
