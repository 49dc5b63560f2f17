#include "GameRebuild/results/match_result.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/replay/recorder.h"
#include "Online/online_runtime.h"
#include "app/level_access.h"
#include "app/level_scenes.h"
#include "app/prefs.h"
#include "engine/audio/audio.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "home/level_up_popup.h"
#include "home/match_result_view.h"
#include "profile/transaction_ledger.h"
#include "tournaments/cups/overlay.h"

#include <algorithm>

using engine::Preferences;
using Levels = PoolLevelAccessRequirements;

void MatchResult::ShowFinalMatchSummary(MatchTurn winner, const std::string& loserReason)
{
    if (matchStatisticsFinalMode || match.LeavesResultToServer(winner, loserReason)) return;
    matchStatisticsFinalMode = true;
    matchStatisticsFinalWinner = winner;
    matchStatisticsFinalLoseReason = loserReason;
    match.CommitCurrentMatchStatisticsTurnTime();
    match.PlayVantrelGlobalMatchResultAudioV1041(winner);
    NormalMatchSnapshotV181 result = DescribeForHome(winner);
    SaveFinalMatchResultOnce(winner, loserReason);
    engine::LogInfo("Match over: " + match.displayName[winner] + " wins" +
                    (loserReason.empty() ? "" : ", " + loserReason));
    const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    if (online.IsLegendTournamentMatch() && !online.IsWeeklyLeagueMatch()) { // the bracket tells the result
        LegendTournamentUI::QueueMatchResultV161(match.OnlineMatchId());
        return ExitFinishedMatchToHome();
    }
    match.replayTvRecorderV23->FinalizeReplayTvRecordingV23();
    match.OpenMatchStatisticsPopup();
    result.replay = match.replayTvRecorderV23->Tape();
    NormalMatchResultV181::Queue(std::move(result));
}

// As things stand before the prize is paid.
NormalMatchSnapshotV181 MatchResult::DescribeForHome(MatchTurn winner) const
{
    const bool isPaid = Preferences::GetInt("VRX_TOUR_ECONOMY_ACTIVE_V10") == 1;
    const int level = match.currentGameLevel;
    const bool online = match.OnlineGameplaySessionActiveV1();
    const PoolOnlineRuntime& runtime = *PoolOnlineRuntime::Ensure();
    const OnlineOpponent& opponent = runtime.opponent;
    return {runtime.matchId,
            match.displayName.opponent,
            online ? opponent.country : "",
            winner == MatchTurn::Player,
            isPaid,
            isPaid ? std::max(Levels::GetWinCoinPayout(level), 0) : 0,
            isPaid ? std::max(Levels::GetWinWinnerReward(level), 0) : 0,
            Levels::GetWinnerBalance(),
            online ? opponent.winnerPoints : 0,
            std::clamp(match.accountLevel.opponent, 1, 100),
            online && !runtime.IsLegendTournamentMatch(),
            runtime.IsFriendlyRematchV181,
            {}};
}

void RecordMatchCounters(bool won, bool forfeit)
{
    const char* counter = won ? "Vantrel.PlayerWins" : "Vantrel.PlayerLosses";
    VRXPrefsV1::SetInt(counter, std::max(Preferences::GetInt(counter), 0) + 1);
    VRXPrefsV1::SetString("Vantrel.LastMatchResult", won ? "Win" : "Loss");
    VRXPrefsV1::SetInt("Vantrel.LastMatchForfeit", forfeit);
}

void MatchResult::SaveFinalMatchResultOnce(MatchTurn winner, const std::string& loserReason)
{
    if (std::exchange(matchStatisticsFinalResultSaved, true)) return;
    const bool won = winner == MatchTurn::Player;
    match.VRXTrophyGameEndV12(winner, loserReason);
    RecordMatchCounters(won, engine::EqualIgnoringCase(loserReason, "GIVE UP"));
    if (match.OnlineGameplaySessionActiveV1()) // while it is still known whether a fee was paid
        TransactionLedger::RecordOnlineMatchTransactionV67(match.OnlineMatchId(), won, match.displayName.opponent,
                                                           match.currentGameLevel);
    SettleNormalTourEconomyV10(won);
    VRXPrefsV1::Save();
}

// Only a match whose entry fee was taken pays. The marker also names the level, so that a marker left behind by
// another match pays nothing.
void MatchResult::SettleNormalTourEconomyV10(bool localSideWon)
{
    if (Preferences::GetInt("VRX_TOUR_ECONOMY_ACTIVE_V10") != 1) return;
    const int level = Preferences::GetInt("VRX_TOUR_ECONOMY_LEVEL_V10");
    Levels::ClearTourEconomyMatch(false);
    if (level != match.currentGameLevel || !localSideWon || match.IsFriendMatch()) return;
    SetPlayerWinnerCoin(Levels::GetWinnerBalance() + std::max(Levels::GetWinWinnerReward(level), 0),
                        Levels::GetCoinBalance() + std::max(Levels::GetWinCoinPayout(level), 0), false);
}

void MatchResult::SetPlayerWinnerCoin(int64_t winnerPoints, int64_t coins, bool saveNow)
{
    Levels::SetWinnerBalance(std::max<int64_t>(winnerPoints, 0), false);
    Levels::SetCoinBalance(std::max<int64_t>(coins, 0), false);
    match.accountLevel.player = std::clamp(PoolAccountLevelProgression::ResolveAccountLevel(), 1, 100);
    for (const char* key : {"Vantrel.PlayerLevel", "VRK_PLAYER_LEVEL"})
        VRXPrefsV1::SetInt(key, match.accountLevel.player);
    VRXLevelUpPopupV1::TryShowIfLeveledUp(match.accountLevel.player);
    if (saveNow) VRXPrefsV1::Save();
}

bool MatchResult::HandleLocalPlayerGiveUpFromExitPopup()
{
    if (match.SurrenderOnline()) return true;
    if (!match.UsesEightBallGroupRules() || match.level12MatchFinished) return false;
    match.FinishLevel12Match(MatchTurn::Opponent, "GIVE UP");
    return true;
}

void MatchResult::ExitFinishedMatchToHome()
{
    engine::Time::SetScale(1);
    engine::AudioListener::SetPaused(false);
    PoolOnlineRuntime::Ensure()->EndSessionLocal();
    for (const std::string_view key :
         {LaunchKeys::Requested, LaunchKeys::Pending, LaunchKeys::Active, LaunchKeys::OnlineMode,
          LaunchKeys::FriendOnDevice, std::string_view("VRK_PRACTICE_TWO_PLAYERS"), LaunchKeys::FriendOnline})
        VRXPrefsV1::SetInt(key, 0);
    VRXPrefsV1::DeleteKey(LaunchKeys::Forced);
    for (const std::string_view key : {LaunchKeys::OnlineVenue, std::string_view("VRK_PRACTICE_VENUE_V27")})
        VRXPrefsV1::SetInt(key, -1);
    VRXPrefsV1::Save();

    std::string scene = Preferences::GetString(LaunchKeys::ReturnScene, HomeScene);
    if (engine::IsBlank(scene) || PoolLevelSceneUtility::IsGameplaySceneName(scene) || !engine::Scenes::CanLoad(scene))
        scene = HomeScene;
    if (!engine::Scenes::Load(scene)) engine::LogError("No scene to return to from the match.");
}
