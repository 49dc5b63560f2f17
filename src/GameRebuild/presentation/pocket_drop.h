#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/core/routine.h"

#include <map>

// A ball falls in: it rolls on over the edge, darkens and shrinks under the cloth, and lands with a thud. An object
// ball then goes to its side's tray; the cue ball waits until the table is quiet and comes back.
class PocketDrop {
public:
    explicit PocketDrop(GameRebuildBootstrap& match) : match(match) {}

    void StartPocketDrop(const Ref<PrototypeBall>& ball, int pocket);
    void StopPocketDrop(const PrototypeBall& ball); // it is wanted on the table again

private:
    engine::Routine Drop(Ref<PrototypeBall> ball, Vec2 hole);
    float ThudVolume(float speed) const;
    engine::Routine ReturnCueBall(Ref<PrototypeBall> ball);
    GameRebuildBootstrap& match;
    std::map<int, engine::RoutineHandle> drops; // by ball number
};
