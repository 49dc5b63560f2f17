#include "GameRebuild/match/match_state.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/physics/table_geometry.h"
#include "app/level_scenes.h"
#include "engine/storage/preferences.h"

void MatchState::CancelPull()
{
    isPullingCue = powerPullArmed = false;
    shotPower = pullTravelPixels = 0;
}

bool MatchState::UsesBlackPocketRuleV170() const
{
    return (currentGameLevel >= 5 && currentGameLevel <= 10) || currentGameLevel == 13 || currentGameLevel == 14;
}

bool MatchState::UsesManualBlackPocketCallV170() const
{
    return UsesBlackPocketRuleV170() && !UsesOppositeBlackPocketRuleV170();
}

bool MatchState::LocalFriendTwoPlayerActiveV128() const
{
    return !match.OnlineGameplaySessionActiveV1() && engine::Preferences::GetInt(LaunchKeys::FriendOnDevice) == 1;
}

bool MatchState::IsFriendMatch() const
{
    return LocalFriendTwoPlayerActiveV128() || engine::Preferences::GetInt(LaunchKeys::FriendOnline) == 1;
}

bool MatchState::LocalHumanControlledTurnV128() const
{
    return !match.playedByComputer[currentTurn] && !match.IsRemoteTurn();
}

bool MatchState::AllLevelsOpeningBreakV152() const
{
    if (!openingBreakArrowBoostActiveV115) return false;
    if (IsNineBallMode()) return match.nineBallBreakPending;
    if (IsSnookerMode()) return match.snookerOpeningBreakPendingV114;
    return match.level12BreakPending;
}

int MatchState::TableLevel() const { return LegendMiniSnookerActive ? physics::MiniSnookerLevel : currentGameLevel; }

const physics::VRXTableWorld* MatchState::RuntimeTableWorld() const
{
    return manualTablePhysics ? manualTablePhysics->TableWorld() : nullptr;
}
