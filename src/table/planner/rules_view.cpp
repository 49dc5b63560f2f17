/*
 * Turns what is seen of the table into the planner's own terms: balls in pixels with a class each,
 * the class to play, the pockets allowed and the strength of the player. Look drives it: it sets
 * up the table, lists the balls, then lets FollowRules read the state of the game. ClassOf and the
 * types set in FollowRules share one coding and must change together.
 */
#include "table/planner/planner.h"
#include "table/planner/sight.h"
#include "table/rules/judge.h"

#include <algorithm>

namespace bot {

using rules::Game;

int VantrelBotPlannerV23::ClassOf(int ball, const rules::TableView& table)
{
    switch (table.game) {
    case Game::NineBall:
        return ball;
    case Game::Snooker:
        if (table.on <= SnookerTarget::Colour) return rules::IsRed(ball) ? 1 : 2;
        return std::min(rules::ValueOf(ball), 7);
    case Game::EightBall:
    case Game::Carom: // has a planner of its own
        break;
    }
    return ball < 8 ? 1 : ball == 8 ? 8 : 2;
}

bool VantrelBotPlannerV23::Look(const Sight& sight)
{
    SetTable(sight.table.Geometry, sight.radius / sight.pixelWorld);
    Balls.clear();
    for (const auto& [number, place] : sight.balls) {
        // The size is read before the ball is added, so the first one gets Uid 0. That has to be
        // the cue ball, and the check after the loop refuses any other order.
        PBall& ball = Balls.emplace_back(PBall{.Uid = int(Balls.size()), .Number = number, .P = sight.toPixel(place)});
        if (number == 0) continue; // it is neither red nor worth anything
        ball.SnookerValue = rules::ValueOf(number);
        ball.Type = ClassOf(number, sight.asked);
    }
    if (Balls.size() < 2 || Balls.front().Number != 0) return false;
    FollowRules(sight.asked, sight.level, sight.accountLevel);
    // FollowRules has to run first, since it sets EliteAttackV62.
    BotSpinStat = EliteAttackV62 ? 8 : sight.cueSpin;
    BotPowerStat = sight.cuePower;
    return true;
}

void VantrelBotPlannerV23::FollowRules(const rules::TableView& table, int level, int accountLevel)
{
    IsSnookerV47 = table.game == Game::Snooker;
    IsNineBallV47 = MeasuredNineBallV175 = rules::KindOf(table.game).isRotation;
    WinningBall = rules::KindOf(table.game).winningBall;
    OpeningBreakV47 = IsSnookerV47 && table.isBreak;
    EliteAttackV62 = level >= 11;
    TourLevelV47 = level >= 11 && !IsNineBallV47 ? 16 : level;
    // Levels 11 and 12 give 60 and 62; below them the account level counts, up to 65.
    BotRank = level >= 13 ? 65 : level >= 11 ? 58 + 2 * (level - 10) : std::min(accountLevel, 65);

    AiType = TypeOpen;
    WrongType = 2;
    SnookerColourTarget = OppositePocketBlackStage = false;
    if (IsNineBallV47) {
        AiType = table.lowestBall;
        WrongType = 99999999;
    } else if (IsSnookerV47) {
        // Red 1, any colour 2, then the colours by their value.
        constexpr int Types[] = {1, 2, 2, 3, 4, 5, 6, 7, 7};
        AiType = Types[size_t(table.on)];
        SnookerColourTarget = table.on == SnookerTarget::Colour;
        WrongType = SnookerColourTarget || table.on == SnookerTarget::Yellow ? 1 : 2;
    } else if (table.group != Level12ColorGroup::Open) {
        const bool red = table.group == Level12ColorGroup::Red, onBlack = table.ownLeft == 0;
        AiType = onBlack ? TypeBlack : red ? 1 : 2;
        WrongType = onBlack || red ? 2 : 1;
        if (onBlack && table.blackPocket == rules::BlackPocket::Opposite && table.namedPocket >= 0) {
            // The named pocket moves to index 0 whatever its number was, so indices into Holes no
            // longer match the table's.
            Holes = {Holes[size_t(table.namedPocket)]};
            OppositePocketBlackStage = true;
        }
    }
}

float MostAimError(int skillPercent)
{
    constexpr float WithoutSkill = Pi / 40;
    // Because of the square, the first gains in skill count most: 0 percent gives 4.5 degrees, 50
    // gives 1.125 and 100 gives none.
    const float lacks = 1 - float(skillPercent) / 100;
    return lacks * lacks * WithoutSkill;
}

} // namespace bot
