#pragma once

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"

#include <string>

class GameRebuildBootstrap;

// The player's celebrations beside the table: a tap sets one off. It is only played once the server has taken it from
// the account; one that was taken and that nobody saw stays the player's.
class VantrelCelebrationSelectorV1 final : public engine::Component {
public:
    explicit VantrelCelebrationSelectorV1(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    bool HudItemClickedV22(const std::string& id); // true: the window closes
    engine::Routine UseWhenReady(std::string id);
    void UseCelebrationV22(const std::string& id);
    void Say(const std::string& text);

    GameRebuildBootstrap& match;
    engine::Ref<engine::Object> playing, message;
    engine::RoutineHandle preparing;
};
