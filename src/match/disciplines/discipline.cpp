#include "match/disciplines/discipline.h"

#include "match/core/ball_in_hand.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/turn_clock.h"
#include "table/rules/levels.h"

// A new kind of game is a file beside this one, and its name in these two lists.
std::unique_ptr<Discipline> PlayEightBall(GameRebuildBootstrap&match), PlayNineBall(GameRebuildBootstrap&match),
    PlaySnooker(GameRebuildBootstrap&match), PlayCarom(GameRebuildBootstrap&match);
constexpr std::unique_ptr<Discipline> (*Kinds[])(GameRebuildBootstrap&) = {PlayEightBall, PlayNineBall, PlaySnooker,
                                                                           PlayCarom};

Disciplines::Disciplines(GameRebuildBootstrap& match) : match(match)
{
    for (const auto play : Kinds) all.push_back(play(match));
}

Discipline* Disciplines::operator->() const { return all[size_t(match.Rules().game)].get(); }

float Discipline::TurnSeconds() const { return float(match.Rules().turnSeconds); }
void Discipline::RunOutOfTime()
{
    match.ballInHand.EndCueBallInHand(); // it was the offender's
    match.clock.BeginTurn(OtherSide(match.currentTurn));
}
