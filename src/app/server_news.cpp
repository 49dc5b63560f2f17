#include "app/server_news.h"

#include "app/required_update.h"
#include "device/account_level.h"
#include "home/waiting_badges.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "rewards/level_up_popup.h"
#include "tournaments/cups/overlay.h"

void ShowServerNews()
{
    PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure(); // its events end with it
    online.UpdateRequired.Always(VRXRequiredUpdateV204::RequireUpdate);
    online.LobbyWaiting.Always(VRXLobbyWaitingBadgesV1::ApplyPush);
    online.account.WalletSettled.Always(
        [] { VRXLevelUpPopupV1::TryShowIfLeveledUp(PoolAccountLevelProgression::ResolveAccountLevel()); });
    online.cupMatch.CupMatchBegins.Always(LegendTournamentUI::StartMatch);
    online.cupMatch.CupMatchWaits.Always(LegendTournamentUI::NotifyPendingMatchAvailableV160);
    online.cupMatch.CupCanceled.Always(LegendTournamentUI::LeaveCanceledMatch);
}
