// The older game, played as people play it: by mouse and by finger, until the black has fallen.
#include "engine/core/time.h"
#include "engine/graphics/gpu.h"
#include "engine/running_engine.h"
#include "engine/storage/assets.h"
#include "engine/ui/painter.h"
#include "legacy/prototype/pool_ball.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"
#include "legacy/prototype/table_setup.h"
#include "legacy/prototype/turn_controller.h"
#include "table/rules/levels.h"

namespace {

using namespace engine;

class OlderGame : public RunningEngine {
protected:
    void SetUp() override
    {
        RunningEngine::SetUp();
        Gpu::draws = false;
        PoolBootstrap::Open(false);
        game = FindFirst<PoolBootstrap>();
        engine->Step(2);
    }

    // A whole shot as the rules see it, without the balls.
    void Shoot(const PoolBootstrap::Shot& shot)
    {
        game->ShotBegins.Raise();
        game->shot = shot;
        for (const int number : shot.potted) Take(number);
        game->ShotEnded.Raise();
    }
    void Take(int number)
    {
        for (const auto& ball : game->balls)
            if (ball->Number == number) ball->Owner().SetActive(false);
    }

    Ref<PoolBootstrap> game;
};

// Looks for a ball that goes straight into a pocket, aims there and strikes.
class Person {
public:
    Person(Engine& engine, PoolBootstrap& game, bool byFinger) : engine(engine), game(game), byFinger(byFinger) {}

    void TakeTurn()
    {
        if (game.ballInHandActive) {
            const Vec2 place = OnScreen(game.cueBall->Place());
            Touch(TouchPhase::Began, place);
            Touch(TouchPhase::Ended, place);
            return;
        }
        const Vec2 aim = ChooseAim();
        byFinger ? StrikeByFinger(aim) : StrikeByMouse(aim);
    }

private:
    Vec2 OnScreen(Vec2 world) const { return Vec2(game.camera->WorldToScreen({world, 0})); }
    void Touch(TouchPhase phase, Vec2 at)
    {
        if (!byFinger) Input::FeedMouse(at);
        Input::Feed(byFinger ? 1 : 0, phase, at);
        engine.Step(2);
    }
    void StrikeByMouse(Vec2 aim)
    {
        const Vec2 start = OnScreen(game.cueBall->Place() + aim * 0.5f);
        Touch(TouchPhase::Began, start);
        Touch(TouchPhase::Moved, start - aim * 80.0f);
        Touch(TouchPhase::Ended, start - aim * 80.0f);
    }
    void StrikeByFinger(Vec2 aim)
    {
        const Vec2 now = game.cueController->aimDirection, middle = OnScreen(game.table.cloth.Center());
        const float turn = std::atan2(now.x * aim.y - now.y * aim.x, glm::dot(now, aim)) * RadToDeg;
        const float way = turn / 165 * float(Screen::Width());
        for (int half = 0; half < 2; ++half) { // a whole half turn is wider than the screen
            const Vec2 start = middle - Vec2(way / 4, 0);
            Touch(TouchPhase::Began, start);
            const Vec2 end = start + Vec2(way / 2, half == 0 ? 0 : -80);
            Touch(TouchPhase::Moved, end);
            Touch(TouchPhase::Ended, end);
        }
    }
    bool IsWanted(const PoolBall& ball, bool black) const
    {
        const BallGroup group = game.turns->playerGroup;
        if (black || ball.Number == 8) return black && ball.Number == 8;
        return group == BallGroup::Open || PoolLevelOneTurnController::GroupOf(ball.Number) == group;
    }
    Vec2 ChooseAim() const
    {
        std::vector<Ref<PoolBall>> others;
        std::vector<Vec2> places;
        bool black = true;
        for (const auto& ball : game.balls) {
            if (ball->Number == 0 || !ball->IsInPlay()) continue;
            others.push_back(ball);
            places.push_back(ball->Place());
            black = black && !IsWanted(*ball, false);
        }
        const Vec2 from = game.cueBall->Place();
        Vec2 best(1, 0);
        float worth = -1;
        for (size_t i = 0; i < others.size(); ++i) {
            if (!IsWanted(*others[i], black)) continue;
            const auto consider = [&](Vec2 target, float value) {
                const Vec2 way = glm::normalize(target - from);
                SweepHit hit;
                if (Sweep(game.table, places, from, way, BallRadius, 20, hit) && hit.ball != int(i)) value -= 1.5f;
                if (value > worth) best = way;
                worth = std::max(worth, value);
            };
            consider(places[i], 0);
            for (const PoolPocket& pocket : game.table.pockets) {
                const Vec2 in = glm::normalize(pocket.center - places[i]), ghost = places[i] - in * (2 * BallRadius);
                consider(ghost, glm::dot(glm::normalize(ghost - from), in));
            }
        }
        return best;
    }

    Engine& engine;
    PoolBootstrap& game;
    const bool byFinger;
};

class OlderGamePlayedBy : public OlderGame, public testing::WithParamInterface<bool> {};

TEST_P(OlderGamePlayedBy, GoesFromTheBreakToTheBlack)
{
    Time::SetScale(6);
    Person person(*engine, *game, GetParam());
    PoolLevelOneTurnController& turns = *game->turns;
    int strokes = 0;
    auto counting = game->ShotBegins.Subscribe(game, [&] { ++strokes; });
    for (int waited = 0; !turns.matchOver && strokes < 300; ++waited) {
        ASSERT_LT(waited, 3000) << "stuck after " << strokes << " strokes";
        const int before = strokes;
        const bool isMine = turns.playerTurn && game->cueController->listens;
        if (isMine && (game->CanShoot() || game->ballInHandActive)) person.TakeTurn();
        engine->Step();
        if (strokes != before) waited = 0;
        for (const auto& ball : game->balls) {
            const bool isThere = !ball->IsInPlay() || game->table.cloth.Contains(ball->Place());
            ASSERT_TRUE(isThere) << "ball " << ball->Number << " has left the table";
        }
    }
    EXPECT_TRUE(turns.matchOver);
    EXPECT_GT(strokes, 8);
    EXPECT_NE(turns.Score(true), turns.Score(false)); // one has won, and one has lost
}
INSTANTIATE_TEST_SUITE_P(MouseAndFinger, OlderGamePlayedBy, testing::Bool());

TEST_F(OlderGame, RulesOnEachShot)
{
    auto& turns = *game->turns;
    Shoot({.firstHitBall = 1, .railContact = true, .potted = {9}}); // the break gives no group
    EXPECT_TRUE(turns.playerTurn);
    EXPECT_EQ(turns.playerGroup, BallGroup::Open);
    Shoot({.firstHitBall = 2, .potted = {2, 10}}); // the first one decides
    EXPECT_EQ(turns.playerGroup, BallGroup::Solids);
    EXPECT_TRUE(turns.playerTurn);
    Shoot({.firstHitBall = 11, .railContact = true}); // not his
    EXPECT_FALSE(turns.playerTurn);
    EXPECT_TRUE(game->ballInHandActive);
    game->ConfirmBallInHandAtCurrentPosition();
    for (const int number : {11, 12, 13, 14, 15}) Take(number);
    Shoot({.firstHitBall = 8, .scratch = true, .potted = {8}}); // the opponent's black, and the white after it
    EXPECT_TRUE(turns.matchOver);
    EXPECT_EQ(turns.Score(true), "WIN");
    EXPECT_EQ(turns.Score(false), "LOSE");
    EXPECT_EQ(turns.TurnText(), "8-BOT FOUL 8 BALL - YOU WIN");
}

TEST_F(OlderGame, TheNextPlayerHasAWholeTurnAfterATimeout)
{
    game->turns->turnRemaining = 0.01f;
    engine->Step(2);
    EXPECT_FALSE(game->turns->playerTurn);
    EXPECT_TRUE(game->ballInHandActive);
    EXPECT_GT(game->turns->turnRemaining, 39);
}

TEST_F(OlderGame, AFingersAimStaysWhenItLifts)
{
    const Vec2 start(game->camera->WorldToScreen({game->table.cloth.Center(), 0}));
    const Vec2 end = start + Vec2(float(Screen::Width()) / 10, 0);
    Input::Feed(1, TouchPhase::Began, start);
    engine->Step(2);
    Input::Feed(1, TouchPhase::Moved, end);
    engine->Step(2);
    const Vec2 aim = game->cueController->aimDirection;
    EXPECT_NE(aim, Vec2(1, 0));
    Input::Feed(1, TouchPhase::Ended, end);
    engine->Step(4);
    EXPECT_EQ(game->cueController->aimDirection, aim); // the mouse lies somewhere, but nobody has moved it
}

TEST_F(OlderGame, TheSpinFollowsThePointerAndTheAimStays)
{
    const auto pad = FindObject("SPIN - VIDEO MATCH");
    const Vec2 middle = ui::ScreenBox(*pad).Center(), below = middle - Vec2(0, 400);
    const Vec2 aim = game->cueController->aimDirection;
    Input::Feed(0, TouchPhase::Began, middle);
    engine->Step(2);
    Input::Feed(0, TouchPhase::Moved, below); // beyond the pad
    engine->Step(2);
    EXPECT_NEAR(game->cueController->Spin().x, 0, 0.01f);
    EXPECT_NEAR(game->cueController->Spin().y, -1, 0.01f);
    EXPECT_EQ(game->cueController->aimDirection, aim);
}

TEST_F(OlderGame, TheCueBallIsPutOnTheClothAndNowhereElse)
{
    game->BeginBallInHand();
    EXPECT_TRUE(game->TryPlaceCueBall({-20, 0}, false)); // as near as it may lie
    EXPECT_GE(game->cueBall->Place().x, game->table.cloth.x + BallRadius);
    const Vec2 there = game->cueBall->Place();
    EXPECT_FALSE(game->TryPlaceCueBall(game->balls[1]->Place() + Vec2(0.3f, 0), true));
    EXPECT_FALSE(game->TryPlaceCueBall(game->table.pockets[0].center, true)); // it would be swallowed
    EXPECT_EQ(game->cueBall->Place(), there);
    EXPECT_TRUE(game->ballInHandActive);
}

TEST_F(OlderGame, DrawBringsTheWhiteBackAndFollowSendsItOn)
{
    const auto strike = [&](float follow) {
        game->BeginBallInHand();
        for (size_t i = 2; i < game->balls.size(); ++i)
            game->balls[i]->Owner().SetActive(false), game->discs.TakeOff(int(i));
        game->balls[1]->ResetTo({0.5f, 0.6f});
        game->TryPlaceCueBall({-0.5f, 0.6f}, true);
        game->cueController->SetSpin({0, follow});
        game->cueController->power = 0.5f;
        game->cueController->Shoot();
        engine->Step(60);
        return game->cueBall->Place().x;
    };
    const float back = strike(-1);
    for (int i = 0; i < 1500 && game->shotInProgress; ++i) engine->Step();
    const float on = strike(1);
    EXPECT_LT(back, 0);
    EXPECT_GT(on, 0.5f);
}

// A ball that is sent at a pocket from the open table must fall, whoever drew the cushions.
TEST(PlacedTables, EachPocketTakesABallAndTheCushionsKeepTheOthers)
{
    Assets::Open("assets");
    for (int level = 1; level <= rules::VenueCount; ++level) {
        const TableSetup setup = TableSetup::Placed(level);
        EXPECT_NE(setup.name, TableSetup::InCode(level).name);
        for (int pocket = 0; pocket < 6; ++pocket) {
            RigidDiscs discs;
            discs.SetTable(setup.bodies);
            const Vec2 from = setup.bodies.cloth.Center() + Vec2(0.3f, 0),
                       to = setup.bodies.pockets[size_t(pocket)].center;
            discs.SetVelocity(discs.AddBall(from), (to - from) * 2.0f);
            int fallen = -1;
            for (int step = 0; step < 300 && fallen < 0; ++step)
                for (const auto& contact : discs.Step())
                    if (contact.with == RigidDiscs::Contact::With::Pocket) fallen = contact.other;
            EXPECT_EQ(fallen, pocket) << "level " << level;
        }
        RigidDiscs discs;
        discs.SetTable(setup.bodies);
        const int ball = discs.AddBall(setup.bodies.cloth.Center() + Vec2(1.2f, 0));
        discs.SetVelocity(ball, {0, 6});
        for (int step = 0; step < 300; ++step) discs.Step();
        EXPECT_TRUE(setup.bodies.cloth.Contains(discs.Place(ball))) << "level " << level;
    }
}

TEST(PlacedTables, ABallWithoutANumberIsNoCueBall)
{
    EXPECT_EQ(TableSetup::NumberOfBall("cue ball"), 0);
    EXPECT_EQ(TableSetup::NumberOfBall("Ball 7"), 7);
    for (const char* name : {"Ball Seven", "Ball", "Ball 16", "Ball 7b", ""})
        EXPECT_FALSE(TableSetup::NumberOfBall(name)) << name;
}

} // namespace
