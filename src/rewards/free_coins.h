#pragma once

#include "engine/ui/build.h"

#include <string>

// The coin at the home's left edge: every few hours it holds free coins. It beats and wears a badge while they wait,
// and speaks through a bubble below.
class VRXFreeCoinsV1 final : public engine::Component {
public:
    explicit VRXFreeCoinsV1(const ui::Centre& place) : place(place) {}
    void Awake() override;
    void Update() override;
    void OnApplicationFocus(bool hasFocus) override;

private:
    void OnPressed();
    void Flash(const std::string& words);
    void ShowBubble(const std::string& words);

    ui::Centre place;
    engine::Ref<engine::Object> button, badge, bubble;
    engine::Ref<ui::Text> amount;
    std::string bubbleSays;
    float messageUntil = 0, bubbleX = 0;
};
