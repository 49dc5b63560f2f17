#pragma once

#include "table/planner/planner.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace bot {

inline constexpr float FailedShot = -1e9f, LegalShot = -1e8f; // a score above the second is a legal shot

// Shots that are tried out on a copy of the table, within a number of trials and some milliseconds. Trials never change
// anything but the clock.
struct VantrelBotPlannerV23::Search {
    VantrelBotPlannerV23& planner;
    const ShotPlan& built;
    int trials = 0, trialLimit = 64, freeTrials = 8; // these run whatever the time is
    long deadlineMs = 120;
    ShotPlan best;
    float bestScore = FailedShot;

    Search(VantrelBotPlannerV23& planner, const ShotPlan& built) : planner(planner), built(built), best(built) {}

    long ElapsedMs() const
    {
        using namespace std::chrono;
        return long(duration_cast<milliseconds>(steady_clock::now() - started).count());
    }
    bool Budget() const
    {
        return trials < trialLimit && (trials < freeTrials || !planner.WatchesClock || ElapsedMs() < deadlineMs);
    }

    // The built plan with another aim, power and screw.
    ShotPlan Variation(const Ghost* ghost, float angle, float power, float english, float screw) const
    {
        ShotPlan plan = built;
        plan.Ghost = ghost;
        plan.AngleRad = angle;
        plan.DeltaAngleRad = WrapAngle(angle - built.StartAngleRad);
        plan.Power = power;
        plan.English = english;
        plan.Screw = screw;
        plan.UseSpin = std::abs(english) + std::abs(screw) > 0.0001f;
        return plan;
    }
    void Keep(const ShotPlan& plan, float score)
    {
        if (score <= bestScore) return;
        best = plan;
        bestScore = score;
    }
    float AngleTo(Vec2 p) const { return std::atan2(p.y - planner.Cue().P.y, p.x - planner.Cue().P.x); }
    ShotPlan StraightAt(const Ghost* ghost, float power) const
    {
        return Variation(ghost, AngleTo(ghost->Position), power, 0, 0);
    }
    // Plays the basis with another aim, power and spin, and keeps what is better than all before.
    void Try(const ShotPlan& basis, float degrees, float power, float english = 0, float screw = 0)
    {
        if (!Budget()) return;
        const ShotPlan plan = Variation(basis.Ghost, basis.AngleRad + degrees * Pi / 180,
                                        std::clamp(power, 40.0f, 100.0f), english, screw);
        ++trials;
        Keep(plan, planner.VerifyShotV63(plan));
    }
    ShotPlan Finish()
    {
        best.PhysicsVerifiedV63 = bestScore > LegalShot;
        best.VerifiedScoreV63 = bestScore;
        best.VerificationTrialsV63 = trials;
        return best;
    }

private:
    std::chrono::steady_clock::time_point started = std::chrono::steady_clock::now();
};

} // namespace bot
