#pragma once

#include "engine/core/routine.h"
#include "match/core/match_types.h"

#include <functional>
#include <map>

struct PocketClothCoverV1;

// A ball falls in: it rolls on over the hole, knocks against its far side with a thud, comes back and slides under the
// cloth, smaller and darker. An object ball then goes to its side's tray; the cue ball waits until the table is quiet
// and comes back. The opponent's ball drops as his device shows it, as long as pictures of it come.
class PocketDrop {
public:
    explicit PocketDrop(GameRebuildBootstrap& match) : match(match) {}

    void StartPocketDrop(const Ref<PrototypeBall>& ball, int pocket);
    bool IsAnyBallFalling() const;                  // that can be seen; the cue ball doesn't count
    void StopPocketDrop(const PrototypeBall& ball); // it is wanted on the table again

private:
    struct Hole {
        Vec2 mouth{0, 0}, inside{0, 0}; // its middle, and where a ball rests under the cloth
        float radius = 0;
    };
    engine::Routine AnimateSourcePocketDropV1001(Ref<PrototypeBall> ball, Hole hole);
    engine::Routine AnimateRealisticPocketDropV1(Ref<PrototypeBall> ball, Vec2 velocity, Hole hole);
    engine::Routine RollAndKnock(Ref<PrototypeBall> ball, Vec2 velocity, Hole hole, PocketClothCoverV1& cover);
    engine::Routine FollowShooter(Ref<PrototypeBall> ball, Vec2 velocity, Hole hole, PocketClothCoverV1& cover);
    float HardnessOf(Vec2 velocity) const; // 0 to 1
    float Slowdown() const;
    engine::Routine MovePocketSourceUnderClothV9(Ref<PrototypeBall> ball, MatchTurn tray);
    engine::Routine ReturnCueBall(Ref<PrototypeBall> ball);
    // Shows the share of the time that has passed, frame by frame, unless somebody puts the ball back on the table.
    static engine::Routine Play(Ref<PrototypeBall> ball, float seconds, std::function<void(float)> show);

    GameRebuildBootstrap& match;
    std::map<int, engine::RoutineHandle> drops; // by ball number
};
