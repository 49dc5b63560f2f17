#pragma once

#include "engine/ui/build.h"

// Which of the three slot machines?
class SGWSlotSelectorV1 final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(); // on a canvas of its own, which closing destroys
    void Awake() override;
};
