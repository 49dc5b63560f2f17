#pragma once

#include "match/core/match_types.h"

// Writes down how a match is framed, three times in its first seconds, so that the framing of two devices can be
// compared from their logs.
class VRXAndroidCameraAimProbeV2 final : public engine::Component {
public:
    explicit VRXAndroidCameraAimProbeV2(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void LateUpdate() override;
    static constexpr int Order = 32767; // when all stands where it is drawn

private:
    std::string Line() const;

    GameRebuildBootstrap& match;
    float nextLogAt = 0;
    int logsThisLevel = 0;
};
