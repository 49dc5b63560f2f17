#include "table/planner/search.h"

namespace bot {

using physics::Length;
using physics::LengthSq;

namespace {

constexpr float Winning = 500'000, GoodPot = 10'300; // scores

} // namespace

// From the likely to the desperate.
ShotPlan VantrelBotPlannerV23::SelectVerifiedShotV63(const ShotPlan& built)
{
    Search search(*this, built);
    search.trials = 1;
    search.bestScore = VerifyShotV63(built);
    // A frame is opened as planned: what a search finds instead pots a red by a hair, and the hand is off by more.
    if (built.Ghost->Type == family::SnookerBreak && search.bestScore > LegalShot) return search.Finish();
    if (built.Ghost->Type == family::Break) {
        VaryBreak(search);
    } else {
        VaryBuilt(search);
        TryClearPots(search);
        const bool isOnBlack = !IsNineBallV47 && !IsSnookerV47 && AiType == TypeBlack;
        if (!MeasuredNineBallV175 && search.bestScore <= 0 && !isOnBlack) TryAnyContact(search);
    }
    if (search.bestScore <= LegalShot) TryEscapes(search);
    return search.Finish();
}

void VantrelBotPlannerV23::VaryBreak(Search& search) const
{
    for (const float degrees : {0.0f, -0.2f, 0.2f, -0.5f, 0.5f, -1.0f, 1.0f, -1.8f, 1.8f, -2.6f, 2.6f})
        for (const float power : {100.0f, 90.0f, 80.0f}) search.Try(search.built, degrees, power, 0, 0.05f);
}

void VantrelBotPlannerV23::VaryBuilt(Search& search) const
{
    const ShotPlan& built = search.built;
    search.Try(built, 0, built.Power, 0, 0.05f);
    search.Try(built, 0, built.Power);
    const bool isPoorPot = search.bestScore > 0 && search.bestScore < GoodPot && built.Ghost->IdPocket >= 0;
    if (MeasuredNineBallV175 || !isPoorPot) return;
    for (const float screw : {-0.4f, 0.4f, -0.8f, 0.8f})
        for (const float english : {0.0f, -0.4f, 0.4f}) search.Try(built, 0, built.Power, english, screw);
}

void VantrelBotPlannerV23::TryClearPots(Search& search)
{
    const Ghosts pots = LegalClearPots();
    for (size_t i = 0; i < std::min(pots.size(), size_t(MeasuredNineBallV175 ? 4 : 8)) && search.Budget(); ++i) {
        pots[i]->Type = family::VerifiedPot;
        const ShotPlan basis = search.StraightAt(pots[i], PrecisionPotPowerV50(*pots[i]));
        search.Try(basis, 0, basis.Power);
        search.Try(basis, 0, basis.Power, 0, 0.05f);
        for (const float degrees : {-0.12f, 0.12f, -0.35f, 0.35f}) search.Try(basis, degrees, basis.Power);
        search.Try(basis, 0, basis.Power * 1.12f, 0, 0.05f);
    }
    if (!pots.empty()) return;
    for (const float degrees : {-0.12f, 0.12f, -0.35f, 0.35f, -0.7f, 0.7f})
        search.Try(search.built, degrees, search.built.Power);
}

// Any contact with an own ball, thin ones first: something may drop.
void VantrelBotPlannerV23::TryAnyContact(Search& search)
{
    search.trialLimit = std::clamp(search.trials + 72, 64, 128);
    search.deadlineMs = search.ElapsedMs() + 100;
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
        const ShotPlan basis = search.StraightAt(g, 100);
        for (const float share : {-0.75f, 0.75f, -0.85f, 0.85f, -0.95f, 0.95f, -0.7f, 0.7f, -0.8f, 0.8f, -0.9f, 0.9f,
                                  -0.6f, 0.6f, -0.4f, 0.4f, -0.2f, 0.2f, 0.0f}) {
            if (!search.Budget() || search.bestScore >= Winning) break;
            for (const float power : {100.0f, 70.0f, 40.0f}) search.Try(basis, share * grazing, power);
        }
    }
}

// Nothing legal yet: the nearest right ball, then cushions, then all around.
void VantrelBotPlannerV23::TryEscapes(Search& search)
{
    search.trialLimit = std::clamp(search.trials + 64, 128, 192);
    search.deadlineMs = search.ElapsedMs() + 100;
    if (Ghost* contact = LegalContactV47(false)) {
        contact->Type = family::VerifiedEscape;
        const ShotPlan basis = search.StraightAt(contact, 65);
        for (const float power : {65.0f, 90.0f}) search.Try(basis, 0, power);
    }
    Ghosts kicks = VerifiedEscapeSeedsV65();
    kicks.resize(std::min<size_t>(kicks.size(), 8));
    for (Ghost* kick : kicks) {
        if (!search.Budget() || (MeasuredNineBallV175 && search.bestScore > LegalShot)) break;
        kick->Type = family::VerifiedEscape;
        const ShotPlan basis = search.StraightAt(kick, 70);
        for (const float degrees : {0.0f, -0.5f, 0.5f})
            for (const float power : {70.0f, 95.0f}) search.Try(basis, degrees, power);
    }
    for (int i = 1; i <= 120 && search.bestScore <= LegalShot && search.Budget(); ++i)
        search.Try(search.built, float(i / 2 * 3) * (i % 2 ? -1.0f : 1.0f), 85);
}

} // namespace bot
