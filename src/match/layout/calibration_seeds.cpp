#include "match/layout/calibration_seeds.h"

#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "match/layout/packaged_record.h"
#include "match/layout/table_pose.h"

#include <algorithm>
#include <cmath>
#include <set>

using engine::Preferences;
using BatterySeed = VRXAndroidBatteryPrefsSeedV10;
using TableSeed = VRXAndroidTablePoseSeedV9;

namespace {

constexpr const char *BatteryStop = "VRX_BATTERY_V10_SAFE_STOP: ", *TableStop = "VRX_TABLE_POSE_V9_SAFE_STOP: ";
constexpr int FirstLevel = 2, LastLevel = 14;
constexpr float Same = 1e-6f;

constexpr struct {
    std::string_view name;
    float least, most;
} BatteryValues[] = {{"X", -12, 12},          {"Y", -8, 8},
                     {"Rotation", -180, 180}, {"Alpha", 0, 1},
                     {"Height", 0.18f, 2.5f}, {"WidthScale", 0.35f, 3},
                     {"TextScale", 0.35f, 3}, {"TextX", -3, 4},
                     {"TextY", -3, 3}};

template <class Record>
bool IsFor(const Record& record, int version)
{
    return record.version == version && record.referenceWidth == 1364 && record.referenceHeight == 768;
}

bool InRange(float value, float least, float most) { return value >= least && value <= most; }

// Both tell how many values changed: 0 or 1.
int SetFloatIfDifferent(const std::string& key, float value)
{
    if (Preferences::Has(key) && std::abs(Preferences::GetFloat(key) - value) <= Same) return 0;
    Preferences::SetFloat(key, value);
    return 1;
}
int SetFlag(const std::string& key)
{
    if (Preferences::GetInt(key) == 1) return 0;
    Preferences::SetInt(key, 1);
    return 1;
}

std::set<std::string> FlagsOf(std::initializer_list<const char*> names, int firstLevel, int lastLevel)
{
    std::set<std::string> keys;
    for (const char* name : names)
        for (int level = firstLevel; level <= lastLevel; ++level) keys.insert(name + std::to_string(level));
    return keys;
}

bool HasAllFlags(const std::vector<TableSeed::MigrationFlag>& flags)
{
    auto required = FlagsOf({"VRX_ROYAL_13_14_FULL_GROUP_Y005_V141_L", "VRX_ROYAL_13_14_FULL_SCALE_097_V145_L",
                             "VRX_ROYAL_13_14_FULL_TABLE_UP_5PCT_V146_L", "VRX_ROYAL_13_14_FULL_TABLE_DOWN_1PCT_V147_L",
                             "VRX_ROYAL_13_14_COMPLETE_TABLE_DOWN_2PCT_V150_L"},
                            13, 14);
    for (int level = FirstLevel; level <= LastLevel; ++level)
        required.insert(TablePose::DonorTableMigrationPrefKeyV3438(level));
    auto optional = FlagsOf(
        {"VRX_L11_L12_FULL_TABLE_90_V200_L", "VRX_L11_L12_FULL_TABLE_936_V201_L", "VRX_L11_L12_FULL_TABLE_9594_V202_L"},
        11, 12);
    for (const auto& [key, value] : flags) // each of them once
        if (value != 1 || (required.erase(key) == 0 && optional.erase(key) == 0)) return false;
    return required.empty();
}

} // namespace

bool TableSeed::Validate(const Profile& profile)
{
    const auto isHexDigit = [](unsigned char c) { return std::isxdigit(c) != 0; };
    if (!IsFor(profile, 9) || profile.signature.size() != 64 || !std::ranges::all_of(profile.signature, isHexDigit))
        return false;
    std::set<int> levels;
    for (const TablePose& p : profile.poses) {
        if (!InRange(float(p.level), FirstLevel, LastLevel) || p.has != 1 || !levels.insert(p.level).second)
            return false;
        if (!InRange(p.x, -10, 10) || !InRange(p.y, -10, 10) || !InRange(p.z, -5, 5) || !InRange(p.rz, -3600, 3600))
            return false;
        for (const float scale : {p.sx, p.sy, p.sz})
            if (!InRange(scale, 0.05f, 20)) return false;
    }
    return levels.size() == LastLevel - FirstLevel + 1 && HasAllFlags(profile.flags);
}

void TableSeed::InstallBeforeGameplayAwake()
{
    const auto profile = ReadPackaged<Profile>(
        "VRXAndroidTablePoseSeedV9",
        std::string(TableStop) + "baked table profile missing. Original Android behavior retained.", TableStop);
    if (!profile) return;
    if (!Validate(*profile))
        return engine::LogError(std::string(TableStop) + "invalid baked table profile. No preference was changed.");
    int changed = 0;
    for (const MigrationFlag& flag : profile->flags) changed += SetFlag(flag.key);
    for (const TablePose& p : profile->poses) {
        const auto key = [&p](const char* suffix) { return ::TablePose::FixedTableGroupPrefKey(p.level, suffix); };
        if (Preferences::GetInt(key(::TablePose::ByAuthor)) != 0) continue;
        const std::pair<const char*, float> values[] = {{"X", p.x},   {"Y", p.y},   {"Z", p.z},  {"SX", p.sx},
                                                        {"SY", p.sy}, {"SZ", p.sz}, {"RZ", p.rz}};
        for (const auto& [suffix, value] : values) changed += SetFloatIfDifferent(key(suffix), value);
        changed += SetFlag(key("HAS"));
    }
    if (changed > 0) Preferences::Save();
    engine::LogInfo({"VRX_TABLE_POSE_V9_LOADED=YES levels=", profile->poses.size(), " updatedValues=", changed,
                     " source=1364x768 profile=", profile->signature.substr(0, 12)});
}

bool BatterySeed::Validate(const Profile& profile)
{
    std::set<std::string_view> names;
    for (const auto& [name, value] : profile.prefs) {
        const auto known = std::ranges::find(BatteryValues, name, [](const auto& v) { return v.name; });
        if (known == std::end(BatteryValues) || !InRange(value, known->least, known->most)) return false;
        if (!names.insert(name).second) return false;
    }
    return IsFor(profile, 10) && names.size() == std::size(BatteryValues);
}

void BatterySeed::Load()
{
    if (Preferences::GetInt(IsByAuthor) != 0) return;
    const auto profile = ReadPackaged<Profile>("VRXAndroidBatteryPrefsSeedV10",
                                               std::string(BatteryStop) + "Resource not found", BatteryStop);
    if (!profile) return;
    if (!Validate(*profile))
        return engine::LogError(std::string(BatteryStop) + "the saved battery profile is invalid.");
    int changed = 0;
    for (const auto& [name, value] : profile->prefs) changed += SetFloatIfDifferent(std::string(Prefix) + name, value);
    if (changed > 0) Preferences::Save();
    engine::LogInfo({"VRX_BATTERY_V10_LOADED=YES keys=9 changed=", changed, " source=1364x768"});
}
