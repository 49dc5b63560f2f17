#include "match/input/aim_swing.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "match/core/ball_in_hand.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/referee.h"
#include "match/presentation/ball_sizes.h"
#include "table/physics/formulas.h"

#include <algorithm>

namespace {

constexpr float Seconds = 0.2f, LeastTurn = 0.5f;
constexpr float CushionSpeed = 20;                        // pixels a tick
constexpr float FarthestAside = 0.97f, AsideStep = 0.08f; // from a ball's middle; 1 only grazes it

float DegreesOf(Vec2 v) { return std::atan2(v.y, v.x) * engine::RadToDeg; }
Vec2 DirectionOf(float degrees) { return {std::cos(degrees * engine::DegToRad), std::sin(degrees * engine::DegToRad)}; }

} // namespace

bool AimSwing::IsLegal(const OriginalCueBallView::Contact& contact) const
{
    return contact.ball && match.referee.IsCurrentRuleLegalFirstContactForSide(*contact.ball, match.currentTurn);
}

bool AimSwing::MeetsLegalBall(Vec2 direction) const
{
    return IsLegal(OriginalCueBallView::FindFirstContact(match, direction));
}

// The shortest way by one cushion.
std::optional<float> AimSwing::DegreesByCushion() const
{
    using Contact = OriginalCueBallView::Contact;
    std::optional<float> best;
    float shortest = 0;
    for (float degrees = -180; degrees < 180; degrees += 2) {
        const Contact cushion = OriginalCueBallView::FindFirstContact(match, DirectionOf(degrees));
        if (cushion.kind != Contact::Kind::Cushion) continue;
        const Vec2 velocity = DirectionOf(degrees) * CushionSpeed;
        const Vec2 after = ToEngine(physics::VantrelGlobalPhysics::ResolveCushionCollision(
            ToPhysics(velocity), ToPhysics(-cushion.normal), true, 0, 0));
        if (glm::length(after) < 1e-3f) continue;
        const Contact next = OriginalCueBallView::FindFirstContact(match, glm::normalize(after), cushion.ghost);
        const float way = cushion.travel + next.travel;
        if (!IsLegal(next) || (best && way >= shortest)) continue;
        best = degrees;
        shortest = way;
    }
    return best;
}

// To the nearest ball whose middle can be met, else to whatever shows of one. Where all are hidden, by a cushion.
std::optional<float> AimSwing::DegreesToLegalBall() const
{
    std::vector<Vec2> ways;
    for (const Ref<PrototypeBall>& ball : match.ballBodies)
        if (!ball->IsCueBall() && ball->IsOnTable() &&
            match.referee.IsCurrentRuleLegalFirstContactForSide(*ball, match.currentTurn))
            ways.push_back(ball->Position() - match.cueBallBody->Position());
    if (ways.empty()) return {};
    std::ranges::sort(ways, {}, [](Vec2 way) { return glm::length(way); });
    const float touch = 2 * match.ballSizes.GameplayBallRadius();
    for (float aside = 0; aside < FarthestAside; aside += AsideStep)
        for (const Vec2 way : ways)
            for (const float side : {1, -1}) {
                const float widest = std::asin(std::min(touch / glm::length(way), 1.0f)) * engine::RadToDeg;
                const float degrees = DegreesOf(way) + side * aside * widest;
                if (MeetsLegalBall(DirectionOf(degrees))) return degrees;
            }
    const auto byCushion = DegreesByCushion();
    return byCushion ? byCushion : DegreesOf(ways.front());
}

void AimSwing::Update()
{
    const float now = engine::Time::Unscaled();
    const bool isNewStroke = match.lastShotAt != swungAfterShot || match.currentTurn != swungIn;
    const Vec2 cueBall = match.cueBallBody->Position();
    const bool wasMoved = std::exchange(cueBallWas, cueBall) != cueBall && match.ballInHand.IsCueBallInHand();
    // Perhaps at a cushion on purpose, and only moves the ball once more.
    const bool hasPlayerAimed = match.aimDirection != offered;
    if (isNewStroke || (wasMoved && !hasPlayerAimed)) {
        const bool mayStay = match.lastShotAt < 0 || !isNewStroke; // the first rack lies where the cue points
        offered = match.aimDirection;
        swungAfterShot = match.lastShotAt;
        swungIn = match.currentTurn;
        const auto wanted = mayStay && MeetsLegalBall(match.aimDirection) ? std::nullopt : DegreesToLegalBall();
        if (!wanted) return;
        from = DegreesOf(match.aimDirection);
        turn = engine::DeltaAngle(from, *wanted);
        beganAt = std::abs(turn) < LeastTurn ? now - Seconds : now;
    }
    if (!engine::Input::Touches().empty()) beganAt = std::min(beganAt, now - Seconds);
    if (now - beganAt > Seconds * 2) return;
    const float t = engine::SmoothStep(0, 1, (now - beganAt) / Seconds);
    match.aimDirection = offered = DirectionOf(from + turn * t);
    if (t >= 1) beganAt = -100;
}
