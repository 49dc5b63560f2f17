#pragma once

#include "engine/core/object.h"

#include <functional>

// A button whose gift waits to be taken beats and wears a mark.
class WaitingMark final : public engine::Component {
public:
    explicit WaitingMark(std::function<bool()> waits) : waits(std::move(waits)) {}
    void Awake() override;
    void Update() override;

private:
    std::function<bool()> waits;
    engine::Ref<engine::Object> mark;
};
