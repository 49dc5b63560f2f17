#pragma once

#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"

// Lies over a match that opens until its table stands, and an online one until the server has begun it:
// nobody sees a table being built, or one that he can't play at yet. It shows what the screen showed last, or a plain
// dark blue where no screen came before.
class MatchCover final : public engine::Component {
public:
    static void Install();
    static bool IsUp();
    // The button in the picture that still works, while the other player is awaited.
    static void LetCancel(const engine::Object& button);

    void Update() override;
    void OnDestroy() override;

private:
    void Show(const std::string& scene);
    void BuildCancel();
    void Hide(const std::string& why); // its picture still fades
    void Fade();
    void Clear();
    void TellEnd(const std::string& why) const;
    const char* ReasonToGo(); // none: it stays
    bool IsOpponentShown() const;

    engine::Ref<ui::Canvas> canvas;
    engine::Ref<engine::RenderTarget> picture;
    std::string scene;
    double shownAt = 0;
    float goneAt = 0;
    int tableFrames = 0;
    static inline engine::Rect cancel; // pixels from the lower left; empty: none
};
