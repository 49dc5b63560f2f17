#pragma once

#include "engine/ui/widgets.h"

#include <string>

// A greeting that is typed letter by letter into a white bubble, anew whenever the league is shown.
class WeeklyWelcome final : public engine::Component {
public:
    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    void Show(size_t end);

    engine::Ref<engine::Object> bubble;
    engine::Ref<ui::Text> text;
    std::string message; // in the player's language
    size_t typed = 0;    // bytes
    float nextAt = 0;
};
