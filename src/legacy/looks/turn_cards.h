#pragma once

#include "match/core/match_types.h"

#include <vector>

// The older cards of both players: a bar with the name, a frame for the face behind it, and around the face of the side
// to play a square that uncovers with its clock. Today's top row is away meanwhile.
class VRXTurnHudExactArtDriverV6 final : public engine::Component {
public:
    static constexpr int Order = 32000;

    explicit VRXTurnHudExactArtDriverV6(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    struct Card {
        Ref<SpriteRenderer> bar, face, frame;
        Ref<engine::WorldText> name, clock;
    };
    void UpdateMask(float remaining);

    GameRebuildBootstrap& match;
    Ref<Object> root;
    PerSide<Card> cards;
    Ref<SpriteRenderer> activeFrame;
    Ref<Texture> mask;
    std::vector<float> clockwise; // of each pixel, from above: 0 to 1
    float maskRemaining = -1;
};

// A large number over the table counts the last seven seconds of a turn.
class LargeTurnCountdownV8 final : public engine::Component {
public:
    explicit LargeTurnCountdownV8(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    GameRebuildBootstrap& match;
    Ref<engine::WorldText> number;
};

// The whole seconds left of a turn's last five; 0 at any other time.
int LastFiveSeconds(const GameRebuildBootstrap& match);
