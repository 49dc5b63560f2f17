#pragma once

#include "engine/core/object.h"

#include <optional>

// The page below the table: its top players come up with the wheel, or with a finger from the lower edge.
class PoolGameLowerPage final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    void FollowFinger();
    engine::Ref<engine::Object> content;
    float targetOffset = 0, currentOffset = 0;
    struct Scroll {
        engine::Vec2 start, last;
        bool locked = false;
    };
    std::optional<Scroll> scroll;
};
