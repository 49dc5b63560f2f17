/*
 * Plays 9-ball by trying plans in stages, each stage reached when the one before found nothing.
 * Breaks go straight to `SelectVerifiedShotV63`. Otherwise come clear pots, then thin and full
 * contacts as safeties, then kicks from the escape seeds, and at last the general search. One
 * `Search` carries the number of tries, the time limit and the best plan through the stages.
 */
#include "table/planner/search.h"

namespace bot {

// A steady game of 9-ball: the first pot that works, else the safety that hides the lowest ball best.
ShotPlan VantrelBotPlannerV23::SelectMeasuredNineBallV175(const ShotPlan& built)
{
    if (built.Ghost->Type == family::Break) return SelectVerifiedShotV63(built);
    Search search(*this, built);
    search.trialLimit = 128;
    search.freeTrials = 16;
    search.deadlineMs = 160;

    const Ghosts pots = LegalClearPots();
    for (size_t i = 0; i < std::min<size_t>(pots.size(), 4); ++i) {
        pots[i]->Type = family::MeasuredPot;
        const float straight = search.AngleTo(pots[i]->Position), least = PrecisionPotPowerV50(*pots[i]);
        // Begins with the calculated aim and power and then strays from them, so the unaltered
        // shot wins if it works. Four pots with nine variations make at most 36 tries.
        for (const float degrees : {0.0f, -0.12f, 0.12f})
            for (const float factor : {1.0f, 0.9f, 1.1f}) {
                if (!search.Budget()) break;
                const ShotPlan plan = search.Variation(pots[i], straight + degrees * Pi / 180,
                                                       std::clamp(least * factor, 40.0f, 100.0f), 0, 0);
                const float score = VerifyShotV63(plan);
                ++search.trials;
                if (score <= 0) continue;
                search.best = plan;
                search.bestScore = score;
                return search.Finish();
            }
    }

    const auto safety = [&](const Ghost* ghost, float angle, float power, float screw) {
        if (!search.Budget()) return;
        const ShotPlan plan = search.Variation(ghost, angle, power, 0, screw);
        ++search.trials;
        search.Keep(plan, VerifySafetyShotV175(plan));
    };
    for (const PBall& ball : ObjectBalls()) {
        if (!IsCandidate(ball)) continue;
        const Vec2 way = Norm(ball.P - Cue().P);
        for (const float f : {0.0f, -0.3f, 0.3f, -0.6f, 0.6f, -0.85f, 0.85f}) {
            // f is the sideways share of the diameter. With D 40 and f 0.6 the cue ball touches
            // from 32 behind and 24 aside, again exactly 40 away.
            const Vec2 contact = ball.P - way * (D * std::sqrt(1 - f * f)) + Vec2(-way.y, way.x) * (D * f);
            if (!search.Budget()) break;
            if (!LegalFirstContactV47(contact - Cue().P, ball.Uid)) continue;
            Ghost* g = New(ball, contact, ball.P, ball.P);
            g->Type = family::MeasuredSafety;
            for (const float power : {25.0f, 40.0f, 55.0f, 70.0f})
                for (const float screw : {0.0f, -0.35f, 0.35f}) safety(g, search.AngleTo(contact), power, screw);
        }
    }
    if (search.bestScore == FailedShot) {
        Ghosts kicks = VerifiedEscapeSeedsV65();
        // The minimum lets the list shrink but not grow; growing would add null pointers, which
        // the loop follows.
        kicks.resize(std::min<size_t>(kicks.size(), 8));
        for (Ghost* kick : kicks) {
            kick->Type = family::MeasuredKick;
            for (const float degrees : {0.0f, -0.5f, 0.5f})
                for (const float power : {45.0f, 70.0f})
                    safety(kick, search.AngleTo(kick->Position) + degrees * Pi / 180, power, 0);
        }
    }
    if (search.bestScore == FailedShot) return SelectVerifiedShotV63(built); // which looks in all directions
    search.bestScore = VerifyShotV63(search.best);                           // safeties are compared by another measure
    ++search.trials;
    return search.Finish();
}

} // namespace bot
