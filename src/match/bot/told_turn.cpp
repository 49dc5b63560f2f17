#include "engine/core/time.h"
#include "match/bot/bot_mind.h"
#include "match/bot/bot_turn.h"
#include "match/core/black_pocket.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/match_dice.h"
#include "match/core/prototype_ball.h"
#include "match/online/online_session.h"
#include "wire/packet.h"

using engine::Time;

// The server's own computer: where the white goes and how it is struck is told. Here one sees it think and aim.

void BotTurn::TakeToldStroke()
{
    const PoolOnlinePacket* told = match.online.StrokeOfComputer();
    if (!told) return;
    match.blackPocket.SetLevel12BlackTargetPocketV170(match.currentTurn, told->blackPocket); // shown from now on
    if (!computerHasCueBallInHand) return AimAsTold(match.dice.Between(600.0f, 1200.0f));
    carrySeconds = mind->planner.BallInHandStartDelayMs() / 1000;
    carriedFrom = match.cueBallBody->Position();
    carriedTo = {told->cueX, told->cueY};
    phaseBeganAt = Time::Unscaled();
    phase = Phase::Placing;
}

void BotTurn::AimAsTold(float preDelayMs)
{
    const PoolOnlinePacket& told = *match.online.StrokeOfComputer();
    DescribeTable(mind->planner); // the better it plays, the sooner it strikes
    mind->aimError = 0;
    bot::ShotPlan& plan = mind->plan = {};
    plan.AngleRad = AngleOf({told.aimX, told.aimY});
    plan.Power = 100 * told.power;
    plan.UseSpin = true;
    plan.English = told.spinX;
    plan.Screw = -told.spinY;
    mind->planner.TakeTime(plan, AngleOf(match.aimDirection), preDelayMs);
    phaseBeganAt = Time::Unscaled();
    phase = Phase::Aiming;
}
