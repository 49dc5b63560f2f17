#pragma once

#include "match/core/match_types.h"
#include "wire/bot_strength.h"

#include <memory>
#include <optional>
#include <vector>

struct BotMind;
namespace bot {
class VantrelBotPlannerV23;
struct Sight;
} // namespace bot

// The computer's turn. It thinks on another thread, turns the cue to its aim like a person, a little too far and back
// again, and strikes. If anything goes wrong it still strikes: a turn never hangs. A match without a server has simpler
// players; in one with a server that plans, and is asked again after a lost link.
class BotTurn {
public:
    explicit BotTurn(GameRebuildBootstrap& match);
    ~BotTurn();

    PerSide<bool> playedByComputer{false, false};
    PerSide<BotStrength> botStrength{BotStrengthOn(1), BotStrengthOn(1)};
    bool computerHasCueBallInHand = false;
    // Off where time is simulated: the plan is then there in the same frame, the same in each run, for its tries are
    // counted and not timed.
    static inline bool ThinksOnAnotherThread = true;
    static inline bool PlaysBothSides = false; // for watching and measuring

    void ResetBotTurn() { phase = Phase::Idle; }
    bool IsOffline() const;
    bool IsPlacingCueBall() const;
    // Tells a planner of the balls as they lie and of what the rules ask for. False when there is nothing to play.
    bool DescribeTable(bot::VantrelBotPlannerV23& planner) const;
    void UpdateOpponentTurn();
    // For measurements: how long each plan took, in milliseconds.
    std::vector<float> planningMs;

private:
    enum class Phase { Idle, Awaiting, Placing, Thinking, Aiming, Offline, Elsewhere };
    void BeginBotTurn();
    void ChooseCueBallPlace();
    bool KnowsCueBallPlace();
    void CarryCueBall();
    void Think(float preDelayMs);
    std::optional<bot::Sight> LookAtTable() const;
    bool FeedPlanner();
    void AimAndStrike();
    void CallBlackPocket();
    void Strike(Vec2 direction, float power, Vec2 spin);
    void StrikeNearestBall();
    Vec2 WayToNearestBall() const; // that may be met; without one, where the cue points
    void TakeToldStroke();
    void AimAsTold(float preDelayMs);
    void BeginOfflineTurn();
    void PlayOffline();
    Vec2 DirectionOf(float angle) const; // of an angle in the table's pixels
    float AngleOf(Vec2 direction) const;
    Vec2 SpotInD() const; // for the white that it has in hand

    GameRebuildBootstrap& match;
    Phase phase = Phase::Idle;
    float turnBeganAt = 0, phaseBeganAt = 0, carrySeconds = 0;
    Vec2 carriedFrom{0, 0}, carriedTo{0, 0};
    float awake = 0; // how long it has had this turn, without the time that the game stood still
    std::unique_ptr<BotMind> mind;
};
