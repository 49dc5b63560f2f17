/*
 * Makes the complete plan of a shot. PlanShot asks for a ghost, BuildShot gives it power, a small
 * aiming error, spin and timings, and the result may then go through a selection by trial shots.
 * Outside the break SparingBlack has the last word, except for measured rotation plans, which
 * return earlier. The order inside BuildShot matters: the power feeds the spin search, which may
 * change it, and the timings need the final angle.
 */
#include "table/planner/planner.h"

#include <algorithm>
#include <cmath>

namespace bot {

namespace {

constexpr float EliteFirmMinPowerV64 = 40, ProPotMaxPowerV61 = 88;

// People don't take that long.
void ApplyPreparationPacingV46(ShotPlan& plan)
{
    plan.PreDelayMs = std::clamp(plan.PreDelayMs * 0.4f, 60.0f, 350.0f);
    plan.RotateMs = std::clamp(plan.RotateMs * 0.35f, 90.0f, 400.0f);
    plan.SettleMs = std::clamp(plan.SettleMs * 0.2f, 70.0f, 160.0f);
    plan.HoldMs = std::clamp(plan.HoldMs * 0.2f, 0.0f, 60.0f);
}

} // namespace

ShotPlan VantrelBotPlannerV23::BuildShot(const Ghost* ghost, float startAngle, float preDelayMs)
{
    const bool snookerBreak = IsSnookerV47 && OpeningBreakV47;
    if ((ExpertV47() || snookerBreak) && !isFromCushion && !LegalFirstContactV47(ghost->Position - Cue().P, ghost->Uid))
        if (const Ghost* legal = LegalContactV47(snookerBreak)) {
            ghost = legal;
            // The flags described the ghost just replaced. The power and spin methods read them,
            // so they must change with it; if no legal contact was found, ghost and flags both
            // stay.
            isClearShot = ballWithBallPot = false;
            isNoAimedShot = true;
        }
    const Vec2 way = ghost->Position - Cue().P;
    const float straight = std::atan2(way.y, way.x);

    float power = HumanPowerV27(*ghost, CalculateDistance(*ghost));
    const bool precise = ExpertV47() && isClearShot && ghost->IdPocket >= 0 && !isNoAimedShot && !isFromCushion &&
                         !ballWithBallPot && ghost->Type != family::SnookerBreak;
    if (precise) {
        const float least = PrecisionPotPowerV50(*ghost);
        // Below elite level the shot may be harder than needed, up to 88: with a least of 50, a
        // human power of 70 stays and one of 95 becomes 88.
        power = EliteAttackV62 ? least : std::max(least, std::min(power, ProPotMaxPowerV61));
    }
    if (EliteAttackV62) power = std::max(power, EliteFirmMinPowerV64);

    // Nobody aims perfectly; a rank of 65 does.
    float error = float(RandIntD(0.5, 2) / 10);
    if (RandInt(0, 100) <= 49) error = -error;
    // Still in degrees: rank 0 keeps about 0.45 of the draw, rank 32 about half of that, and rank
    // 65 nothing.
    error *= 0.45471f * (1 - float(std::clamp(BotRank, 0, 65)) / 65);
    if (ExpertV47()) error *= 0.18f - 0.14f * float(TourLevelV47 - 11) / 5;
    if (ghost->Type == family::SnookerBreak) error = 0;

    power = std::clamp(power, 0.1f, 100.0f);
    Spin spin;
    if (ghost->Type == family::SnookerBreak) {
        power = 68;
        spin.screw = 0.15f;
    } else if (ghost->Type == family::Safety) {
        power = 42;
    } else if (!precise) {
        spin = TacticalSpinV26(*ghost, power);
    } else if (BotSpinStat >= 3 && !ProfessionalSpinV50(*ghost, power, spin)) {
        spin = TacticalSpinV26(*ghost, power);
    }
    if (!spin.Any() && ghost->Foul) spin = {ghost->English, ghost->Screw};

    ShotPlan plan;
    plan.Ghost = ghost;
    plan.Power = std::min(power, 100.0f);
    plan.UseSpin = spin.Any();
    plan.English = spin.english;
    plan.Screw = spin.screw;
    plan.AngleRad = straight + error * Pi / 180;
    TakeTime(plan, startAngle, preDelayMs);
    return plan;
}

void VantrelBotPlannerV23::TakeTime(ShotPlan& plan, float startAngle, float preDelayMs)
{
    plan.StartAngleRad = startAngle;
    plan.DeltaAngleRad = WrapAngle(plan.AngleRad - startAngle);
    const float turn = std::abs(plan.DeltaAngleRad) / Pi * 2000; // two seconds for half a turn
    plan.PreDelayMs = preDelayMs;
    plan.RotateMs = std::max(turn, 1.0f);
    plan.SettleMs = std::max(turn, 150.0f);
    plan.HoldMs = 0.5f * turn;
    plan.OvershootFactor = 1.005f + 0.02f * float(Rand());
    // A quarter turn comes in as 1000 for turning and settling and 500 for holding. Pacing makes
    // that 350, 160 and 60, and the elite caps then 220, 90 and 20.
    ApplyPreparationPacingV46(plan);
    if (EliteAttackV62) {
        plan.PreDelayMs = std::min(plan.PreDelayMs, 160.0f);
        plan.RotateMs = std::min(plan.RotateMs, 220.0f);
        plan.SettleMs = std::min(plan.SettleMs, 90.0f);
        plan.HoldMs = std::min(plan.HoldMs, 20.0f);
    }
}

void VantrelBotPlannerV23::SpinAt(const ShotPlan& plan, float progress, float& english, float& screw)
{
    // Spin grows evenly with progress: at 0.5, a planned english of 0.6 reads 0.3.
    const float share = plan.UseSpin ? std::clamp(progress, 0.0f, 1.0f) : 0;
    english = share * plan.English;
    screw = share * plan.Screw;
}

ShotPlan VantrelBotPlannerV23::PlanShot(float startAngle, float preDelayMs)
{
    const Ghost* ghost = GetGhostBall();
    ShotPlan plan = BuildShot(ghost, startAngle, preDelayMs);
    if (MeasuredNineBallV175) {
        if (ghost->Type != family::Break) {
            plan.UseSpin = false;
            plan.English = plan.Screw = 0;
        }
        if (VerifyShotV63 && VerifySafetyShotV175) return SelectMeasuredNineBallV175(plan);
    }
    if (EliteAttackV62 && VerifyShotV63) plan = SelectVerifiedShotV63(plan);
    return ghost->Type == family::Break ? plan : SparingBlack(plan);
}

// Rather thinner, softer or harder than into a pocket where the black may not go, or into its jaws. Nothing gets it out
// of there again: then it is left alone for the other side. Where that is no way out either, somebody gives in at last.
ShotPlan VantrelBotPlannerV23::SparingBlack(const ShotPlan& plan)
{
    constexpr double Patience = 6; // turns
    // Both checks are optional hooks; if either is not set, the plan passes untried.
    if (!LosesAtBlack || !MeetsRightBallFirst || !LosesAtBlack(plan)) return plan;
    const auto at = [&](float angle, float power) {
        ShotPlan other = plan;
        other.AngleRad = angle;
        other.DeltaAngleRad = WrapAngle(angle - plan.StartAngleRad);
        other.Power = power;
        return other;
    };
    const int aimed = plan.Ghost->BallIdx;
    const Vec2 ball = aimed < 0 ? plan.Ghost->BallToHit : Balls[size_t(aimed)].P, way = Norm(ball - Cue().P),
               across(-way.y, way.x);
    // The first plan that passes is taken, so the order is the preference: the planned power at
    // every thickness, then the other powers.
    for (const float power : {plan.Power, 40.0f, 25.0f, 85.0f})
        for (const float f : {0.0f, 0.3f, -0.3f, 0.6f, -0.6f, 0.85f, -0.85f, 0.95f, -0.95f}) { // from full to thin
            // Each contact lies exactly one D from the ball's centre, since the squares of both
            // parts add up to 1: for f = 0.6 it is 0.8 D back and 0.6 D across.
            const Vec2 contact = ball - way * (D * std::sqrt(1 - f * f)) + across * (D * f) - Cue().P;
            const float angle = std::atan2(contact.y, contact.x);
            if (const ShotPlan other = at(angle, power); MeetsRightBallFirst(other) && !LosesAtBlack(other))
                return other;
        }
    // Rand is drawn only when the cue ball has a single ball left to play. Giving in, about one
    // time in six, returns the losing plan as it is.
    const bool isAlone = Balls.size() == 2, givesIn = isAlone && Patience * Rand() < 1;
    // Here only the loss at the black is checked, so such a shot may meet no ball at all.
    if (!givesIn)
        for (const float turn : {Pi, 0.8f * Pi, 1.2f * Pi, 0.6f * Pi, 1.4f * Pi}) // away from it
            if (const ShotPlan other = at(plan.AngleRad + turn, 30); !LosesAtBlack(other)) return other;
    return plan;
}

} // namespace bot
