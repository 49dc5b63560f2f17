#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/math.h"

#include <string>

class PoolBall;
class PoolBootstrap;

enum class BallGroup : uint8_t { Open, Solids, Stripes };
BallGroup Opposite(BallGroup group);

// Whose turn it is, what was a foul, and who has won. It also plays the practice opponent, who strikes straight at the
// nearest ball, and runs the clock of a turn.
class PoolLevelOneTurnController final : public engine::Component {
public:
    PoolLevelOneTurnController(PoolBootstrap& game, bool twoPlayers) : twoPlayers(twoPlayers), game(game) {}
    static BallGroup GroupOf(int number);

    void Awake() override;
    void Update() override;

    const bool twoPlayers;
    bool playerTurn = true, matchOver = false, playerWon = false;
    float turnRemaining = 40;
    BallGroup playerGroup = BallGroup::Open;
    std::string Score(bool player) const; // balls potted of the own group; in the end who won
    // As all screens show them.
    std::string Clock() const;
    engine::Color ClockColor() const;
    std::string TurnText() const;

private:
    BallGroup GroupToPlay() const;
    int CountRemaining(BallGroup group) const;
    bool IsLegalFirstHit(int number, BallGroup group) const;
    void ResolveShot();
    void PassTurn(bool ballInHand);
    void HandOver();
    engine::Routine PlayBot();
    engine::Ref<PoolBall> ChooseBotTarget() const;

    PoolBootstrap& game;
    engine::Subscription begins, ended;
    bool breakShot = true;
    std::string message; // how the match ended
    int leftBeforeShot[3] = {99, 7, 7};
};
