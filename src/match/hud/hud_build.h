#pragma once

#include "match/core/match_types.h"

class PowerArcRadialFill;

// The strip of names, scores, clock and prize, with the power arc and the spin ball at the table's foot. On a phone the
// status overlay and the shot controls take its place, and it lies in a layer that the match's camera leaves out.
// Others find its pieces by the names of their objects.
class HudBuild {
public:
    explicit HudBuild(GameRebuildBootstrap& match) : match(match) {}

    static constexpr int HiddenLayer = 31;
    void CreateOriginalVideoHud();
    static std::string FormatLevelAmount(int64_t value); // 999, 1.5K, 5.0K, 25K, 1.5M

    PerSide<Ref<engine::WorldText>> nameText, levelText, scoreText;
    PerSide<Ref<SpriteRenderer>> nameBack, avatar, flag, levelStar;
    Ref<engine::WorldText> timerText;
    Ref<SpriteRenderer> timerBack, spinBall, spinReach, spinMarker;
    Ref<PowerArcRadialFill> powerArcFill, powerArcSpinFill; // the second while a finger steers the spin

private:
    void FindPieces(const Object& strip);
    void AddPowerArc(const Object& strip);
    void ShowPrize(Ref<Object> strip);
    void ShowSides(); // names, levels and flags
    GameRebuildBootstrap& match;
};
