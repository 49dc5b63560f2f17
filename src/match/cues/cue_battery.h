#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_types.h"

#include <string>

// How many strokes the player's cue has left, as a gauge beside the table. Each stroke of the people at this device
// takes one; a cue without any can't be played until it is charged, or another one is taken from the shop.
class CueBattery final : public engine::Component {
public:
    explicit CueBattery(GameRebuildBootstrap& match) : match(match) {}

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    bool TryConsumeShot(); // false: empty, and the player is asked to charge it
    void Charged(int shots);

private:
    void ReadLayout();
    void ShowCharge();
    void AskOncePerTurn();
    void OpenRecharge();
    void React(const std::string& message, bool isEmpty);
    engine::Routine Pulse(std::string message, bool isEmpty);

    GameRebuildBootstrap& match;
    engine::Ref<engine::Object> screen, gauge;
    engine::Ref<ui::Image> empty, fill;
    engine::Ref<ui::Text> count, delta;
    engine::RoutineHandle pulse;
    engine::Rect place{}; // on the match's page
    float textScale = 1, alpha = 1;
    unsigned knownPreferences = 0;
    bool isWanted = true; // else shots are counted all the same
    bool promptIsDue = true;
    MatchTurn promptedTurn = MatchTurn::Player;
};
