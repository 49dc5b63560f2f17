#include "GameRebuild/match/frame_pass.h"

#include "GameRebuild/cues/cue_battery.h"
#include "GameRebuild/cues/cue_recharge.h"
#include "GameRebuild/hud/focus_guard.h"
#include "GameRebuild/hud/link_notice.h"
#include "GameRebuild/hud/status_overlay.h"
#include "GameRebuild/hud/trophy_cups.h"
#include "GameRebuild/layout/editor_flags.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/panels/chat_window.h"
#include "GameRebuild/panels/exit_popup.h"
#include "GameRebuild/panels/settings_panel.h"
#include "GameRebuild/results/player_card.h"
#include "app/required_update.h"
#include "engine/core/routine.h"
#include "engine/input/input.h"
#include "shop/shop_window.h"

using engine::Input;

bool FramePass::IsCovered() const
{
    return VRXMobileTourShopV3550::BlocksGameplayInput() || VantrelCueRechargeOverlayV8::IsAnyOpenV3415() ||
           ClickToContinueOverlayView::BlocksGameplayInput() || LinkNotice::BlocksGameplayInput();
}

bool FramePass::IsExclusiveGameplayUiOpen() const
{
    return match.matchStatisticsVisible || match.originalSourceGameUtilityPanel->IsSettingsOpen() ||
           match.exitMatchPopupController->IsOpen() || match.playerCard->IsOpen() ||
           match.trophyUi->BlocksMobileInputV23() || IsCovered();
}

// Panels hear of a press before the table does. True when one of them has it.
bool FramePass::HandlePanels()
{
    if (IsCovered() || VRXRequiredUpdateV204::IsRequired()) return true;
    if (IsAnyLayoutEditorOpen() || ManualTablePhysics::IsGameViewEditing) return true;
    OriginalSourceGameUtilityPanel& settings = *match.originalSourceGameUtilityPanel;
    if (settings.IsSettingsOpen() && Input::TakeBack(&settings)) settings.Close();
    match.UpdateMatchStatisticsPopup();
    if (match.exitMatchPopupController->IsOpen()) {
        match.CloseMatchStatisticsPopupImmediate();
        return true;
    }
    if (match.matchStatisticsVisible || match.playerCard->IsOpen() || match.trophyUi->BlocksMobileInputV23())
        return true;
    if (!Input::PointerWentDown()) return settings.IsSettingsOpen();
    // A finger for the upper middle pocket's arrow may touch a face.
    if (!settings.IsSettingsOpen() && match.IsOverPocketArrow(Input::PointerPosition())) return false;
    if (settings.HandlePointerPress(Input::PointerPosition())) return true;
    if (match.chatWindow->HandlePointerPress(Input::PointerPosition())) return true;
    return match.statusOverlay->HandlePointerPress(Input::PointerPosition());
}

void FramePass::RunFramePass()
{
    if (!match.gameCamera || !match.cueBallBody) return;
    const auto atTheEnd = engine::OnExit([this] { match.UpdateOriginalVideoHud(); });
    match.UpdateCameraFraming();
    match.UpdateTrays();
    match.UpdateMusic();
    const bool inputIsFree = !HandlePanels();
    match.UpdateOnlineSession();
    if (match.IsMatchFinished() || match.AwaitsVerdict()) {
        match.UpdateCueVisual(false);
        match.UpdateAimLine(false);
        return;
    }

    const bool busy = match.AreBallsMoving();
    if ((busy || match.shotInProgress || !match.LocalHumanControlledTurnV128() || !inputIsFree) &&
        match.HasMobileControlGestureV191())
        match.ResetMobileControlGesturesV191(); // so that no shot follows from a finger that is still down
    match.UpdateLevel12BlackPocketCallVisualsV170(busy);

    if (match.shotInProgress) {
        match.CancelPull();
        if (!busy && match.IsRemoteTurn())
            match.ConfirmRemoteEnd(); // the shooter judges it
        else if (!busy)
            match.ResolveCompletedShot();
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
    match.PublishWhatChanged();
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
    } else if (match.cueBattery->IsEmptyForLocalPlayer()) {
        match.CancelPull();
    } else {
        match.HandleShotInput();
    }
}
