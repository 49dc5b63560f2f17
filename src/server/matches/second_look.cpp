#include "server/matches/second_look.h"

#include "server/cups/phone_table.h"
#include "table/rules/levels.h"
#include "wire/cup_kinds.h"
#include "wire/packet.h"
#include "wire/table_state.h"

#include <algorithm>

namespace server {

namespace {

using State = PoolOnlineTableState;

constexpr int MostTold = 1'000'000;

int LevelOf(const Match& match)
{
    return match.tournamentCup == MiniSnookerCup ? rules::MiniSnookerLevel : match.level;
}

// Where a table tells how each seat does.
constexpr struct {
    int State::*score, State::*shots, State::*fouls, State::*run, State::*foulsInARow, State::*group;
} Figures[] = {{&State::playerScore, &State::playerShots, &State::playerFouls, &State::playerCurrentRun,
                &State::seat0FoulsInARow, &State::seat0EightBallGroupV121},
               {&State::opponentScore, &State::opponentShots, &State::opponentFouls, &State::opponentCurrentRun,
                &State::seat1FoulsInARow, &State::seat1EightBallGroupV121}};

// As the seat finds the table that is to play. A phone may tell anything.
rules::TableView ViewOf(const State& told, int seat, const rules::Level& level)
{
    rules::TableView view{
        .game = level.game, .isBreak = told.eightBallBreakPendingV121, .blackPocket = level.blackPocket};
    const auto &own = Figures[seat], &other = Figures[1 - seat];
    const auto sane = [](int score) { return std::clamp(score, -1000, 1000); };
    view.group = Level12ColorGroup(std::clamp(told.*own.group, 0, 2));
    view.foulsInARow = std::clamp(told.*own.foulsInARow, 0, 2);
    view.on = SnookerTarget(std::clamp(told.snookerTargetV166, 0, int(SnookerTarget::Finished)));
    view.shooterScore = sane(told.*own.score);
    view.otherScore = sane(told.*other.score);
    std::vector<int> numbers;
    for (const PoolOnlineBallState& ball : told.balls)
        if (ball.simulated) numbers.push_back(ball.number);
    rules::CountBalls(view, numbers);
    return view;
}

} // namespace

int WinnerOfLastStroke(const Match& match)
{
    const auto shot = engine::FromJson<PoolOnlinePacket>(match.stroke);
    if (!shot) return -1;
    const auto told = engine::FromJson<State>(shot->stateJson);
    if (!told || told->pictureCorners.size() != 4) return -1;
    Match before = match; // its shooter may have told already how the table looks now
    before.table = shot->stateJson;
    const int level = LevelOf(match);
    const auto stroke = PhoneTable(before, level).StrokeOf(before);
    if (!stroke) return -1;
    rules::TableView view = ViewOf(*told, match.turnSeat, rules::OfLevel(level));
    view.namedPocket = shot->blackPocket;
    const auto winner = rules::Judge(physics::Play(*stroke).record, view).winner;
    if (!winner) return -1;
    return *winner == rules::Side::Shooter ? match.turnSeat : 1 - match.turnSeat;
}

std::string TableAfterTimeout(const Match& match)
{
    const std::string& json = match.table.empty() ? match.rack : match.table;
    auto told = engine::FromJson<State>(json);
    if (!told) return json;
    const rules::Level& level = rules::OfLevel(LevelOf(match));
    const rules::Ruling ruling = rules::JudgeTimeout(ViewOf(*told, match.turnSeat, level));
    const int other = 1 - match.turnSeat;
    const auto &late = Figures[match.turnSeat], &next = Figures[other];
    const auto add = [&](int State::*figure, int more) {
        int& value = (*told).*figure;
        value = std::clamp(value, -MostTold, MostTold) + more;
    };
    (*told).*late.run = 0;
    add(late.fouls, ruling.foul);
    if (ruling.points > 0) {
        add(next.score, ruling.points);
        add(late.score, -ruling.points);
        (*told).*late.score = std::max((*told).*late.score, 0);
    }
    if (level.game == rules::Game::Snooker) { // a phone that is awake plays the faintest stroke
        add(late.shots, 1);
        told->snookerOpeningBreakPendingV166 = false;
        told->snookerCurrentBreakV166 = 0;
        told->snookerTargetV166 = int(ruling.on);
    }
    told->turnSeat = other;
    told->cueBallInHandV1165 = ruling.ballInHand;
    told->cueBallInHandOwnerSeatV1165 = ruling.ballInHand ? other : -1;
    return engine::ToJson(*told);
}

} // namespace server
