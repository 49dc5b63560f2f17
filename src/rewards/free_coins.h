#pragma once

#include "engine/ui/build.h"

#include <functional>
#include <limits>
#include <string>

// The coin at the home's left edge: every few hours it holds free coins. It wears a mark while they wait, is pale until
// then, and speaks through a bubble below.
class VRXFreeCoinsV1 final : public engine::Component {
public:
    explicit VRXFreeCoinsV1(const ui::Centre& place) : place(place) {}
    // What waits is given; else the player is told when it will.
    static void Collect(const std::function<void(const std::string&)>& tell);

    void Press() const { button->Get<ui::Button>()->Click(); }
    bool isQuiet = false;        // something else stands where its bubble would
    void BeginBubbleAt(float x); // or further right: keys stand before it

    void Awake() override;
    void Update() override;
    void OnApplicationFocus(bool hasFocus) override;

private:
    void Flash(const std::string& words);
    void ShowBubble(const std::string& words);
    void BuildBubble(const std::string& words);
    void FitBubble(float screen); // so wide

    ui::Centre place;
    engine::Ref<engine::Object> button, bubble;
    engine::Ref<engine::Material> pale;
    engine::Ref<ui::Text> amount;
    std::string bubbleSays;
    float messageUntil = 0, bubbleX = 0, bubbleBegins = -std::numeric_limits<float>::infinity();
};
