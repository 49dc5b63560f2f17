#pragma once

#include "engine/ui/widgets.h"

// The way to the pass, on an object of 272 x 80 units: a gold plate with a navy inside. A badge tells that a
// reward waits, or that a new day has brought missions.
class PassButton final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    engine::Ref<engine::Object> badge, page;
    bool wasOpen = false;
    float nextLook = 0;
};
