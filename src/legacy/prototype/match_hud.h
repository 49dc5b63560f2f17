#pragma once

#include "engine/ui/widgets.h"

class PoolBootstrap;

// The upright screen of 760 x 800 units: names and faces above the table, power at its right, spin and buttons below.
class PoolVideoMatchedGameplay final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(PoolBootstrap& game);
    explicit PoolVideoMatchedGameplay(PoolBootstrap& game) : game(game) {}
    void Awake() override;
    void Update() override;

private:
    struct Side {
        engine::Ref<ui::Text> score, group;
        engine::Ref<ui::Image> border;
    };
    engine::Ref<ui::Text> AddNameBar(const char* name, const std::string& value, float x, engine::Anchor alignment);
    Side AddAvatar(const char* name, const char* picture, float x, bool isPlayer);
    void AddScore();
    void AddButtons();

    PoolBootstrap& game;
    engine::Ref<engine::Object> root;
    engine::Ref<ui::Text> timer, turn, sound, wins, coins;
    Side player, opponent;
};
