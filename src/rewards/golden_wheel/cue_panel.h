#pragma once

#include "engine/ui/build.h"
#include "wire/golden_wheel.h"

#include <array>

// The cue that the gems lead to: how it looks, what it can and what it costs in the shop.
class WheelCuePanel final : public engine::Component {
public:
    void Awake() override;
    void Update() override;
    void Show(const SGWWheelState& state);

private:
    engine::Ref<engine::Sprite> Picture() const; // as it looks now; none while it is on its way

    SGWWheelState cue;
    engine::Ref<engine::Object> priceCoin, battery;
    engine::Ref<ui::Text> name, price, charge;
    engine::Ref<ui::Image> picture, shadow;
    std::array<std::array<engine::Ref<ui::Image>, 8>, 3> ratings; // aim, power, spin
};
