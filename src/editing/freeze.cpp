#include "editing/freeze.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/turn_clock.h"
#include "match/hud/hud_upkeep.h"
#include "match/presentation/ball_trays.h"
#include "match/presentation/match_scene.h"

using engine::Time;

// One editor may open the next: the second is there before the first has quite gone. What ran before the first of them
// goes on after the last.
static int frozen = 0;
static float usualScale = 1;
static engine::Ref<GameRebuildBootstrap> frozenMatch;

Freeze::Freeze()
{
    if (frozen++ == 0) {
        usualScale = Time::Scale();
        frozenMatch = engine::FindFirst<GameRebuildBootstrap>();
        if (frozenMatch && !frozenMatch->Enabled()) frozenMatch = {};
    }
    scaleBefore = usualScale;
    match = frozenMatch;
    Time::SetScale(0);
    if (match) match->SetEnabled(false);
}

Freeze::~Freeze()
{
    if (--frozen > 0) return;
    Time::SetScale(scaleBefore);
    if (!match) return;
    match->SetEnabled(true);
    match->clock.RebaseTurnClock(match->clock.CurrentTurnDurationSeconds() - match->clock.turnTimeRemaining);
}

void Freeze::FitToScreen() const
{
    if (!match) return;
    match->scene.UpdateCameraFraming();
    match->trays.UpdateTrays();
    match->hudUpkeep.UpdateOriginalVideoHud();
}
