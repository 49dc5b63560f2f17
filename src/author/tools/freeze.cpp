#include "author/tools/freeze.h"

#include "GameRebuild/hud/hud_upkeep.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/turn_clock.h"
#include "GameRebuild/presentation/ball_trays.h"
#include "GameRebuild/presentation/match_scene.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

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
