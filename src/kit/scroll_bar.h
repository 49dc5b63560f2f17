#pragma once

#include "engine/ui/widgets.h"

namespace kit {

// Beside a list: tells where in it one is, and can be dragged. It fills its object, and is away while all is seen.
class ScrollBar final : public ui::Component {
public:
    explicit ScrollBar(engine::Ref<ui::ScrollView> scroll) : scroll(scroll) {}
    void Awake() override;
    void LateUpdate() override;

private:
    void Follow(engine::Vec2 finger);
    float Length() const;

    engine::Ref<ui::ScrollView> scroll;
    engine::Ref<engine::Object> thumb;
};

} // namespace kit
