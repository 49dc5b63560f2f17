#pragma once

#include "match/core/match_types.h"

// "PLAY!" under the face for the first two seconds of a turn that is played here, with two rings that run outwards.
class VRXMobileTurnPromptV3543 final : public engine::Component {
public:
    explicit VRXMobileTurnPromptV3543(GameRebuildBootstrap& match) : match(match) {}
    void OnGui() override;

private:
    GameRebuildBootstrap& match;
    float waitedUntil = -100; // for the server's word
    float room = 1;           // 0 to 1, for "PLAY!"
};
