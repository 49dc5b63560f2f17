#pragma once

#include "engine/ui/widgets.h"

class TypedText;

// A greeting that is typed letter by letter into a white bubble, anew whenever the league is shown.
class WeeklyWelcome final : public engine::Component {
public:
    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override; // the next letter stands by then

private:
    void Fit(); // the bubble round what is typed

    engine::Ref<engine::Object> bubble;
    engine::Ref<ui::Text> text;
    engine::Ref<TypedText> typing;
    std::string spoken; // the language
    size_t shown = 0;   // bytes
    float width = 0;    // of all of it
};
