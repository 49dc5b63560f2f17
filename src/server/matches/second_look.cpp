#include "server/matches/second_look.h"

#include "server/cups/phone_table.h"
#include "table/rules/levels.h"
#include "wire/cup_kinds.h"
#include "wire/packet.h"
#include "wire/table_state.h"

#include <algorithm>

namespace server {

namespace {

rules::TableView ViewOf(const PoolOnlineTableState& told, int shooter, const rules::Level& level,
                        const std::vector<physics::RackedBall>& balls)
{
    rules::TableView view{
        .game = level.game, .isBreak = told.eightBallBreakPendingV121, .blackPocket = level.blackPocket};
    const int groups[] = {told.seat0EightBallGroupV121, told.seat1EightBallGroupV121},
              scores[] = {told.playerScore, told.opponentScore};
    const auto sane = [](int score) { return std::clamp(score, -1000, 1000); }; // a phone may tell anything
    view.group = Level12ColorGroup(std::clamp(groups[shooter], 0, 2));
    view.on = SnookerTarget(std::clamp(told.snookerTargetV166, 0, int(SnookerTarget::Finished)));
    view.shooterScore = sane(scores[shooter]);
    view.otherScore = sane(scores[1 - shooter]);
    std::vector<int> numbers;
    for (const physics::RackedBall& ball : balls) numbers.push_back(ball.Number);
    rules::CountBalls(view, numbers);
    return view;
}

} // namespace

int WinnerOfLastStroke(const Match& match)
{
    const auto shot = engine::FromJson<PoolOnlinePacket>(match.stroke);
    if (!shot) return -1;
    const auto told = engine::FromJson<PoolOnlineTableState>(shot->stateJson);
    if (!told || told->pictureCorners.size() != 4) return -1;
    Match before = match; // its shooter may have told already how the table looks now
    before.table = shot->stateJson;
    const int level = match.tournamentCup == MiniSnookerCup ? rules::MiniSnookerLevel : match.level;
    const auto stroke = PhoneTable(before, level).StrokeOf(before);
    if (!stroke) return -1;
    rules::TableView view = ViewOf(*told, match.turnSeat, rules::OfLevel(level), stroke->balls);
    view.namedPocket = shot->blackPocket;
    const auto winner = rules::Judge(physics::Play(*stroke).record, view).winner;
    if (!winner) return -1;
    return *winner == rules::Side::Shooter ? match.turnSeat : 1 - match.turnSeat;
}

} // namespace server
