#pragma once

#include "engine/core/component.h"

#include <map>
#include <string>
#include <string_view>

// The one way in which the game writes settings, balances and records. Writing what is stored already costs nothing,
// and however often a save is asked for, the disk is written at most twice a second. Reads go to
// `engine::Preferences` directly. Whatever nobody saved is saved when the game is paused, loses focus or ends.
//
// A save that was asked for happens at the end of a frame: what changes together, a price and what was bought for it,
// is on the disk together or not at all.
class VRXPrefsV1 {
public:
    static constexpr float MinSecondsBetweenRealSaves = 0.5f;

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();

    static void Save();  // soon
    static void Flush(); // on the disk when this returns
    static bool HasUnsavedChanges();
    static void TickPending();

    static int RealSaves, SkippedSaves, MergedSaves;
    static int StoreFailures; // saves that the device refused
    // How often each key has changed, while somebody measures. He empties the list; a full one counts no more.
    static constexpr size_t MostChangedKeys = 512;
    static inline bool TrackChangedKeys = false;
    static inline std::map<std::string, int> ChangedKeys;

private:
    static void MarkDirty(std::string_view key);
};

// Carries out the saves, and saves at once when the player leaves.
class VRXPrefsFlushRunnerV1 final : public engine::Component {
public:
    static constexpr int Order = 32767; // after everything that changes something
    static void Ensure();

    void LateUpdate() override { VRXPrefsV1::TickPending(); }
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationQuit() override { VRXPrefsV1::Flush(); }
    void OnDestroy() override { VRXPrefsV1::Flush(); }
};
