#pragma once

#include "engine/core/component.h"
#include "match/core/match_types.h"

// A moment after a match has opened it writes down where the top row's stars, cups and keys stand on this screen, for
// whoever looks into a player's trouble with them.
class VRXTopHudIconLayoutV2 final : public engine::Component {
public:
    static constexpr int KeptReports = 5;
    explicit VRXTopHudIconLayoutV2(const GameRebuildBootstrap& match) : match(match) {}
    void Start() override { StartRoutine(Report()); }

private:
    engine::Routine Report();
    const GameRebuildBootstrap& match;
};
