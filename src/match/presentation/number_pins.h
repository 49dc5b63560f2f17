#pragma once

#include "match/core/match_types.h"

// While Space is held, a pin with its number and colour stands over each ball in play. It pops up and away again.
class PoolDonorNumberPreviewV1053 final : public engine::Component {
public:
    static constexpr int Order = 32000; // after the balls
    static void Boot();
    void Update() override;
    void LateUpdate() override;

    static Color DonorColor(int ballNumber, int snookerValue);

private:
    struct Marker {
        Ref<PrototypeBall> ball;
        Ref<Object> root; // goes with its scene
        float anim = 0;   // 0 away, 1 up
    };
    void CreateMarkers();
    static Ref<Object> CreatePin(const PrototypeBall& ball);
    bool Animate(Marker& marker) const; // false once it is away

    std::vector<Marker> markers;
    bool preview = false;
};
