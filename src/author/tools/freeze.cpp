#include "author/tools/freeze.h"

#include "GameRebuild/hud/hud_upkeep.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/turn_clock.h"
#include "GameRebuild/presentation/ball_trays.h"
#include "GameRebuild/presentation/match_scene.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

using engine::Time;

Freeze::Freeze() : scaleBefore(Time::Scale()), match(engine::FindFirst<GameRebuildBootstrap>())
{
    Time::SetScale(0);
    if (match && !match->Enabled()) match = {};
    if (match) match->SetEnabled(false);
}

Freeze::~Freeze()
{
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
