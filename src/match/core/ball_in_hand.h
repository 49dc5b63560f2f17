#pragma once

#include "match/core/match_types.h"
#include "table/physics/white_in_hand.h"

// After a foul the other side may lay the cue ball where it likes: anywhere on the table, in snooker inside the D. A
// finger picks it up and puts it down as often as wanted, until the stroke. While it has not been put down once,
// nothing else can be done.
class BallInHand {
public:
    explicit BallInHand(GameRebuildBootstrap& match) : match(match) {}

    void BeginCueBallInHand(MatchTurn side, bool resetPosition);
    void EndCueBallInHand();
    void EndUnlessOf(MatchTurn side);
    bool IsCueBallInHand() const { return inHand; }
    bool IsPlacementUnfinished() const { return inHand && (!confirmed || dragging); }

    bool HandleCueBallInHandInput(); // true: the frame's touch was for the cue ball
    void UpdateCueBallInHandVisual();

    physics::WhiteInHand Places() const; // where the rules let it lie
    Vec2 ClampCueBallPoint(Vec2 wanted) const;
    Vec2 FindClearCueBallPoint(Vec2 wanted) const;
    void MoveCueBallInHand(Vec2 position); // stays where it is when the place is taken

private:
    bool IsClear(Vec2 position) const;
    bool AimsAlready(Vec2 screen, Vec2 world) const;
    bool TakesCueBall(Vec2 screen, Vec2 world);
    bool IsDoubleTap(Vec2 screen, Vec2 world);
    void PutDown();

    GameRebuildBootstrap& match;
    MatchTurn owner = MatchTurn::Player;
    bool inHand = false, dragging = false, confirmed = false;
    int finger = -1;
    float lastTapAt = -100;
    Vec2 lastTapScreen{0, 0};
    Ref<SpriteRenderer> arrows;
};
