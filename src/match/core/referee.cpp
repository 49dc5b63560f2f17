#include "match/core/referee.h"

#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"
#include "match/disciplines/discipline.h"
#include "match/results/match_stats.h"
#include "table/rules/judge.h"

#include <algorithm>

MatchTurn TurnOf(rules::Side side, MatchTurn shooter)
{
    return side == rules::Side::Shooter ? shooter : OtherSide(shooter);
}

Referee::Referee(GameRebuildBootstrap& match)
    : match(match), shot(std::make_unique<rules::ShotRecord>()), table(std::make_unique<rules::TableView>())
{
}
Referee::~Referee() = default;

rules::Ruling Referee::Judge() const { return rules::Judge(*shot, *table); }

bool Referee::IsCurrentRuleLegalFirstContactForSide(const PrototypeBall& ball, MatchTurn side) const
{
    return !ball.IsCueBall() && match.discipline->IsOn(ball, side);
}

void Referee::BeginStroke()
{
    *shot = {};
    match.discipline->BeginStroke();
    *table = Describe();
}

rules::TableView Referee::Describe() const
{
    rules::TableView now{
        .game = match.Rules().game, .isBreak = match.discipline->IsBreak(), .blackPocket = match.Rules().blackPocket};
    match.discipline->Describe(now);
    return now;
}

void Referee::NoteBallContact(const PrototypeBall& first, const PrototypeBall& second)
{
    shot->NoteBallContact(first.BallNumber, second.BallNumber);
}
void Referee::NoteCushion(const PrototypeBall& ball) { shot->NoteCushion(ball.BallNumber); }
void Referee::NotePot(const PrototypeBall& ball, int pocket) { shot->NotePot(ball.BallNumber, pocket); }

bool Referee::IsBlackDown() const
{
    const auto& potted = shot->potted;
    return match.UsesEightBallGroupRules() &&
           std::ranges::find(potted, 8, &rules::ShotRecord::Potted::ball) != potted.end();
}

void Referee::CountUnfinishedShot()
{
    if (shot->potted.empty()) return;
    const rules::Ruling ruling = Judge();
    SideStats& shooter = match.statistics.stats[match.currentTurn];
    shooter.fouls += ruling.foul;
    shooter.CountShot(!ruling.foul && ruling.next == rules::Side::Shooter);
}

void Referee::ResolveCompletedShot() { match.discipline->CarryOut(Judge()); }
