#pragma once

#include <string>
#include <string_view>
#include <vector>

// Which scene plays which level: "Game" is level 1, "Game_Level_02" to "Game_Level_16" the others.
class PoolLevelSceneUtility {
public:
    static std::string SceneNameForLevel(int level);
    static bool TryGetLevelFromSceneName(std::string_view sceneName, int& level);
    static bool IsGameplaySceneName(std::string_view sceneName);
    static bool IsAtTable(); // this device, now
    static std::vector<std::string> AllScenes();
};

// Of the room that two levels share: so its pictures and its music are called.
std::string RoomNameOf(int level);

inline constexpr const char* HomeScene = "SampleScene";

// Between leaving the home and arriving at the table a level lives only in preferences. When the home goes away with
// a launch under way, this writes the level where nothing else can overrule it.
class LevelSelectionBridge {
public:
    static void Install();
};

// The way back from a match, and from the home to itself.
class PoolNavigation {
public:
    static void GoHome();
    static void GoLevels();
    static void GoLevel(int level);
    static void Reload();
    static int ConsumePendingLevel();
    static bool ConsumeOpenLevels();
};

// Asks for the level's match and opens the level's scene; once on the way there, it opens no other. False, with the
// reason in the log, when that is impossible.
bool LaunchLevelScene(int level);
