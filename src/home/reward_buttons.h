#pragma once

#include "engine/ui/build.h"

#include <functional>

class HomeMenu;

// SLOTS, GOLDEN WHEEL, the pass and the full screen switch, in the home's corners. The last two keep to buttons of the
// menu, wherever the home's layout puts those: hence the late order.
class SGWMobileHomeButtons final : public engine::Component {
public:
    static constexpr int Order = 36000;
    explicit SGWMobileHomeButtons(const HomeMenu& menu) : menu(menu) {}

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

private:
    engine::Ref<engine::Object> AddIcon(const char* name, const char* title, const char* picture, engine::Vec2 at,
                                        std::function<void()> open);

    const HomeMenu& menu;
    engine::Ref<engine::Object> wheel, fullScreen, pass, selector;
    float turned = 0; // the wheel's picture, in degrees
};
