#pragma once

#include "GameRebuild/match/match_types.h"

// Tells why an online match stands still: a small plate while the link may soon be back, and after that, or when the
// server gives the match up, a screen with a way home. It closes by itself when the match goes on.
class LinkNotice final : public engine::Component {
public:
    static bool BlocksGameplayInput(); // the screen, not the plate
    void OnGui() override;

private:
    void DrawPlate(const char* text) const;
    void DrawScreen(const std::string& reason) const;
};
