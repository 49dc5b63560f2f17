#include "app/server_news.h"

#include "app/required_update.h"
#include "device/account_level.h"
#include "device/level_access.h"
#include "device/pref_keys.h"
#include "engine/storage/preferences.h"
#include "home/match_result_view.h"
#include "home/waiting_badges.h"
#include "online/cups/service.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "rewards/level_up_popup.h"
#include "tournaments/cups/overlay.h"

namespace {

void LeaveMissedMatch(const PoolOnlinePacket& receipt, const TransactionLedger::PaidMatch& match)
{
    using Levels = PoolLevelAccessRequirements;
    NormalMatchSnapshotV181 result{.matchId = receipt.matchId, .opponentName = match.opponent};
    result.opponentCountry = engine::Preferences::GetString(prefs::OnlineOpponentCountry);
    result.opponentRankBefore = engine::Preferences::GetInt(prefs::OpponentLevel, 1);
    result.localWon = receipt.result == "WIN";
    result.showRewards = true;
    result.coinPayout = Levels::GetWinCoinPayout(match.level);
    result.winnerPayout = Levels::GetWinWinnerReward(match.level);
    result.localWinnerBefore = Levels::GetWinnerBalance() - (result.localWon ? result.winnerPayout : 0);
    LastMatch::Leave(std::move(result));
}

} // namespace

void ShowServerNews()
{
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure(); // its events end with it
    RariviZavevivaraVervice::Ensure();                        // a cup may call its player before he has opened its page
    online.account.MatchMissed.Always(LeaveMissedMatch);
    online.UpdateRequired.Always(VRXRequiredUpdateV204::RequireUpdate);
    online.LobbyWaiting.Always(VRXLobbyWaitingBadgesV1::ApplyPush);
    online.account.WalletSettled.Always(
        [] { VRXLevelUpPopupV1::TryShowIfLeveledUp(PoolAccountLevelProgression::ResolveAccountLevel()); });
    online.cupMatch.CupMatchBegins.Always(LegendTournamentUI::StartMatch);
    online.cupMatch.CupMatchWaits.Always(LegendTournamentUI::NotifyPendingMatchAvailableV160);
    online.cupMatch.CupCanceled.Always(LegendTournamentUI::LeaveCanceledMatch);
}
