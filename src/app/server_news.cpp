#include "app/server_news.h"

#include "Online/match/tournament_match.h"
#include "Online/online_runtime.h"
#include "Online/session/account_sync.h"
#include "app/required_update.h"
#include "home/account_level.h"
#include "home/level_up_popup.h"
#include "home/waiting_badges.h"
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
