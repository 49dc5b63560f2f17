#pragma once

#include "match/core/match_types.h"

// Tells why an online match stands still: a small plate while the link, or the opponent, may soon be back, and after
// that, or when the server gives the match up, a screen with a way home. It closes by itself when the match goes on.
// Of an opponent who has left for good the strip at the lower edge tells: for the player goes on.
class LinkNotice final : public engine::Component {
public:
    explicit LinkNotice(const GameRebuildBootstrap& match) : match(match) {}
    static bool BlocksGameplayInput();   // the screen, not the plate
    const char* WhyNothingMoves() const; // none: it does
    void Awake() override;
    void OnGui() override;
    void Update() override;

private:
    void DrawPlate(const char* text) const;
    void BuildScreen(const std::string& reason);

    const GameRebuildBootstrap& match;
    Ref<Object> screen;
    std::string told; // why nothing goes on
};
