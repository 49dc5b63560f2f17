#pragma once

#include "match/core/match_types.h"

#include <map>

// A green ring closes in on every ball that may be hit first, over and over, for as long as it may.
class VantrelPlusLegalBallHintV11610 final : public engine::Component {
public:
    static constexpr int Order = 32000;
    explicit VantrelPlusLegalBallHintV11610(GameRebuildBootstrap& match) : match(match) {}
    void LateUpdate() override;

private:
    struct Ring {
        Ref<SpriteRenderer> line;
        float startedAt = 0; // each has a clock of its own, from when its ball became legal
        float widest = 0;
    };
    bool V11610ShouldShowDonorLegalBallHint(const PrototypeBall& ball) const;
    float WidestRing(const PrototypeBall& ball) const;
    Ring& RingOf(const PrototypeBall& ball);

    GameRebuildBootstrap& match;
    std::map<int, Ring> rings; // by ball number
};
