#pragma once

#include "device/pref_keys.h"
#include "engine/data/record.h"

#include <string>
#include <vector>

// Places that authors have packaged. Before the first scene they replace what the preferences hold, so that every start
// begins with them. A record counts as a whole: one wrong value in it, and nothing of it is taken over.

// Of the tables of levels 2 to 14.
struct VRXAndroidTablePoseSeedV9 {
    struct TablePose {
        int level = 0, has = 0;
        float x = 0, y = 0, z = 0, sx = 0, sy = 0, sz = 0, rz = 0;
        RECORD(TablePose, level, has, x, y, z, sx, sy, sz, rz)
    };
    // Tells that a change which older versions made to a stored place is contained in this one.
    struct MigrationFlag {
        std::string key;
        int value = 0;
        RECORD(MigrationFlag, key, value)
    };
    struct Profile {
        int version = 0, referenceWidth = 0, referenceHeight = 0;
        std::string signature; // names the set of places in the log
        std::vector<TablePose> poses;
        std::vector<MigrationFlag> flags;
        RECORD(Profile, version, referenceWidth, referenceHeight, signature, poses, flags)
    };
    static void InstallBeforeGameplayAwake();
    static bool Validate(const Profile& profile);
};

// Of the gauge that shows the cue's charge.
struct VRXAndroidBatteryPrefsSeedV10 {
    static constexpr std::string_view Prefix = prefs::CueBatteryPlace;
    static constexpr const char* IsByAuthor = "VRX_GAME_BATTERY_BY_AUTHOR"; // 1: the packaged places don't count

    struct Pref {
        std::string name;
        float value = 0;
        RECORD(Pref, name, value)
    };
    struct Profile {
        int version = 0, referenceWidth = 0, referenceHeight = 0;
        std::vector<Pref> prefs;
        RECORD(Profile, version, referenceWidth, referenceHeight, prefs)
    };
    static void Load();
    static bool Validate(const Profile& profile);
};
