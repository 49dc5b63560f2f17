#include "author/home/layout_seed.h"

#include "device/doors.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "editing/editor.h"
#include "editing/keys.h"
#include "engine/core/object.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/gui/controls.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "match/layout/layer_stack.h"
#include "match/layout/packaged_record.h"
#include "match/layout/unified_layout.h"
#include "match/presentation/aim_settings.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <map>

using engine::Files;

namespace {

constexpr const char *Packaged = "VantrelWebMasterPrefsV6", *SeededKey = "VRX_ANDROID_MOBILE_LAYOUT_TOKEN_V188",
                     *HomeFile = "VantrelMobileLayouts/HomeInspectorLayout.json";

enum Type { Whole, Number, Text }; // of a value, as a snapshot numbers them

// The layouts of a whole build: files of the game's folder, and stored values.
struct Snapshot {
    struct PrefEntry {
        std::string key;
        int type = Whole;
        int intValue = 0;
        float floatValue = 0;
        std::string stringValue;
        RECORD(PrefEntry, key, type, intValue, floatValue, stringValue)
    };
    struct PersistentFileEntry {
        std::string relativePath, text;
        RECORD(PersistentFileEntry, relativePath, text)
    };
    std::string version, exportedAt;
    std::vector<PrefEntry> entries;
    std::vector<PersistentFileEntry> persistentFiles;
    RECORD(Snapshot, version, exportedAt, entries, persistentFiles)
};

// A snapshot may write the layouts of the match and the home, and nothing else on the device.
bool AllowsFile(const std::string& path)
{
    if (path == HomeFile) return true;
    for (int level = 1; level <= rules::VenueCount; ++level)
        if (path == UnifiedLayout::LayoutPath(level)) return true;
    return false;
}
std::map<std::string, int> AllowedValues()
{
    std::map<std::string, int> types{{prefs::CueBatteryVisible, Whole}};
    for (int level = 1; level <= rules::VenueCount; ++level) {
        types[RuntimeEditorGlobalLayers::PrefKey(level)] = Text;
        types[prefs::SnookerArrowScale + std::to_string(level)] = Number;
    }
    for (const char* value : {"X", "Y", "Height", "WidthScale", "Rotation", "TextX", "TextY", "TextScale", "Alpha"})
        types[std::string(prefs::CueBatteryPlace) + value] = Number;
    for (const engine::Field& field : AimGuideSettings::RecordFields())
        if (field.name != "version") types[prefs::AimGuide + std::string(field.name)] = Number;
    return types;
}

bool Apply(const Snapshot::PrefEntry& entry)
{
    static const auto Allowed = AllowedValues();
    const auto known = Allowed.find(entry.key);
    if (known == Allowed.end() || known->second != entry.type) return false;
    if (entry.type == Number && std::abs(entry.floatValue) > 1e6f) return false;
    if (entry.type == Whole) VRXPrefsV1::SetInt(entry.key, entry.intValue != 0);
    if (entry.type == Number) VRXPrefsV1::SetFloat(entry.key, entry.floatValue);
    if (entry.type == Text) VRXPrefsV1::SetString(entry.key, entry.stringValue);
    return true;
}

// Once for each snapshot. What stood there before is kept beside it.
std::string SeedFromSnapshot()
{
    const auto snapshot = ReadPackaged<Snapshot>(Packaged, {}, "The snapshot of layouts is damaged: ");
    if (!snapshot) return "No snapshot comes with this game.";
    const std::string token = "V188|" + snapshot->version + "|" + snapshot->exportedAt;
    if (engine::Preferences::GetString(SeededKey) == token) return "This snapshot was written before: 0 files.";
    std::map<std::string, std::string> files;
    for (const auto& [path, text] : snapshot->persistentFiles)
        if (AllowsFile(path) && !engine::IsBlank(text)) files[path] = text;
    if (files.size() != rules::VenueCount + 1) return "The snapshot is incomplete: nothing was written.";
    for (const auto& [path, text] : files) {
        const std::string before = path + ".pre-v183";
        if (Files::Exists(path) && !Files::Exists(before)) Files::Copy(path, before);
        if (!Files::Write(path, text)) {
            engine::LogError("VRX_ANDROID_MOBILE_LAYOUT_V183_FAILED " + path);
            return "Not written: " + path;
        }
        engine::LogInfo("VRX_ANDROID_MOBILE_LAYOUT_V188 written: " + path);
    }
    AimGuideSettings::ConvertStoredValues();
    const auto applied = std::ranges::count_if(snapshot->entries, Apply);
    engine::LogInfo({"VRX_ANDROID_MOBILE_LAYOUT_V188 files=", files.size(), " layerPrefs=", applied});
    VRXPrefsV1::SetString(SeededKey, token);
    VRXPrefsV1::Save();
    return std::to_string(files.size()) + " files were written.";
}

class LayoutSeed final : public Editor {
public:
    void OnGui() override
    {
        gui::SetDepth(-40000);
        gui::Rows rows(window);
        rows.Text("The layouts of all levels and of the home, as they were when this game was packaged.");
        if (rows.Button("Seed from the packaged snapshot")) said = SeedFromSnapshot();
        rows.Text(said);
        if (window.isClosed) AuthorKeys::CloseEditor();
    }

private:
    gui::Window window{"STORED LAYOUTS", {30, 120, 520, 0}};
    std::string said = " ";
};

} // namespace

void AddLayoutSeed()
{
    AuthorKeys::Add({.key = engine::Key::F3,
                     .name = "stored layouts",
                     .isHere = [] { return IsAtHome() && IsPhone(); },
                     .open = [] { return engine::Object::Create("STORED LAYOUTS")->Add<LayoutSeed>(); }});
}
