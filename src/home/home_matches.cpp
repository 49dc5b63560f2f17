#include "home/home_matches.h"

#include "device/level_access.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_address.h"
#include "device/transaction_ledger.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "home/hidden_levels.h"
#include "home/match_result_view.h"
#include "home/rematch.h"
#include "home/venue_carousel.h"
#include "lobby/match_search.h"
#include "lobby/match_start.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "rewards/level_up_popup.h"
#include "table/rules/levels.h"
#include "tournaments/cups/overlay.h"
#include "tournaments/league/match_wait.h"
#include "tournaments/league/service.h"

#include <algorithm>

using Levels = PoolLevelAccessRequirements;

namespace {

constexpr float LevelLookEvery = 0.5f;

void TellLock(int level)
{
    const int64_t coins = Levels::GetCoinBalance();
    if (Levels::CanPlayLevel(level))
        engine::LogInfo({"VANTREL GLOBAL: Not enough C for Level ", level, ". Have ", coins, ", need ",
                         Levels::GetEntryCoinCost(level), "."});
    else
        engine::LogInfo({"VANTREL GLOBAL: Level ", level, " locked. W ", Levels::GetWinnerBalance(), "/",
                         Levels::GetWinnerRequired(level), ", C ", coins, "/", Levels::GetCoinRequired(level), "."});
}

} // namespace

int HomeMatches::FirstPosition()
{
    if (engine::Preferences::GetInt(prefs::LeagueReturn) == 1) {
        VRXPrefsV1::SetInt(prefs::LeagueReturn, 0);
        VRXPrefsV1::SetInt(prefs::TourLevel, VRXHiddenTourLevelsV1::LastDestination);
    }
    const int level = VRXHiddenTourLevelsV1::Visible(engine::Preferences::GetInt(prefs::TourLevel, 1), 1);
    return VenueCarousel::PositionOfV1(level);
}

void HomeMatches::RememberLevel(int level)
{
    engine::LogInfo(
        {"VRX LEVEL UI V10: SELECT level=", level, " source=PoolAppBootstrap.selectedWebTourLevel=", level});
    VRXPrefsV1::SetInt(prefs::TourLevel, level);
    VRXPrefsV1::SetInt(prefs::TourPage, rules::RoomOf(level));
    VRXPrefsV1::SetInt(prefs::MatchControlMode, level % 2 == 0);
    VRXPrefsV1::Save();
}

void HomeMatches::ShowResult()
{
    result = NormalMatchResultV181::ShowPending(Owner(), [this] {
        engine::Destroy(engine::Ref<engine::Component>(result));
        doors.showRoomAlone(false);
    });
    if (result) doors.showRoomAlone(true);
}

void HomeMatches::PlayWin(int level)
{
    if (search) return;
    if (const std::string why = WhyNoPaidMatch(level); !why.empty()) {
        TellLock(level);
        return doors.showTrouble(why);
    }
    engine::LogInfo({"VANTREL ONLINE: searching Level ", level, " at ", GameServerAddress::Url()});
    const auto enter = [this] {
        PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
        if (!EnterFoundMatch(online.match.matchLevel)) EndSearch("Could not start search");
    };
    doors.showRoomAlone(true);
    isFree = false;
    search = Owner().Add<ReferenceMatchWaitViewV178>(
        level, ReferenceMatchWaitViewV178::Doors{enter, [this](const std::string& trouble) { EndSearch(trouble); }});
}

// The league's matches and rematches come from the server alone.
void HomeMatches::AwaitMatchWithoutFee(bool isOfLeague)
{
    if (result) engine::Destroy(engine::Ref<engine::Component>(result));
    result = nullptr;
    if (search) engine::Destroy(engine::Ref<engine::Component>(search));
    isFree = true;
    if (isOfLeague) doors.goToLeague();
    doors.showRoomAlone(true);
    const auto enter = [isOfLeague] {
        const OnlineMatch& match = PoolOnlineRuntime::Ensure()->match;
        VRXPrefsV1::SetInt(prefs::LeagueReturn, isOfLeague);
        if (isOfLeague) // should the game be closed in its middle, he is told how it ended
            TransactionLedger::CapturePaidMatchEntryV3(match.matchId, match.opponent.name, match.matchLevel,
                                                       int(LegendWeeklyLeagueService::Ensure()->EntryFee()), 0);
        EnterMatchWithoutFee(match.matchLevel);
    };
    const ReferenceMatchWaitViewV178::Doors ways{enter, [this](const std::string& trouble) { EndSearch(trouble); }};
    if (isOfLeague)
        search = Owner().Add<LeagueMatchWait>(1, ways);
    else
        search = Owner().Add<RematchWait>(1, ways);
}

void HomeMatches::EndSearch(const std::string& trouble)
{
    if (search) engine::Destroy(engine::Ref<engine::Component>(search));
    search = nullptr;
    doors.showRoomAlone(false);
    if (!trouble.empty()) doors.showTrouble(trouble);
}

void HomeMatches::Update()
{
    // What the server calls him to was agreed before he began to search.
    if ((!search || !isFree) && LeagueMatchWait::IsDue()) AwaitMatchWithoutFee(true);
    if ((!search || !isFree) && RematchWait::IsDue()) AwaitMatchWithoutFee(false);
    if (!HasPlayers()) ShowResult(); // of one that ended without the player is told later
    if (HasPlayers() || engine::Time::Unscaled() < nextLevelLook) return;
    nextLevelLook = engine::Time::Unscaled() + LevelLookEvery;
    if (engine::FindFirst<LegendTournamentUI>()) return; // a cup's result lies over the home
    VRXLevelUpPopupV1::ShowPendingAfterMatch();
}
