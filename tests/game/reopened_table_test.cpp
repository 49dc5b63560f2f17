// A game that was closed in the middle of a match has nothing but the table that it is told. From there each stroke
// must be judged, counted and rewarded as if the game had never been closed.
#include "device/level_scenes.h"
#include "engine/core/scenes.h"
#include "game/told_table.h"
#include "game/touch_player.h"
#include "match/core/ball_in_hand.h"
#include "match/core/black_pocket.h"
#include "match/core/match_dice.h"
#include "match/core/match_events.h"
#include "match/core/prototype_ball.h"
#include "match/core/rack.h"
#include "match/core/stroke.h"
#include "match/core/turn_clock.h"
#include "match/hud/match_cover.h"
#include "match/results/match_trophies.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "table/rules/levels.h"
#include "wire/cup_kinds.h"

#include <gtest/gtest.h>

namespace {

struct Played {
    std::string told, before, after; // as the server has it, and as two tables are compared
    MatchTurn side = MatchTurn::Player;
    Vec2 cueBall, aim, spin;
    float power = 0;
    int pocket = -1;
};

std::string Describe(const GameRebuildBootstrap& match)
{
    const bool isOver = match.result.IsMatchFinished();
    return ToldTable(match, 0) +
           (isOver ? " won by " + std::to_string(int(match.result.matchStatisticsFinalWinner)) : "");
}

} // namespace

class ReopenedTable : public testing::TestWithParam<int> {
protected:
    // As for a match with a stranger: two people at one device win no trophies.
    Ref<GameRebuildBootstrap> OpenAnew()
    {
        const int level = rules::NearestVenue(GetParam() == rules::MiniSnookerLevel ? 15 : GetParam());
        if (GetParam() == rules::MiniSnookerLevel)
            PoolOnlineRuntime::Ensure()->match.LegendTournamentDefinition = MiniSnookerCup;
        engine::Scenes::Load(PoolLevelSceneUtility::SceneNameForLevel(level));
        open.engine->Step(2);
        while (MatchCover::IsUp()) open.engine->Step();
        const auto match = engine::FindFirst<GameRebuildBootstrap>(true);
        EXPECT_EQ(match->TableLevel(), GetParam());
        match->rack.InitializeOpeningRack("one match");
        match->rack.RepositionBallsAtConfiguredStartPoints();
        match->trophyWatch.trophies.BeginMatch(level, true);
        return match;
    }

    std::vector<Played> PlayAMatch()
    {
        const Ref<GameRebuildBootstrap> match = OpenAnew();
        TouchPlayer player(*open.engine, *match);
        std::vector<Played> strokes;
        match->events.strokeBegan.Always([&] {
            Played& now = strokes.back();
            now.side = match->currentTurn;
            now.cueBall = match->cueBallBody->Position();
            now.aim = match->aimDirection;
            now.spin = match->spinValue;
            now.power = match->shotPower;
            now.pocket = match->blackPocket.level12BlackTargetPocketV170[now.side];
            match->dice.seed(1);
        });
        while (!match->result.IsMatchFinished() && strokes.size() < 200 && !HasFatalFailure()) {
            strokes.push_back(
                {.told = OnlineBuildTableStateV1(*match, 0, int(match->currentTurn)), .before = Describe(*match)});
            const bool mustCall = match->blackPocket.IsLevel12BlackPocketSelectionBlockingPlayerAimV170();
            const bool isFoul = strokes.size() % 7 == 4 && !mustCall && player.HitWrongBall();
            if (!isFoul) player.TakeTurn();
            player.WaitForTurn();
            strokes.back().after = Describe(*match);
        }
        return strokes;
    }

    std::string PlayOn(const Played& stroke)
    {
        const Ref<GameRebuildBootstrap> match = OpenAnew();
        match->clock.BeginTurn(stroke.side);
        OnlineApplyTableStateV1(*match, 0, stroke.told);
        EXPECT_EQ(Describe(*match), stroke.before);
        open.engine->Step(2);
        match->cueBallBody->PutOnTable(stroke.cueBall);
        match->ballInHand.EndCueBallInHand();
        if (match->UsesManualBlackPocketCallV170())
            match->blackPocket.SetLevel12BlackTargetPocketV170(stroke.side, stroke.pocket);
        EXPECT_EQ(match->blackPocket.level12BlackTargetPocketV170[stroke.side], stroke.pocket);
        match->aimDirection = stroke.aim;
        match->spinValue = stroke.spin;
        match->shotPower = stroke.power;
        match->dice.seed(1);
        match->stroke.ShootCueBall();
        TouchPlayer(*open.engine, *match).WaitForTurn();
        return Describe(*match);
    }

    OpenMatch open{1};
};
INSTANTIATE_TEST_SUITE_P(OnLevel, ReopenedTable, testing::Values(1, 5, 9, 11, 15, rules::MiniSnookerLevel),
                         testing::PrintToStringParamName());

TEST_P(ReopenedTable, GoesOnAsIfItHadNeverBeenClosed)
{
    constexpr size_t Tried = 12; // with the last strokes, when most is at stake
    std::vector<Played> strokes;
    while (strokes.size() < 5 && !HasFatalFailure()) strokes = PlayAMatch(); // the nine may fall on the break
    ASSERT_FALSE(HasFatalFailure());
    const size_t step = std::max(strokes.size() / Tried, size_t(1));
    for (size_t i = (strokes.size() - 1) % step; i < strokes.size(); i += step)
        ASSERT_EQ(PlayOn(strokes[i]), strokes[i].after) << "stroke " << i + 1 << " of " << strokes.size();
}
