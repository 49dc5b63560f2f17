#include "GameRebuild/presentation/ball_trays.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/ball_visual.h"
#include "GameRebuild/presentation/match_page.h"
#include "engine/core/time.h"

#include <algorithm>

namespace {

constexpr size_t MostBalls = 8;
constexpr PerSide<float> TubeMiddleX{128, -91}, TubeInset{42, 37};                   // on the match's page
constexpr float Bottom = 0.494f, DropTop = 2.54f, Step = 0.257f, BallSize = 0.2514f; // world units
constexpr float TubeHeight = 2.45f, TubeWidth = 0.47f, TubeMiddle = 1.483f, Gravity = 14;
constexpr int TubeOrder = 52, BallOrder = 53, GlassOrder = 54;
constexpr float SecondsApart = 0.45f; // of several that enter one tube
constexpr MatchTurn Sides[] = {MatchTurn::Player, MatchTurn::Opponent};

} // namespace

void BallTrays::CreateTrays()
{
    if (match.IsSnookerMode()) return; // its balls count as points
    for (const MatchTurn side : Sides) {
        const auto tray = match.CreateSpriteVisual(
            match.runtimeLevelRootV13,
            side == MatchTurn::Player ? "Player Pocketed Balls Tray" : "Opponent Pocketed Balls Tray",
            match.LevelSprite(match.currentGameLevel, "Cabinet"), {0, TubeMiddle, 0},
            Vec2(TubeHeight, TubeWidth) * match.PreviewZoomRatio(), TubeOrder);
        tray->flipX = side == MatchTurn::Opponent; // a mirrored pair, both entrances up
        tray->Pose().SetLocalRotation(engine::TurnZ(side == MatchTurn::Player ? -90.0f : 90.0f));
        tubes[side] = &tray->Owner();
    }
}

// On an open table the shot's first group ball speaks for both groups.
MatchTurn BallTrays::OwnerOf(int number) const
{
    const Level12ColorGroup group = EightBall::GetLevel12BallGroup(number);
    if (!match.UsesEightBallGroupRules() || group == Level12ColorGroup::Open) return match.currentTurn;
    Level12ColorGroup ofShooter = match.level12Group[match.currentTurn];
    if (ofShooter == Level12ColorGroup::Open) ofShooter = match.FirstPottedGroup();
    return group == ofShooter || ofShooter == Level12ColorGroup::Open ? match.currentTurn
                                                                      : OtherSide(match.currentTurn);
}

std::optional<MatchTurn> BallTrays::TrayOf(int number) const
{
    for (const MatchTurn side : Sides)
        if (const auto& numbers = pocketedBallNumbers[side];
            std::find(numbers.begin(), numbers.end(), number) != numbers.end())
            return side;
    return {};
}

void BallTrays::AddPocketedBallToTray(int number)
{
    // These come back or end the match.
    if (number == 0 || match.IsSnookerMode() || (match.IsNineBallMode() && number == 9)) return;
    if (match.UsesManualBlackPocketCallV170() && match.level12Group.player == Level12ColorGroup::Open) {
        heldBack.push_back(number);
        return;
    }
    const MatchTurn owner = OwnerOf(number);
    auto& numbers = pocketedBallNumbers[owner];
    if (numbers.size() >= MostBalls || std::find(numbers.begin(), numbers.end(), number) != numbers.end()) return;
    std::erase(pocketedBallNumbers[OtherSide(owner)], number); // put there by another device's count
    numbers.push_back(number);
}

void BallTrays::ShowDroppedBalls()
{
    for (const MatchTurn side : Sides) Refresh(side);
}

void BallTrays::SortPocketedBallsByGroup()
{
    PerSide<std::vector<int>> sorted;
    for (const MatchTurn side : Sides)
        for (const int number : pocketedBallNumbers[side]) {
            const bool hasGroup = EightBall::GetLevel12BallGroup(number) != Level12ColorGroup::Open;
            sorted[hasGroup ? OwnerOf(number) : side].push_back(number);
        }
    pocketedBallNumbers = std::move(sorted);
    for (const int number : std::exchange(heldBack, {})) AddPocketedBallToTray(number);
    ShowDroppedBalls();
}

void BallTrays::SetPocketedBalls(const PerSide<std::vector<int>>& numbers)
{
    pocketedBallNumbers = numbers;
    ShowDroppedBalls();
}

// Balls that stay keep their place; new ones enter one after another at the tube's mouth.
void BallTrays::Refresh(MatchTurn side)
{
    const auto& numbers = pocketedBallNumbers[side];
    auto& shown = balls[side];
    std::erase_if(shown, [&](const TrayBall& ball) {
        if (std::find(numbers.begin(), numbers.end(), ball.number) != numbers.end()) return false;
        engine::Destroy(Ref<Object>(&ball.sphere->Owner()));
        return true;
    });
    for (const int number : numbers) {
        const bool stands =
            std::any_of(shown.begin(), shown.end(), [=](const TrayBall& ball) { return ball.number == number; });
        if (stands || match.pocketAnimationBalls.contains(number)) continue;
        const auto sphere = Object::Create("Tray Ball " + std::to_string(number), match.runtimeLevelRootV13)
                                ->Add<engine::MeshRenderer>();
        sphere->mesh = engine::Mesh::Square();
        sphere->material = engine::Material::Create("vantrelglobal/Shaders/VantrelGlobalBall");
        sphere->material->SetTexture("_MainTex", BallVisual::WrapFor(number, match.currentGameLevel));
        sphere->material->SetColor("_ClothColor", {0.05f, 0.05f, 0.06f});
        sphere->SetSortingOrder(BallOrder);
        sphere->Pose().SetLocalScale(BallSize * match.PreviewZoomRatio());
        sphere->Pose().SetLocalRotation(engine::Euler(0, 90, 0));
        sphere->SetEnabled(false);
        const float wait = shown.empty() ? 0 : std::max(shown.back().wait + SecondsApart, 0.0f);
        shown.push_back({number, DropTop, 0, wait, sphere});
    }
}

void BallTrays::UpdateTrays()
{
    if (!tubes.player) return;
    const float dt = std::min(engine::Time::UnscaledDelta(), 0.05f);
    for (const MatchTurn side : Sides) {
        const float x = MatchPage().WorldX(TubeMiddleX[side], TubeInset[side]);
        tubes[side]->transform.SetPosition(Vec3(match.ProjectAuthoredHudPoint({x, TubeMiddle}), 0));
        float floor = Bottom;
        for (TrayBall& ball : balls[side]) {
            ball.wait -= dt;
            if (ball.wait > 0) continue;
            if (!ball.sphere->Enabled()) {
                ball.sphere->SetEnabled(true);
                if (floor == Bottom) match.PlayVantrelGlobalCabinetOpenV1045(); // the first one
                match.PlayVantrelGlobalSfxFromTimeV1041("stackRoll", 1.5f, 0.4f, 0);
            }
            ball.speed += Gravity * dt;
            ball.height -= ball.speed * dt;
            if (ball.height < floor) {
                ball.height = floor;
                if (ball.speed > 1) match.PlayVantrelGlobalSfxV1041("ballHit", 0.15f, 0.05f);
                ball.speed = ball.speed > 1 ? -0.25f * ball.speed : 0;
            }
            floor = ball.height + Step;
            ball.sphere->Pose().SetPosition(Vec3(match.ProjectAuthoredHudPoint({x, ball.height}), 0));
        }
    }
}
