#include "table/planner/search.h"

namespace bot {

using physics::Length;
using physics::LengthSq;

namespace {

constexpr float Winning = 500'000, GoodPot = 10'300; // scores

} // namespace

// Varies the built plan and tries others, from the likely to the desperate.
ShotPlan VantrelBotPlannerV23::SelectVerifiedShotV63(const ShotPlan& built)
{
    Search search(*this, built);
    search.trials = 1;
    search.bestScore = VerifyShotV63(built);
    const auto consider = [&](const ShotPlan& basis, float degrees, float power, float english, float screw) {
        if (!search.Budget()) return;
        const ShotPlan plan = search.Variation(basis.Ghost, basis.AngleRad + degrees * Pi / 180,
                                               std::clamp(power, 40.0f, 100.0f), english, screw);
        ++search.trials;
        search.Keep(plan, VerifyShotV63(plan));
    };
    const auto straightAt = [&](const Ghost* ghost, float power) {
        return search.Variation(ghost, search.AngleTo(ghost->Position), power, 0, 0);
    };

    if (built.Ghost->Type == family::Break) {
        for (const float degrees : {0.0f, -0.2f, 0.2f, -0.5f, 0.5f, -1.0f, 1.0f, -1.8f, 1.8f, -2.6f, 2.6f})
            for (const float power : {100.0f, 90.0f, 80.0f}) consider(built, degrees, power, 0, 0.05f);
    } else {
        consider(built, 0, built.Power, 0, 0.05f);
        consider(built, 0, built.Power, 0, 0);
        if (!MeasuredNineBallV175 && search.bestScore > 0 && search.bestScore < GoodPot && built.Ghost->IdPocket >= 0)
            for (const float screw : {-0.4f, 0.4f, -0.8f, 0.8f})
                for (const float english : {0.0f, -0.4f, 0.4f}) consider(built, 0, built.Power, english, screw);

        const Ghosts pots = LegalClearPots();
        for (size_t i = 0; i < std::min(pots.size(), size_t(MeasuredNineBallV175 ? 4 : 8)) && search.Budget(); ++i) {
            pots[i]->Type = family::VerifiedPot;
            const ShotPlan basis = straightAt(pots[i], PrecisionPotPowerV50(*pots[i]));
            consider(basis, 0, basis.Power, 0, 0);
            consider(basis, 0, basis.Power, 0, 0.05f);
            for (const float degrees : {-0.12f, 0.12f, -0.35f, 0.35f}) consider(basis, degrees, basis.Power, 0, 0);
            consider(basis, 0, basis.Power * 1.12f, 0, 0.05f);
        }
        if (pots.empty())
            for (const float degrees : {-0.12f, 0.12f, -0.35f, 0.35f, -0.7f, 0.7f})
                consider(built, degrees, built.Power, 0, 0);

        const bool onBlack = !IsNineBallV47 && !IsSnookerV47 && AiType == TypeBlack;
        if (!MeasuredNineBallV175 && search.bestScore <= 0 && !onBlack) {
            search.trialLimit = std::clamp(search.trials + 72, 64, 128);
            search.deadlineMs = search.ElapsedMs() + 100;
            // Any contact with an own ball, thin ones first: something may drop.
            std::vector<const PBall*> own;
            for (const PBall& ball : ObjectBalls())
                if (IsCandidate(ball)) own.push_back(&ball);
            std::ranges::stable_sort(own, {}, [&](const PBall* b) { return LengthSq(b->P - Cue().P); });
            own.resize(std::min<size_t>(own.size(), 4));
            for (const PBall* ball : own) {
                const float away = Length(ball->P - Cue().P);
                if (away < 1e-4f) continue;
                const float grazing = std::asin(std::min(0.9999f, D / away)) * ToDegrees;
                Ghost* g = New(*ball, ball->P - Norm(ball->P - Cue().P) * D, ball->P, ball->P);
                g->Type = family::VerifiedContact;
                const ShotPlan basis = straightAt(g, 100);
                for (const float share : {-0.75f, 0.75f, -0.85f, 0.85f, -0.95f, 0.95f, -0.7f, 0.7f, -0.8f, 0.8f, -0.9f,
                                          0.9f, -0.6f, 0.6f, -0.4f, 0.4f, -0.2f, 0.2f, 0.0f}) {
                    if (!search.Budget() || search.bestScore >= Winning) break;
                    for (const float power : {100.0f, 70.0f, 40.0f}) consider(basis, share * grazing, power, 0, 0);
                }
            }
        }
    }

    if (search.bestScore <= LegalShot) { // nothing legal yet
        search.trialLimit = std::clamp(search.trials + 64, 128, 192);
        search.deadlineMs = search.ElapsedMs() + 100;
        const auto escape = [&](Ghost* ghost, float power) {
            ghost->Type = family::VerifiedEscape;
            return straightAt(ghost, power);
        };
        if (Ghost* contact = LegalContactV47(false)) {
            const ShotPlan basis = escape(contact, 65);
            for (const float power : {65.0f, 90.0f}) consider(basis, 0, power, 0, 0);
        }
        Ghosts kicks = VerifiedEscapeSeedsV65();
        kicks.resize(std::min<size_t>(kicks.size(), 8));
        for (Ghost* kick : kicks) {
            if (!search.Budget() || (MeasuredNineBallV175 && search.bestScore > LegalShot)) break;
            const ShotPlan basis = escape(kick, 70);
            for (const float degrees : {0.0f, -0.5f, 0.5f})
                for (const float power : {70.0f, 95.0f}) consider(basis, degrees, power, 0, 0);
        }
        for (int i = 1; i <= 120 && search.bestScore <= LegalShot && search.Budget(); ++i)
            consider(built, float(i / 2 * 3) * (i % 2 ? -1.0f : 1.0f), 85, 0, 0);
    }
    return search.Finish();
}

} // namespace bot
