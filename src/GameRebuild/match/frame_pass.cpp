#include "GameRebuild/match/frame_pass.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

void FramePass::RunFramePass()
{
    if (!match.gameCamera || !match.cueBallBody) return;
    match.UpdateCameraFraming();
    match.UpdateTrays();
    match.UpdateMusic();
    if (match.IsMatchFinished()) {
        match.UpdateCueVisual(false);
        match.UpdateAimLine(false);
        return;
    }

    const bool inputIsFree = !IsExclusiveGameplayUiOpen();
    const bool busy = match.AreBallsMoving();
    if ((busy || match.shotInProgress || !match.LocalHumanControlledTurnV128() || !inputIsFree) &&
        match.HasMobileControlGestureV191())
        match.ResetMobileControlGesturesV191(); // so that no shot follows from a finger that is still down
    match.UpdateLevel12BlackPocketCallVisualsV170(busy);

    if (match.shotInProgress) {
        match.CancelPull();
        if (!busy) match.ResolveCompletedShot();
    } else if (busy) {
        match.CancelPull();
    } else if (match.UpdateTurnClock()) {
        PlayTurn(inputIsFree);
    }

    match.UpdateCueBallInHandVisual();
    const bool canAim = !busy && !match.shotInProgress && inputIsFree && !match.IsPlacementUnfinished() &&
                        !match.IsLevel12BlackPocketSelectionBlockingPlayerAimV170() && !match.IsMatchFinished();
    match.UpdateCueVisual(canAim);
    match.UpdateAimLine(canAim);
}

// The first that wants the touch gets it.
void FramePass::PlayTurn(bool inputIsFree)
{
    if (!match.LocalHumanControlledTurnV128()) {
        match.UpdateOpponentTurn();
    } else if (!inputIsFree) {
        match.CancelPull();
    } else if (match.HandleCueBallInHandInput() || match.HandleLevel12BlackPocketCallInputV170()) {
        match.CancelPull();
    } else {
        match.HandleShotInput();
    }
}
