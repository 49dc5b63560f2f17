/*
 * Keeps the turn, the groups, the clock and the result of an eight-ball match. When a shot begins,
 * the balls left in each group are counted; when it ends, ResolveShot judges it by those counts
 * and either ends the match, lets the shooter go on or passes the turn. Both ways of playing on
 * lead to HandOver, which restarts the clock, decides whether the cue listens and starts the bot
 * when it is to play. A turn that runs out of time is passed from Update instead. Only the
 * player's group is stored; the opponent's is its opposite.
 */
#include "legacy/prototype/turn_controller.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"

#include <algorithm>
#include <cstdio>

using engine::Ref;

namespace {

constexpr float TurnSeconds = 40, LateSeconds = 10, BotThinks = 0.8f, BotPower = 0.7f;

} // namespace

BallGroup Opposite(BallGroup g)
{
    return g == BallGroup::Open ? g : g == BallGroup::Solids ? BallGroup::Stripes : BallGroup::Solids;
}

BallGroup PoolLevelOneTurnController::GroupOf(int number)
{
    // The cue ball and the 8 belong to neither group and share Open with a table where none is
    // chosen yet.
    return number == 0 || number == 8 ? BallGroup::Open : number < 8 ? BallGroup::Solids : BallGroup::Stripes;
}

void PoolLevelOneTurnController::Awake()
{
    begins = game.ShotBegins.Subscribe(this, [this] {
        // Counted before anything is potted. If the last solid is hit first and potted, a count
        // taken afterwards would be 0 and would call for the 8 as first hit, making a good shot a
        // foul.
        for (const auto group : {BallGroup::Solids, BallGroup::Stripes})
            leftBeforeShot[int(group)] = CountRemaining(group);
    });
    ended = game.ShotEnded.Subscribe(this, [this] { ResolveShot(); });
}

BallGroup PoolLevelOneTurnController::GroupToPlay() const { return playerTurn ? playerGroup : Opposite(playerGroup); }

int PoolLevelOneTurnController::CountRemaining(BallGroup group) const
{
    return int(std::ranges::count_if(game.balls, [&](const auto& b) {
        return b->IsOnTable() && b->Number != 0 && b->Number != 8 && GroupOf(b->Number) == group;
    }));
}

bool PoolLevelOneTurnController::IsLegalFirstHit(int number, BallGroup group) const
{
    if (number < 1) return false;
    // While the table is open, any ball but the 8 may be hit first. Later it must be one of the
    // own group, or the 8 once that group was cleared before the shot.
    if (group == BallGroup::Open) return number != 8;
    return leftBeforeShot[int(group)] == 0 ? number == 8 : GroupOf(number) == group;
}

std::string PoolLevelOneTurnController::Score(bool player) const
{
    if (matchOver) return player == playerWon ? "WIN" : "LOSE";
    const BallGroup group = player ? playerGroup : Opposite(playerGroup);
    // Each group has seven balls, so three left on the table make a score of 4.
    return group == BallGroup::Open ? "0" : std::to_string(7 - CountRemaining(group));
}

std::string PoolLevelOneTurnController::Clock() const
{
    // Rounded up, so 39.2 seconds show as 00:40, and 00:00 appears only when the time is up.
    const int seconds = int(std::ceil(std::max(turnRemaining, 0.0f)));
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60 % 60, seconds % 60);
    return text;
}

engine::Color PoolLevelOneTurnController::ClockColor() const
{
    return turnRemaining > LateSeconds ? engine::White : engine::Color(1, 0.4f, 0.25f);
}

std::string PoolLevelOneTurnController::TurnText() const
{
    if (matchOver) return message;
    if (game.ballInHandActive) return "BALL IN HAND";
    if (game.shotInProgress || game.AreBallsMoving()) return "BALLS MOVING";
    return game.cueController->listens ? "YOUR TURN" : "";
}

// The turn's clock stands still while balls roll or the cue ball waits to be placed.
void PoolLevelOneTurnController::Update()
{
    if (matchOver || !game.CanShoot()) return;
    turnRemaining -= engine::Time::UnscaledDelta();
    if (turnRemaining > 0) return;
    // A break lost to the clock counts as taken, so the next shot may already settle the groups.
    breakShot = false;
    PassTurn(true);
}

void PoolLevelOneTurnController::ResolveShot()
{
    const auto& shot = game.shot;
    // A foul is a potted cue ball, a wrong first hit, or a shot that neither reached a rail nor
    // potted a ball. It is judged before the groups can change below, by the group the shooter had
    // when shooting.
    const bool foul = shot.scratch || !IsLegalFirstHit(shot.firstHitBall, GroupToPlay()) ||
                      (!shot.railContact && shot.potted.empty());
    const auto color = std::ranges::find_if(shot.potted, [](int n) { return n != 8; });
    // The first potted ball other than the 8 settles the groups, but not on a foul or the break.
    // If the opponent pots a solid, the player gets stripes.
    if (!foul && !breakShot && playerGroup == BallGroup::Open && color != shot.potted.end())
        playerGroup = playerTurn ? GroupOf(*color) : Opposite(GroupOf(*color));
    // Read again, as the line above may just have settled it.
    const BallGroup group = GroupToPlay();
    if (std::ranges::find(shot.potted, 8) != shot.potted.end()) {
        matchOver = true;
        // The group must have been cleared before this shot: potting the last own ball together
        // with the 8 loses, and so does the 8 on an open table.
        const bool shooterWon = !foul && group != BallGroup::Open && leftBeforeShot[int(group)] == 0;
        // True when the player shot and won or the opponent shot and lost.
        playerWon = playerTurn == shooterWon;
        game.cueController->listens = false;
        constexpr const char* Messages[3][2] = {{"FOUL 8 BALL - YOU LOSE", "YOU WIN - 8 BALL"},
                                                {"8-BOT FOUL 8 BALL - YOU WIN", "8-BOT WINS - 8 BALL"},
                                                {"PLAYER 2 FOUL 8 BALL - PLAYER 1 WINS", "PLAYER 2 WINS - 8 BALL"}};
        // The row is who shot (player, bot, second player), the column whether that shot won.
        message = Messages[playerTurn ? 0 : twoPlayers ? 2 : 1][shooterWon];
        engine::LogInfo("VANTREL RULES: " + message);
        return;
    }
    breakShot = false;
    const bool potted =
        std::ranges::any_of(shot.potted, [&](int n) { return group == BallGroup::Open || GroupOf(n) == group; });
    // A foul hands the opponent the ball, a plain miss only the turn. On an open table any potted
    // ball lets the shooter go on.
    if (foul || !potted) return PassTurn(foul);
    HandOver();
}

void PoolLevelOneTurnController::PassTurn(bool ballInHand)
{
    // Changed first, since HandOver reads it to decide who gets the cue.
    playerTurn = !playerTurn;
    if (ballInHand) game.BeginBallInHand();
    HandOver();
}

void PoolLevelOneTurnController::HandOver()
{
    turnRemaining = TurnSeconds;
    game.cueController->listens = twoPlayers || playerTurn;
    // This also runs when the bot has potted and goes on, so each of its shots has a routine of
    // its own.
    if (!game.cueController->listens) StartRoutine(PlayBot());
}

Ref<PoolBall> PoolLevelOneTurnController::ChooseBotTarget() const
{
    const BallGroup group = Opposite(playerGroup);
    Ref<PoolBall> best, black;
    const auto far = [&](const Ref<PoolBall>& b) { return glm::distance(b->Place(), game.cueBall->Place()); };
    for (const auto& ball : game.balls) {
        if (!ball->IsOnTable() || ball->Number == 0) continue;
        if (ball->Number == 8)
            black = ball;
        else if ((group == BallGroup::Open || GroupOf(ball->Number) == group) && (!best || far(ball) < far(best)))
            best = ball;
    }
    // The 8 is chosen only when no ball of the bot's group is left; on an open table that means no
    // other ball at all.
    return best ? best : black;
}

engine::Routine PoolLevelOneTurnController::PlayBot()
{
    co_await engine::Seconds(BotThinks);
    co_await engine::Until([this] { return !game.AreBallsMoving(); });
    game.ConfirmBallInHandAtCurrentPosition();
    // Where another ball lies on the usual places, the first free one along the table does.
    const engine::Rect& cloth = game.table.cloth;
    // Tries the middle line from the left in steps of 0.18 and stops once no ball in hand is
    // pending. If there was none to begin with, the loop doesn't run.
    for (float x = cloth.x; game.ballInHandActive && x < cloth.Right(); x += BallRadius)
        game.TryPlaceCueBall({x, cloth.Center().y}, true);
    co_await engine::Until([this] { return game.CanShoot(); });
    const auto target = ChooseBotTarget();
    // Aims from center to center, with no regard for pockets or balls in between.
    game.cueController->aimDirection = glm::normalize(target->Place() - game.cueBall->Place());
    game.cueController->power = BotPower;
    game.cueController->Shoot();
    game.cueController->power = 0;
}
