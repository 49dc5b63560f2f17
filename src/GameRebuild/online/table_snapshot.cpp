#include "GameRebuild/online/table_snapshot.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/presentation/ball_visual.h"
#include "engine/data/log.h"

#include <algorithm>
#include <cmath>

namespace {

using State = PoolOnlineTableState;

// Each figure of a side, and where it stands for either seat.
constexpr struct {
    int SideStats::*own;
    int State::*seats[2];
} Figures[] = {{&SideStats::shots, {&State::playerShots, &State::opponentShots}},
               {&SideStats::pottedBalls, {&State::playerPottedBalls, &State::opponentPottedBalls}},
               {&SideStats::fouls, {&State::playerFouls, &State::opponentFouls}},
               {&SideStats::successfulShots, {&State::playerSuccessfulShots, &State::opponentSuccessfulShots}},
               {&SideStats::currentRun, {&State::playerCurrentRun, &State::opponentCurrentRun}},
               {&SideStats::longestRun, {&State::playerLongestRun, &State::opponentLongestRun}}};
constexpr int State::*Scores[] = {&State::playerScore, &State::opponentScore};
constexpr float State::*Elapsed[] = {&State::playerElapsedSeconds, &State::opponentElapsedSeconds};
constexpr int State::*Groups[] = {&State::seat0EightBallGroupV121, &State::seat1EightBallGroupV121};
constexpr std::vector<int> State::*Trays[] = {&State::seat0PocketedBallNumbersV1164,
                                              &State::seat1PocketedBallNumbersV1164};

MatchTurn SideOf(int seat, int localSeat) { return seat == localSeat ? MatchTurn::Player : MatchTurn::Opponent; }

PoolOnlineBallState StateOf(const PrototypeBall& ball)
{
    PoolOnlineBallState state;
    state.number = ball.BallNumber;
    state.x = ball.Motor.Position.x;
    state.y = ball.Motor.Position.y;
    state.vx = ball.Motor.Velocity.x;
    state.vy = ball.Motor.Velocity.y;
    state.simulated = state.active = ball.IsOnTable();
    return state;
}

void ApplyBalls(GameRebuildBootstrap& match, const State& state)
{
    for (const PoolOnlineBallState& sent : state.balls) {
        const Ref<PrototypeBall> ball = match.FindBall(sent.number);
        if (!ball || !std::isfinite(sent.x) || !std::isfinite(sent.y)) continue;
        if (sent.simulated) {
            if (!ball->IsOnTable()) match.StopPocketDrop(*ball);
            ball->PutOnTable({sent.x, sent.y});
        } else if (ball->IsOnTable()) {
            ball->TakeOffTable();
            if (const auto visual = ball->Owner().Get<BallVisual>()) visual->pocketLook.hidden = true;
        }
    }
}

bool IsPairOfGroups(int a, int b) { return (a == 0 && b == 0) || (a == 1 && b == 2) || (a == 2 && b == 1); }

void ApplyRules(GameRebuildBootstrap& match, const State& state, int localSeat)
{
    if (match.UsesEightBallGroupRules() && state.hasEightBallRulesStateV121) {
        if (!IsPairOfGroups(state.seat0EightBallGroupV121, state.seat1EightBallGroupV121)) {
            engine::LogWarning("[VRX_V121] REJECT_INVALID_GROUP_STATE");
        } else {
            for (const int seat : {0, 1})
                match.level12Group[SideOf(seat, localSeat)] = Level12ColorGroup(state.*Groups[seat]);
            match.level12BreakPending = state.eightBallBreakPendingV121;
            match.RememberLastPocketOfGroup(Level12ColorGroup::Red,
                                            std::clamp(state.eightBallRedLastPocketV121, -1, 5));
            match.RememberLastPocketOfGroup(Level12ColorGroup::Yellow,
                                            std::clamp(state.eightBallYellowLastPocketV121, -1, 5));
        }
    }
    if (match.IsNineBallMode() && state.playerShots + state.opponentShots > 0) match.nineBallBreakPending = false;
    if (match.IsSnookerMode() && state.hasSnookerRulesStateV166 && state.snookerTargetV166 >= 0 &&
        state.snookerTargetV166 <= int(SnookerTarget::Finished)) {
        match.snookerTarget = SnookerTarget(state.snookerTargetV166);
        match.snookerOpeningBreakPendingV114 = state.snookerOpeningBreakPendingV166;
        match.snookerCurrentBreak = std::max(state.snookerCurrentBreakV166, 0);
        match.snookerRedsRemaining = std::clamp(state.snookerRedsRemainingV166, 0, 15);
        match.snookerFrameFinished = state.snookerFrameFinishedV166;
    }
}

} // namespace

std::string OnlineBuildTableStateV1(const GameRebuildBootstrap& match, int localSeat, int turnSeat)
{
    State state;
    state.turnSeat = turnSeat;
    for (const int seat : {0, 1}) {
        const MatchTurn side = SideOf(seat, localSeat);
        for (const auto& figure : Figures) state.*figure.seats[seat] = match.stats[side].*figure.own;
        state.*Scores[seat] = match.matchScore[side];
        state.*Elapsed[seat] = match.GetLiveMatchStatisticsElapsed(side);
        state.*Groups[seat] = int(match.level12Group[side]);
        state.*Trays[seat] = match.pocketedBallNumbers[side];
    }
    state.cueBallInHandV1165 = match.IsCueBallInHand() || match.computerHasCueBallInHand;
    state.cueBallInHandOwnerSeatV1165 = state.cueBallInHandV1165 ? turnSeat : -1;
    state.hasEightBallRulesStateV121 = match.UsesEightBallGroupRules();
    state.eightBallBreakPendingV121 = match.level12BreakPending;
    state.eightBallRedLastPocketV121 = match.LastPocketOfGroup(Level12ColorGroup::Red);
    state.eightBallYellowLastPocketV121 = match.LastPocketOfGroup(Level12ColorGroup::Yellow);
    state.hasSnookerRulesStateV166 = match.IsSnookerMode();
    state.snookerTargetV166 = int(match.snookerTarget);
    state.snookerRedsRemainingV166 = match.snookerRedsRemaining;
    state.snookerCurrentBreakV166 = match.snookerCurrentBreak;
    state.snookerOpeningBreakPendingV166 = match.snookerOpeningBreakPendingV114;
    state.snookerFrameFinishedV166 = match.snookerFrameFinished;
    for (const Ref<PrototypeBall>& ball : match.ballBodies) state.balls.push_back(StateOf(*ball));
    return engine::ToJson(state);
}

void OnlineApplyTableStateV1(GameRebuildBootstrap& match, int localSeat, const std::string& json)
{
    const auto state = engine::FromJson<State>(json);
    if (!state || state->balls.empty()) return;
    ApplyRules(match, *state, localSeat);
    ApplyBalls(match, *state);
    PerSide<std::vector<int>> trays;
    for (const int seat : {0, 1}) {
        const MatchTurn side = SideOf(seat, localSeat);
        for (const auto& figure : Figures) match.stats[side].*figure.own = (*state).*figure.seats[seat];
        match.stats[side].elapsedSeconds = (*state).*Elapsed[seat];
        match.matchScore[side] = (*state).*Scores[seat];
        trays[side] = (*state).*Trays[seat];
    }
    match.RecordProfilePottedProgressV17();
    match.SetPocketedBalls(trays);
    if (state->cueBallInHandV1165 && state->cueBallInHandOwnerSeatV1165 == state->turnSeat)
        match.BeginCueBallInHand(SideOf(state->turnSeat, localSeat), false);
    else
        match.EndCueBallInHand();
}
