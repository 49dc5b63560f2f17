#pragma once

#include "match/core/match_types.h"

// Pictures of the match's head line that are worked out rather than drawn.
struct HudArt {
    static engine::Ref<engine::Sprite> PlateInside();            // of a name's plate, white
    static engine::Ref<engine::Sprite> PowerGradient();          // the same, deep blue over green and yellow to red
    static engine::Ref<engine::Sprite> ClockRing();              // thin and white
    static engine::Ref<engine::Sprite> StartBall();              // grey: nobody's yet
    static engine::Ref<engine::Sprite> BareDisc(MatchTurn side); // red or gold, for a white figure
    static engine::Ref<engine::Sprite> PlainBall(bool isRed);    // or yellow
    static engine::Ref<engine::Sprite> NumberedBall(int number);
    static engine::Ref<engine::Sprite> SnookerBall(int value);
    static engine::Ref<engine::Sprite> SignalBars(int lit); // of four; the others are faint
};
