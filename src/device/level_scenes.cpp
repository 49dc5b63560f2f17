#include "device/level_scenes.h"

#include "device/doors.h"
#include "device/match_request.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "engine/graphics/camera.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

using engine::Scenes;

namespace {

constexpr std::string_view NumberedScene = "Game_Level_";

int pendingLevel = 0;
bool openLevelsOnLoad = false;
int opensFrom = -1; // the scene that a press has led away from
const engine::PerRun run(pendingLevel, openLevelsOnLoad, opensFrom);

} // namespace

std::string PoolLevelSceneUtility::SceneNameForLevel(int level)
{
    if (level <= 1) return "Game";
    char name[24];
    std::snprintf(name, sizeof name, "Game_Level_%02d", std::min(level, rules::VenueCount));
    return name;
}

bool PoolLevelSceneUtility::TryGetLevelFromSceneName(std::string_view name, int& level)
{
    level = name == "Game" ? 1 : 0;
    if (level == 1) return true;
    if (!name.starts_with(NumberedScene)) return false;
    const std::string_view digits = name.substr(NumberedScene.size());
    int value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error != std::errc() || end != digits.data() + digits.size() || value < 2 || value > rules::VenueCount)
        return false;
    level = value;
    return true;
}

bool PoolLevelSceneUtility::IsGameplaySceneName(std::string_view name)
{
    int level = 0;
    return TryGetLevelFromSceneName(name, level);
}

bool PoolLevelSceneUtility::IsAtTable() { return IsGameplaySceneName(Scenes::Active().name); }

std::vector<std::string> PoolLevelSceneUtility::AllScenes()
{
    std::vector<std::string> scenes{HomeScene};
    for (int level = 1; level <= rules::VenueCount; ++level) scenes.push_back(SceneNameForLevel(level));
    return scenes;
}

std::string RoomNameOf(int level)
{
    static constexpr const char* Names[rules::RoomCount] = {"cornerPub",      "railAndChalkBar", "oldTownPoolHall",
                                                            "harbourSkyloft", "villaBilliard",   "nineBallHall",
                                                            "dezirAdivov",    "crownSnookerClub"};
    return Names[rules::RoomOf(level)];
}

void LevelSelectionBridge::Install()
{
    MatchRequest::Unpin(); // a start that was cut short
    VRXPrefsV1::Save();
    Scenes::Unloaded.Always([](const std::string& left) {
        MatchRequest::Pin();
        if (const int level = engine::Preferences::GetInt(prefs::ForcedLevel))
            engine::LogInfo({"VANTREL V99 LEVEL BRIDGE: leaving '", left, "' -> Level ", level, "."});
    });
}

bool LaunchLevelScene(int level)
{
    if (opensFrom == Scenes::Active().handle) return true; // a second press on the way to the table
    level = rules::NearestVenue(level);
    const std::string target = PoolLevelSceneUtility::SceneNameForLevel(level), from = Scenes::Active().name;
    if (!Scenes::CanLoad(target)) {
        engine::LogError("VANTREL V10 MATCH ROUTER: Scene '" + target +
                         "' is not available in the game's list of scenes.");
        return false;
    }
    MatchRequest::Launch(level, from);
    engine::LogInfo({"VANTREL V10 MATCH ROUTER: Level ", level, " -> ", target, " | return=", from, "."});
    engine::PrepareToKeepSurface(); // the next frame has the match to build
    if (!Scenes::Load(target)) return false;
    opensFrom = Scenes::Active().handle;
    return true;
}

void PoolNavigation::GoHome()
{
    pendingLevel = 0;
    openLevelsOnLoad = false;
    Reload();
}

void PoolNavigation::GoLevels()
{
    pendingLevel = 0;
    openLevelsOnLoad = true;
    Reload();
}

void PoolNavigation::GoLevel(int level)
{
    pendingLevel = std::max(level, 1);
    openLevelsOnLoad = false;
    Reload();
}

void PoolNavigation::Reload()
{
    const std::string here = Scenes::Active().name;
    std::string target = here;
    if (PoolLevelSceneUtility::IsGameplaySceneName(here)) {
        target = pendingLevel > 0 ? PoolLevelSceneUtility::SceneNameForLevel(ConsumePendingLevel())
                                  : MatchRequest::ReturnScene();
    }
    if (Doors::scenes.contains(here)) target = HomeScene;
    Scenes::Load(target);
}

int PoolNavigation::ConsumePendingLevel() { return std::exchange(pendingLevel, 0); }
bool PoolNavigation::ConsumeOpenLevels() { return std::exchange(openLevelsOnLoad, false); }
