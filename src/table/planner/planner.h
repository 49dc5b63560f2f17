#pragma once

#include "table/planner/records.h"

#include <deque>
#include <functional>
#include <random>
#include <span>
#include <vector>

namespace physics {
class VRXTableGeometry;
}
namespace rules {
struct TableView;
}

namespace bot {

struct Sight;

// Chooses the computer opponent's shot on a table that it is told of, without touching the match. Fill the fields, then
// ask `PlanShot`. It remembers nothing from plan to plan but its dice.
//
// Two things hold it together that one doesn't see: limits are written so that an impossible angle (NaN) fails every
// comparison, and the five flags that the choice of a shot leaves behind steer its power and spin.
class VantrelBotPlannerV23 {
public:
    static constexpr int TypeOpen = -1, TypeBlack = 8, NoUid = -9999;

    // The table.
    void SetTable(const physics::VRXTableGeometry& geometry, float ballRadiusPx);
    std::vector<Hole> Holes; // those that may be aimed at: one alone when the black must go there

    // The balls, the cue ball first, and the rules' view of them.
    std::vector<PBall> Balls;
    int AiType = TypeOpen; // the class that must be hit first
    int WrongType = 2;
    int WinningBall = 0; // of 9-ball and its like
    bool SnookerColourTarget = false, OppositePocketBlackStage = false;
    bool IsSnookerV47 = false, IsNineBallV47 = false, OpeningBreakV47 = false;

    bool Look(const Sight& sight); // fills in all of this; false: there is nothing to play
    // Takes both from the rules, and how people play on that level; after `SetTable`.
    void FollowRules(const rules::TableView& table, int level, int accountLevel);
    static int ClassOf(int ball, const rules::TableView& table);

    // Who plays.
    int BotSpinStat = 4, BotPowerStat = 8; // of the cue, 0 to 8
    int TourLevelV47 = 0, BotRank = 0;     // the venue's level, the player's skill up to 65
    bool EliteAttackV62 = false, MeasuredNineBallV175 = false;
    bool ExpertV47() const { return TourLevelV47 >= 11 && TourLevelV47 <= 16; }

    // Play a plan on a copy of the table and judge it; without them nothing is tried out.
    std::function<float(const ShotPlan&)> VerifyShotV63, VerifySafetyShotV175;

    // Plays a plan as far as the cue ball's first contact; without it nobody banks.
    std::function<bool(const ShotPlan&)> MeetsRightBallFirst;
    // Whether a plan would drop the black where it loses the match, or leave it there in the jaws.
    std::function<bool(const ShotPlan&)> LosesAtBlack;

    bool WatchesClock = true; // else only the number of tries ends a search: the same plan on a slow device

    ShotPlan PlanShot(float startAngle, float preDelayMs);
    ShotPlan PlanNormalShot(float startAngle) { return PlanShot(startAngle, float(RandInt(600, 1200))); }
    ShotPlan BuildShot(const Ghost* ghost, float startAngle, float preDelayMs);
    void TakeTime(ShotPlan& plan, float startAngle, float preDelayMs); // to turn the cue there, as a person would
    static void SpinAt(const ShotPlan& plan, float progress, float& english, float& screw);

    // With the cue ball in hand: where to put it, and for which pot, if there is one. Then that pot.
    Ghost PlaceCueBall();
    ShotPlan PlanPlacedShot(const Ghost& pot, float startAngle, float preDelayMs);
    Ghost GetBallInHandGhostBall();
    Vec2 RandomFreeCuePoint();
    float BallInHandStartDelayMs() { return float(RandInt(600, 1000)) * 0.35f; }
    float BallInHandAimDelayMs() { return float(RandInt(150, 300)); }

    void Seed(uint32_t seed) { dice.seed(seed); }
    const std::deque<Ghost>& Considered() const { return ghosts; } // everything that the last plan looked at

protected: // an earlier player chooses among the same shots
    using Ghosts = std::vector<Ghost*>;
    struct CastResult {
        int HitBallIdx = -1;
        int HitBallType = 0;
        bool HitWall = false;
        Vec2 Pos;
    };
    struct Spin {
        float english = 0, screw = 0;
        bool Any() const { return english != 0 || screw != 0; }
    };
    struct Search; // of shots that are tried out

    // Geometry.
    const PBall& Cue() const { return Balls.front(); }
    bool IsCandidate(const PBall& ball) const;
    const PBall* FindBall(int uid) const;
    std::span<const PBall> ObjectBalls() const { return std::span(Balls).subspan(1); }
    bool LineHit(Vec2 p, const Seg& s) const;
    bool CapsuleHitV63(Vec2 a, Vec2 b, const Seg& line) const;
    bool IsBallOnPosition(Vec2 a, Vec2 b) const;
    bool PointFreeV26(Vec2 p, int ignoreUid1, int ignoreUid2) const;
    bool PathNearPocketV26(Vec2 a, Vec2 b, float radius) const;
    float CutDegreesV27(const Ghost& g) const;
    Vec2 MirrorPoint(int wall, Vec2 p) const;
    CastResult Cast(Vec2 from, Vec2 direction, float distance, int ignored1, int ignored2) const;
    CastResult CastFromTo(Vec2 from, Vec2 to, int ignored1, int ignored2) const;
    float FreeWay(Vec2 from, Vec2 direction, int ignored1, int ignored2) const;
    bool IsAmid(Vec2 p) const; // away from all cushions
    bool IsOpenWay(Vec2 a, Vec2 b, int ignored1, int ignored2) const;
    bool Obstacle(Vec2 a, Vec2 b, int ignored1, int ignored2 = NoUid) const;
    void ObstacleFastV63(Vec2 a, Vec2 b, int ignored1, int ignored2, bool& ball, bool& wall) const;
    float RailMarginPenaltyV26(Vec2 p) const;

    // Candidates.
    Ghost* New(const PBall& ball, Vec2 position, Vec2 aimSpot, Vec2 ballToHit, int pocket = -1);
    Ghost* GetGhostBall();
    Ghost* Choose(Ghost* ghost, std::string_view type, bool& flag);
    Ghosts GetGhostBalls();
    Ghosts GetGhostBallsByAngle(const Ghosts& all) const;
    Ghosts GetGhostBallsNoCueBlock(const Ghosts& all) const;
    Ghosts GetGhostBallsNoBallHoleBlock(const Ghosts& all) const;
    Ghosts LegalClearPots(); // cheapest first
    Ghosts GetGhostBallsNoCueBlockGoodBallLock(const Ghosts& all);
    Ghosts GetGhostBallsNoAngleNoCueBlock(Vec2 cue);
    Ghosts GetBallsCloseToHoles();
    Ghosts GetGhostBalls2BallPot(const Ghosts& all);
    Ghosts GetGhostBallsFromCushionPot(const Ghosts& all);
    Ghosts GetGhostBallFromCushion();
    Ghosts VerifiedEscapeSeedsV65();
    bool IsPoolBreakRackV27() const;
    Ghost* BuildBreakGhostV27();
    Ghost* PickBestClearShotV26(const Ghosts& list) const;
    Ghost* PickShortestGhostV26(const Ghosts& list) const;
    bool IsSafeBank(Ghost& bank);
    Ghost* LastResort();

    // Rules and position.
    int FirstContactUidV47(Vec2 direction) const;
    bool LegalFirstContactV47(Vec2 direction, int targetUid) const;
    Ghost* LegalContactV47(bool snookerBreak);
    bool IsNextPositionCandidateV47(const PBall& ball, const Ghost& current) const;
    float QuickPotCostV47(const Ghost& g) const;
    float CurrentPotScoreV26(const Ghost& g) const;
    bool TryFindNextPositionTargetV26(const Ghost& current, Vec2& target, float& cost) const;
    float SourceInitialSpeedV26(float power) const;
    float SpeedAtContact(float power, float distance) const; // 0 when the ball stops before
    float ObjectPotTravelV50(const Ghost& g, float power) const;
    Vec2 PostContactVectorV26(const Ghost& g, Spin spin) const;
    float PredictedPathPenaltyV26(const Ghost& g, Vec2 end) const;
    Vec2 SafeStopTargetV26(const Ghost& g) const;
    float OpponentEasyLeavePenaltyV1(Vec2 cueEnd) const;

    // Power and spin.
    float CalculateDistance(const Ghost& g) const;
    float HumanPowerV27(const Ghost& g, float legacyPower) const;
    float PrecisionPotPowerV50(const Ghost& g) const;
    Spin TacticalSpinV26(const Ghost& g, float power);
    bool ProfessionalSpinV50(const Ghost& g, float& power, Spin& spin) const;
    Spin BreakSpinV27();
    Vec2 WantedEnd(const Ghost& g) const;

    ShotPlan SelectVerifiedShotV63(const ShotPlan& built);
    void VaryBreak(Search& search) const;
    void VaryBuilt(Search& search) const;
    void TryClearPots(Search& search);
    void TryAnyContact(Search& search);
    void TryEscapes(Search& search);
    ShotPlan SparingBlack(const ShotPlan& plan);
    ShotPlan SelectMeasuredNineBallV175(const ShotPlan& built);

    // Dice. Both bounds are included.
    double Rand() { return std::uniform_real_distribution<double>(0, 1)(dice); }
    double RandIntD(double a, double b) { return std::floor((b - a + 1) * Rand()) + a; }
    int RandInt(int a, int b) { return int(RandIntD(a, b)); }
    template <class List>
    auto& AnyOf(List& list)
    {
        return list[size_t(Rand() * double(list.size()))];
    }
    float RandomSpin(float half);

    float R = 20, D = 40; // a ball's radius and diameter
    std::vector<Seg> Rails, Jaws;
    float TopY = 0, BottomY = 0, LeftX = 0, RightX = 0;
    std::deque<Ghost> ghosts; // all of the running plan
    bool isFromCushion = false, potFromCushion = false, ballWithBallPot = false, isNoAimedShot = false,
         isClearShot = false;
    std::mt19937 dice{std::random_device{}()};
    mutable std::vector<int> nearBalls; // of the running cast
    mutable std::vector<const Seg*> nearWalls;
};

// How far off a player of some skill aims at most, to either side, beside what the planner itself misses by.
float MostAimError(int skillPercent); // radians

// The shortest arithmetic that all of the planner shares.
float AngleBetween(Vec2 a, Vec2 b); // radians, NaN for a vector without length
Vec2 Norm(Vec2 v);                  // zero for one without length
float WrapAngle(float v);           // from -pi on, below pi
float DistanceToSegment(Vec2 p, Vec2 a, Vec2 b);
float RollingTravel(float speed); // how far a ball rolls, in pixels
inline constexpr float ToDegrees = 57.29578f, Pi = 3.14159265f;

} // namespace bot
