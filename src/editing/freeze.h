#pragma once

#include "engine/core/ref.h"

class GameRebuildBootstrap;

// While it lives, time and the match stand still. Then both go on where they were, the turn's clock too.
class Freeze {
public:
    Freeze();
    ~Freeze();
    Freeze(const Freeze&) = delete;

    void FitToScreen() const; // its size has changed: the match lays itself out again

private:
    float scaleBefore;
    engine::Ref<GameRebuildBootstrap> match; // only one that ran
};
