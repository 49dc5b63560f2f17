#pragma once

#include "engine/ui/widgets.h"

class PoolBootstrap;

// The game's first screen: a bar above the table, power and spin at its left, and the top players on a page below. The
// reference it was measured by has the same bar in other colours, another power bar and a menu of its own.
class FirstScreen final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(PoolBootstrap& game, bool isReference);
    FirstScreen(PoolBootstrap& game, bool isReference) : game(game), isReference(isReference) {}
    void Awake() override;
    void Update() override;

private:
    void AddBar();
    void AddControls();

    PoolBootstrap& game;
    const bool isReference;
    engine::Ref<engine::Object> root;
    engine::Ref<ui::Text> playerScore, botScore, timer, turn;
};
