#pragma once

#include "engine/ui/widgets.h"

#include <array>
#include <functional>

// Winner points, coins and gold at the upper right of the home. Each pill is as long as its number needs.
class BalancePills final : public engine::Component {
public:
    explicit BalancePills(std::function<void(bool gold)> more) : more(std::move(more)) {} // what a plus leads to
    void Awake() override;
    void Update() override;
    void Colour(size_t pill, const engine::Color& color) { pills[pill].number->color = color; }

private:
    struct Pill {
        engine::Ref<engine::Object> whole, bar, emblem, cap;
        engine::Ref<ui::Text> number;
        float capWidth = 0;
    };
    void Reflow();

    const std::function<void(bool gold)> more;
    std::array<Pill, 3> pills;
    engine::Subscription changed;
    float nextLook = 0, swelledAt = -100;
    int64_t shownOnTheWay = 0;
};
