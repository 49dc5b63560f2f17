#pragma once

#include "match/core/match_types.h"

struct LocalPose;

// Cloth and frame as one piece. The cushions lie on the drawn ones, so they follow, and the balls with them.
class WholeTable {
public:
    WholeTable();
    bool CanMove() const; // the tables of the first and the last two levels stand as they are
    Ref<Object> Cloth() const;
    void Place(const LocalPose& cloth);
    LocalPose Packaged() const; // where the cloth stands unless an author has moved it
    void Save() const; // for the level

private:
    const Ref<GameRebuildBootstrap> match;
};
