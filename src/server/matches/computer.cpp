#include "server/matches/computer.h"

#include "table/physics/table_geometry.h"
#include "table/physics/table_world.h"
#include "table/planner/planner.h"
#include "table/planner/shot_probe.h"
#include "table/rules/levels.h"

#include <cmath>
#include <utility>

namespace server {

using physics::Vec2;
using rules::Game;

void PlanStroke(Turn& turn, const BotStrength& strength, uint32_t luck)
{
    const rules::TableView view = ViewOf(turn.table, turn.level);
    const physics::VRXTableGeometry& geometry = physics::GeometryForLevel(turn.level);
    const physics::StandingTable stand = StandOf(turn.table);
    bot::VantrelBotPlannerV23 planner;
    planner.Seed(luck);
    planner.SetTable(geometry, geometry.BallRadiusPx);
    for (const PoolOnlineBallState& ball : turn.table.balls)
        if (ball.simulated)
            planner.Balls.push_back({int(planner.Balls.size()), ball.number, rules::ValueOf(ball.number),
                                     ball.number == 0 ? 0 : planner.ClassOf(ball.number, view),
                                     stand.ToPixel({ball.x, ball.y})});
    planner.FollowRules(view, turn.level, strength.accountLevel);
    planner.BotPowerStat = strength.cuePower;
    planner.BotSpinStat = strength.cueSpin;

    if (std::exchange(turn.table.cueBallInHandV1165, false) && view.game != Game::Snooker) {
        const bot::Ghost ghost = planner.GetBallInHandGhostBall();
        const Vec2 place = ghost.HasBallInHand ? ghost.BallInHand : planner.RandomFreeCuePoint();
        PlaceBall(turn.table, turn.level, 0, {stand.ToWorld(place)}, physics::ForColour);
        const PoolOnlineBallState& white = turn.table.balls.front();
        planner.Balls.front().P = stand.ToPixel({white.x, white.y});
    }
    const float chance = 2 * float(luck % 1000) / 999 - 1, aimError = chance * bot::MostAimError(strength.skillPercent);
    const physics::VRXTableWorld world(geometry, physics::PlainTable::ToWorld);
    bot::VantrelBotShotProbeV63 probe;
    probe.RequireBlackPocket = view.blackPocket != rules::BlackPocket::Any;
    probe.PoolBreak = view.isBreak;
    probe.AimError = aimError;
    if (view.game != Game::Snooker) probe.TryFor(planner, world); // there trying makes nobody better
    planner.WatchesClock = false;
    const bot::ShotPlan plan = planner.PlanNormalShot(0);
    turn.namedPocket = view.namedPocket;
    if (view.namedPocket >= 0 && plan.Ghost->IdPocket >= 0)
        turn.namedPocket = planner.Holes[size_t(plan.Ghost->IdPocket)].SourceIndex;

    const float angle = plan.AngleRad + aimError;
    physics::Stroke& stroke = turn.stroke.emplace(StrokeOn(turn.table, turn.level));
    stroke.aim = {std::cos(angle), -std::sin(angle)}; // y points up there
    stroke.spin = {plan.English, -plan.Screw};
    stroke.power = plan.Power / 100;
    stroke.cuePower = float(strength.cuePower) / 8;
    stroke.opensFrame = planner.OpeningBreakV47;
}

} // namespace server
