#include "match/presentation/legal_ball_hint.h"

#include "engine/core/time.h"
#include "engine/graphics/painting.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/core/referee.h"
#include "match/disciplines/discipline.h"
#include "match/online/online_session.h"
#include "match/presentation/ball_sizes.h"
#include "match/results/match_result.h"

#include <algorithm>

namespace {

constexpr float DonorStartAlpha = 0.6f, DonorEndAlpha = 0.001f;
constexpr float DonorDiameterMultiplier = 2.7f; // of the ball's, at the start
constexpr float DonorTweenSeconds = 1, DonorCycleSeconds = 1.03f;
constexpr float DonorStrokeRatio = 0.0625f; // of the ring's diameter
constexpr Color DonorGreen = Color::Hex(0x50a306);
constexpr int RingOrder = 230; // over the balls

Ref<Sprite> RingPicture()
{
    static const Ref<Sprite> picture = [] {
        constexpr int Size = 256;
        constexpr float Stroke = Size * DonorStrokeRatio, Radius = (Size - Stroke) / 2 - 1;
        const auto texture = engine::Paint(Size, Size, [](Vec2 pixel) {
            const float fromLine = std::abs(glm::length(pixel) - Radius);
            return engine::White.WithAlpha(engine::Clamp01(Stroke / 2 - fromLine + 0.5f));
        });
        return Sprite::Create(texture, {}, "Legal Ball Ring");
    }();
    return picture;
}

} // namespace

bool VantrelPlusLegalBallHintV11610::V11610ShouldShowDonorLegalBallHint(const PrototypeBall& ball) const
{
    return match.discipline->HintsBallsOn() && !ball.IsCueBall() && ball.IsOnTable() && !match.shotInProgress &&
           !match.result.IsMatchFinished() && !match.online.AwaitsServer() &&
           match.referee.IsCurrentRuleLegalFirstContactForSide(ball, match.currentTurn);
}

// As wide as given, but never over a neighbour: round a rack that stands they would cover it.
float VantrelPlusLegalBallHintV11610::WidestRing(const PrototypeBall& ball) const
{
    const float diameter = 2 * match.ballSizes.GameplayBallRadius();
    float nearest = diameter * DonorDiameterMultiplier;
    for (const auto& other : match.ballBodies)
        if (other.Get() != &ball && other->IsOnTable())
            nearest = std::min(nearest, glm::distance(other->Position(), ball.Position()));
    return std::clamp(2 * nearest - diameter, 1.1f * diameter, DonorDiameterMultiplier * diameter);
}

VantrelPlusLegalBallHintV11610::Ring& VantrelPlusLegalBallHintV11610::RingOf(const PrototypeBall& ball)
{
    Ring& ring = rings[ball.BallNumber];
    if (!ring.line) {
        ring.line =
            Object::Create("DONOR hintRing - Ball " + std::to_string(ball.BallNumber), match.runtimeLevelRootV13)
                ->Add<SpriteRenderer>();
        ring.line->sprite = RingPicture();
        ring.line->SetSortingOrder(RingOrder);
        ring.line->SetEnabled(false);
    }
    return ring;
}

void VantrelPlusLegalBallHintV11610::LateUpdate()
{
    const float now = engine::Time::Unscaled();
    for (const auto& ball : match.ballBodies) {
        Ring& ring = RingOf(*ball);
        const bool shown = V11610ShouldShowDonorLegalBallHint(*ball);
        if (shown && !ring.line->Enabled()) ring = {ring.line, now, WidestRing(*ball)};
        ring.line->SetEnabled(shown);
        if (!shown) continue;
        const float t = engine::Clamp01(engine::Repeat(now - ring.startedAt, DonorCycleSeconds) / DonorTweenSeconds);
        const float diameter = engine::Lerp(ring.widest, 0.001f, t);
        ring.line->Pose().SetPosition({ball->Position().x, ball->Position().y, -0.02f});
        ring.line->Pose().SetLocalScale(diameter / ring.line->sprite->Size().x);
        ring.line->color = DonorGreen.WithAlpha(engine::Lerp(DonorStartAlpha, DonorEndAlpha, t));
    }
}
