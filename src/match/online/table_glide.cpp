#include "match/online/table_glide.h"

#include "engine/core/time.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/online/table_snapshot.h"
#include "match/presentation/ball_objects.h"
#include "match/presentation/ball_sizes.h"
#include "match/presentation/ball_visual.h"
#include "match/presentation/pocket_drop.h"

#include <algorithm>
#include <cmath>

using engine::Time;

namespace {

constexpr float Unseen = 0.0001f, ShortestSeconds = 0.15f, LongestSeconds = 0.45f;

} // namespace

void TableGlide::Begin(const std::string& table)
{
    goal = table;
    ways.clear();
    const auto state = ReadOnlineTableState(table);
    if (!state) return;
    float farthest = 0;
    for (const PoolOnlineBallState& sent : state->balls) {
        const Ref<PrototypeBall> ball = match.balls.FindBall(sent.number);
        if (!ball) continue;
        const bool isHere = ball->IsOnTable();
        if (!isHere && !sent.simulated) continue;
        const Vec2 to = sent.simulated ? Vec2(sent.x, sent.y) : ball->Position();
        const Vec2 from = isHere ? ball->Position() : to;
        if (isHere == sent.simulated && glm::length(to - from) <= Unseen) continue;
        ways.push_back({ball, from, to, isHere ? 1.0f : 0.0f, sent.simulated ? 1.0f : 0.0f});
        farthest = std::max(farthest, glm::length(to - from));
        if (!isHere) match.pocketDrop.StopPocketDrop(*ball);
    }
    startedAt = Time::Unscaled();
    seconds = std::clamp(farthest / (12 * match.ballSizes.GameplayBallRadius()), ShortestSeconds, LongestSeconds);
}

bool TableGlide::GlideTo(const std::string& table)
{
    if (table != goal) Begin(table);
    const float done = ways.empty() ? 1 : engine::SmoothStep(0, 1, (Time::Unscaled() - startedAt) / seconds);
    for (const Way& way : ways) {
        way.ball->PutOnTable(engine::Lerp(way.from, way.to, done));
        if (const auto visual = way.ball->Owner().Get<BallVisual>())
            visual->alpha = done < 1 ? engine::Lerp(way.fromAlpha, way.toAlpha, done) : 1;
    }
    if (done < 1) return false;
    goal.clear();
    return true;
}
