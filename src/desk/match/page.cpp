#include "desk/match/page.h"

#include "GameRebuild/layout/screen_layout.h"
#include "GameRebuild/match/frame_pass.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/match_page.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "home/top_players/panel.h"

#include <algorithm>

using engine::Input;

namespace {

constexpr int GroundOrder = 100, PageOrder = 1990; // under the cups, the battery and all panels
constexpr float Farthest = 560, WheelStep = 235, FollowSeconds = 0.095f;
constexpr ui::TopLeft TopPlayersAt{285, 1060, 1350, 481};
constexpr Color Line = Color::Hex(0x5d8caa).WithAlpha(0.9f);
constexpr float LineWidth = 1.6f;

} // namespace

void DeskMatchPage::Awake()
{
    BuildGround();
    const auto canvas = ui::CreateCanvas("DESK MATCH", ui::Canvas::Scaling::Expand, {1920, 1080}, PageOrder);
    screen = Ref<Object>(&canvas->Owner());
    page = ui::Build(
        screen, {"DESK MATCH PAGE", ui::Empty{}, ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 0}, {1920, 1080}}});
    players =
        ui::Build(page, {"DESK MATCH TOP PLAYERS", ui::Empty{}, TopPlayersAt})->Add<VantrelGlobalTopPlayersDonorV114>();
    players->Owner().Add<ScreenLayout>(ScreenLayout::MatchTopPlayers);
    PlaceGround();
}

void DeskMatchPage::BuildGround()
{
    const auto canvas = ui::CreateCanvas("DESK MATCH GROUND", ui::Canvas::Scaling::Pixels, {}, GroundOrder);
    canvas->takesTouches = false;
    ground = Ref<Object>(&canvas->Owner());
    const auto picture = engine::Assets::Texture("VRXMobileApkHomeV355046/OriginalAtlas/backgroundBlueGradient");
    for (auto& side : sides) {
        side = ui::Build(ground, {"GROUND", ui::Empty{}, ui::TopLeft{}})->Add<ui::RawImage>();
        side->texture = picture;
    }
    for (auto& line : lines) line = ui::Build(ground, {"FRAME", ui::Box{Line}, ui::TopLeft{}});
}

void DeskMatchPage::PlaceGround()
{
    const Rect game = MatchPage().game;
    const float width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const float top = std::max(game.y, 0.0f), foot = std::min(game.y + game.h, height), right = game.x + game.w;
    const Rect around[] = {{0, 0, width, top},
                           {0, foot, width, height - foot},
                           {0, top, game.x, foot - top},
                           {right, top, width - right, foot - top}};
    for (size_t i = 0; i < sides.size(); ++i) {
        const Rect& r = around[i];
        ui::Put(sides[i]->Owner(), ui::TopLeft{r.x, r.y, r.w, r.h});
        sides[i]->uv = {r.x / width, 1 - (r.y + r.h) / height, r.w / width, r.h / height};
    }
    const float thick = std::max(LineWidth * MatchPage::DeskUnit(), 1.0f);
    ui::Put(*lines[0], ui::TopLeft{game.x, game.y, game.w, thick});
    ui::Put(*lines[1], ui::TopLeft{game.x, game.y + game.h - thick, game.w, thick});
    ui::Put(*lines[2], ui::TopLeft{game.x, game.y, thick, game.h});
    ui::Put(*lines[3], ui::TopLeft{right - thick, game.y, thick, game.h});
}

// By the wheel; Home and End have no keys of their own here, the arrows do it.
void DeskMatchPage::Scroll()
{
    const bool isFree = match.Enabled() && !match.framePass.IsExclusiveGameplayUiOpen() && !match.powerPullArmed;
    if (isFree) {
        wanted -= Input::Wheel().y * WheelStep;
        if (!Input::SomebodyTypes() && Input::WentDown(engine::Key::Down)) wanted += WheelStep;
        if (!Input::SomebodyTypes() && Input::WentDown(engine::Key::Up)) wanted -= WheelStep;
    }
    wanted = std::clamp(wanted, 0.0f, Farthest);
    // Critically damped: quick at first, and never beyond.
    const float step = std::min(engine::Time::UnscaledDelta(), 0.05f), pull = 2 / FollowSeconds;
    const float decay = std::exp(-pull * step), away = MatchPage::scrolled - wanted,
                push = (speed + pull * away) * step;
    speed = (speed - pull * push) * decay;
    MatchPage::scrolled = wanted + (away + push) * decay;
    if (std::abs(MatchPage::scrolled - wanted) < 0.2f) {
        MatchPage::scrolled = wanted;
        speed = 0;
    }
}

void DeskMatchPage::ShowTopPlayers() { wanted = Farthest; }

void DeskMatchPage::Update()
{
    Scroll();
    page->transform.SetAnchoredPosition({0, MatchPage::scrolled});
    PlaceGround();
    ui::TopLeft place = TopPlayersAt;
    place.x += topPlayers.x;
    place.y -= topPlayers.y;
    ui::Put(players->Owner(), place);
    players->Pose().SetLocalScale(topPlayers.size);
    players->ShowCardsAPage(showsSixPlayers ? 6 : 5);
}

void DeskMatchPage::OnDestroy()
{
    MatchPage::scrolled = 0;
    for (const auto& object : {ground, screen})
        if (object) engine::Destroy(object);
}
