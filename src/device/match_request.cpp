#include "device/match_request.h"

#include "device/level_scenes.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"

#include <algorithm>

using engine::Preferences;

namespace {

bool IsLaunched() { return Preferences::GetInt(prefs::LaunchRequested) == 1; }
int VenueLevel() { return Preferences::GetInt(prefs::OnlineVenue, -1) + 1; }

void SetAll(std::initializer_list<const char*> keys, int value)
{
    for (const char* key : keys) VRXPrefsV1::SetInt(key, value);
}

} // namespace

void MatchRequest::Write() const
{
    SetAll({prefs::FriendOnDevice, prefs::PracticeTwoPlayers}, bothHere);
    SetAll({prefs::MatchIsOnline}, isOnline);
    SetAll({prefs::FriendOnline}, amongFriends);
    SetAll({prefs::OnlineVenue}, isOnline ? level - 1 : -1);
}

void MatchRequest::WriteAgainstComputer()
{
    MatchRequest{}.Write();
    for (const char* key : {prefs::OpponentName, prefs::OpponentLevel}) VRXPrefsV1::DeleteKey(key);
}

MatchRequest MatchRequest::Current()
{
    return {VenueLevel(), Preferences::GetInt(prefs::MatchIsOnline) == 1, Preferences::GetInt(prefs::FriendOnline) == 1,
            Preferences::GetInt(prefs::FriendOnDevice) == 1};
}

void MatchRequest::Forget()
{
    MatchRequest{}.Write();
    SetAll({prefs::LaunchRequested, prefs::PendingLevel, prefs::ActiveLevel}, 0);
    SetAll({prefs::PracticeVenue}, -1);
    Unpin();
}

void MatchRequest::Launch(int level, const std::string& fromScene)
{
    Unpin();
    SetAll({prefs::PendingLevel, prefs::ActiveLevel, prefs::TourLevel}, level);
    VRXPrefsV1::SetString(prefs::ReturnScene, fromScene);
    SetAll({prefs::LaunchRequested}, 1);
    VRXPrefsV1::Save();
}

void MatchRequest::Pin()
{
    if (!IsLaunched()) return;
    for (const int level :
         {Preferences::GetInt(prefs::PendingLevel), Preferences::GetInt(prefs::TourLevel), VenueLevel()})
        if (rules::IsVenue(level)) {
            SetAll({prefs::ForcedLevel, prefs::PendingLevel, prefs::ActiveLevel}, level);
            return VRXPrefsV1::Save();
        }
}

void MatchRequest::Unpin() { VRXPrefsV1::DeleteKey(prefs::ForcedLevel); }

void MatchRequest::Arrive(int sceneLevel)
{
    if (!IsLaunched()) return;
    SetAll({prefs::LaunchRequested}, 0);
    SetAll({prefs::PendingLevel}, sceneLevel);
    VRXPrefsV1::Save();
}

int MatchRequest::ResolveCurrentGameplayLevel()
{
    const int pending = Preferences::GetInt(prefs::PendingLevel), tour = Preferences::GetInt(prefs::TourLevel);
    const std::string sceneName = engine::Scenes::Active().name;
    int scene = 0;
    PoolLevelSceneUtility::TryGetLevelFromSceneName(sceneName, scene);

    // The first that names a level decides.
    const struct {
        int level;
        const char* name;
    } sources[] = {{Preferences::GetInt(prefs::ForcedLevel), "FORCE"},
                   {IsLaunched() ? pending : 0, "PENDING-LAUNCH"},
                   {IsLaunched() ? tour : 0, "TOUR-LAUNCH"},
                   {Current().isOnline ? VenueLevel() : 0, "ONLINE-VENUE"},
                   {scene, "SCENE"},
                   {pending, "PENDING"},
                   {tour, "TOUR"},
                   {Preferences::GetInt(prefs::ActiveLevel), "ACTIVE"},
                   {1, "fallback"}};
    const auto* found =
        std::find_if(std::begin(sources), std::end(sources), [](const auto& of) { return rules::IsVenue(of.level); });

    SetAll({prefs::ActiveLevel, prefs::PendingLevel}, found->level);
    SetAll({prefs::LaunchRequested}, 0);
    Unpin();
    VRXPrefsV1::Save();
    engine::LogInfo({"VANTREL V99 LEVEL ROUTER: Level ", found->level, " | source=", found->name, " | scene=",
                     sceneName, " | pending=", pending, " | tour=", tour, " | venue=", VenueLevel() - 1, "."});
    return found->level;
}

std::string MatchRequest::ReturnScene()
{
    const std::string scene = Preferences::GetString(prefs::ReturnScene, HomeScene);
    const bool leadsHome =
        !engine::IsBlank(scene) && !PoolLevelSceneUtility::IsGameplaySceneName(scene) && engine::Scenes::CanLoad(scene);
    return leadsHome ? scene : HomeScene;
}
