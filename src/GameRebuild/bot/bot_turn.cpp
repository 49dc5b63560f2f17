#include "GameRebuild/bot/bot_turn.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "engine/core/time.h"

void BotTurn::ResetBotTurn() { thinksUntil = -1; }

void BotTurn::UpdateOpponentTurn()
{
    const float now = engine::Time::Unscaled();
    if (thinksUntil < 0) {
        thinksUntil = now + 1.2f;
        const PrototypeBall* nearest = nullptr;
        for (const Ref<PrototypeBall>& ball : match.ballBodies) {
            if (!ball->IsOnTable() || !match.IsCurrentRuleLegalFirstContactForSide(*ball, MatchTurn::Opponent))
                continue;
            const auto distance = [&](const PrototypeBall& b) {
                return glm::length(b.Position() - match.cueBallBody->Position());
            };
            if (!nearest || distance(*ball) < distance(*nearest)) nearest = ball.Get();
        }
        if (nearest) match.aimDirection = glm::normalize(nearest->Position() - match.cueBallBody->Position());
    }
    if (now < thinksUntil) return;
    match.shotPower = 0.6f;
    match.ShootCueBall();
    match.shotPower = 0;
}
