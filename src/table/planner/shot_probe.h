#pragma once

#include "table/physics/simulation.h"
#include "table/planner/records.h"

#include <functional>
#include <vector>

namespace bot {

class VantrelBotPlannerV23;

// Plays a plan on a copy of the table, with the very rules by which balls roll, and says what it is worth: below
// nothing for a foul, around nothing for a legal miss, ten thousand for each pot, a million for the match. What remains
// tells how well the cue ball lies for the next one.
class VantrelBotShotProbeV63 final : private physics::BallEvents {
public:
    struct Seed {
        int number = 0, type = 0, value = 0; // as the planner's balls
        Vec2 position;                       // in the world
    };
    std::vector<Seed> Seeds;
    const physics::VRXTableWorld* Table = nullptr;
    float PixelWorld = 1, Radius = 1;
    int PowerStat = 8, AiType = -1, WinningBall = 0;
    bool NineBall = false, Snooker = false, ColourTarget = false, PoolBreak = false, SnookerBreak = false;
    int BlackPocket = -1; // where the black must go; -1: where the plan says
    bool RequireBlackPocket = false;
    bool KeepsBlackPocket = false;        // nobody may call another one later
    std::function<Vec2(float)> Direction; // of a plan's angle, in the world
    float AimError = 0;                   // of the hand that plays this shot, in radians

    // Takes the rules and the balls from a planner, and tries its shots for it: everybody his banks, experts all.
    void TryFor(VantrelBotPlannerV23& planner, const std::function<Vec2(const PBall&)>& placeOf);

    float Score(const ShotPlan& plan) { return Run(plan).score; }
    float ScoreSafetyV175(const ShotPlan& plan); // 9-ball: how hard it leaves things

    struct Outcome {
        bool legal = false, scratch = false, settled = false;
        int firstNumber = -1, scoringPots = 0;
        float score = -1e9f;
    };
    Outcome Run(const ShotPlan& plan);
    bool MeetsRightBallFirst(const ShotPlan& plan);
    bool LosesAtBlack(const ShotPlan& plan); // it falls or stays where it may not, or falls with the cue ball

private:
    void NameBlackPocket(const VantrelBotPlannerV23& planner, const ShotPlan& plan);
    bool Strike(const ShotPlan& plan); // false: there is nothing to play
    void HandlePocketedBall(int ball, int pocket) override;
    void HandleBallCollision(int moving, int struck, Vec2 normal) override;
    void HandleBallSurfaceCollision(int ball, Vec2 normal) override;

    bool Candidate(int ball) const;
    bool CountPots(const ShotPlan& plan, int& scoring, bool& wins) const; // false: a foul
    bool IsNext(int ball) const;
    bool Blocked(Vec2 from, Vec2 to, int ignored) const;
    float NextPotQuality() const;
    float NearestPocketInRadii() const;
    int LowestBall() const;
    Vec2 Cue() const { return motors[size_t(cue)].Position; }

    physics::BallSimulation simulation{*this};
    std::vector<physics::VantrelGlobalBallMotor> motors;
    std::vector<int> pottedAt;
    std::vector<bool> touchedRail;
    int cue = -1, first = -1, railCount = 0;
    bool railAfterContact = false;
};

} // namespace bot
