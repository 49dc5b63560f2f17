#pragma once

#include "engine/ui/widgets.h"

#include <functional>
#include <string>

// The hall behind the sign-in button, and behind the preloader that follows. The picture fills the whole screen,
// whatever its shape; everything on it keeps its proportions.
class LoginPage final : public engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void AskToSignIn(std::function<void()> begin);
    void ShowStatus(const std::string& text);
    void ShowLoading();                             // the mascot dances while the logo fills
    void FinishLoading(std::function<void()> then); // the logo is full for a moment

private:
    void LoadDanceAhead();
    engine::Ref<engine::Object> root, button, loading, notice;
    engine::Ref<ui::Text> status;
    engine::Ref<ui::Image> mascot, logo;
    std::vector<engine::Ref<engine::Sprite>> dance;
    float loadingSince = 0, fullSince = -1;
    std::function<void()> whenFull;
};
