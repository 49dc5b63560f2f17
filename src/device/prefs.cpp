#include "device/prefs.h"

#include "engine/core/object.h"
#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"

#include <utility>

using engine::Preferences;

namespace {

bool dirty = false, pending = false;
double lastRealSaveAt = -100;
int writesBegun = 0, writesEnded = 0; // in the background
const engine::PerRun run(dirty, pending, lastRealSaveAt);

void TellOfFailure(bool good)
{
    static bool told = false;
    VRXPrefsV1::StoreFailures += !good;
    if (!good && !std::exchange(told, true))
        engine::LogWarning("VRX PREFS SPACE V2: the settings could not be saved. The device may be full.");
}

} // namespace

int VRXPrefsV1::RealSaves = 0, VRXPrefsV1::SkippedSaves = 0, VRXPrefsV1::MergedSaves = 0, VRXPrefsV1::StoreFailures = 0;

void VRXPrefsV1::MarkDirty(std::string_view key)
{
    dirty = true;
    if (TrackChangedKeys && ChangedKeys.size() < MostChangedKeys) ++ChangedKeys[std::string(key)];
}

void VRXPrefsV1::SetInt(std::string_view key, int value)
{
    // The default differs from the value, so that a missing key never counts as equal.
    if (Preferences::GetInt(key, value ^ 1) == value) return;
    Preferences::SetInt(key, value);
    MarkDirty(key);
}

void VRXPrefsV1::SetFloat(std::string_view key, float value)
{
    if (Preferences::GetFloat(key, NAN) == value) return;
    Preferences::SetFloat(key, value);
    MarkDirty(key);
}

void VRXPrefsV1::SetString(std::string_view key, std::string_view value)
{
    if (Preferences::Has(key) && Preferences::GetString(key, value.empty() ? "-" : "") == value) return;
    Preferences::SetString(key, value);
    MarkDirty(key);
}

void VRXPrefsV1::DeleteKey(std::string_view key)
{
    if (!Preferences::Has(key)) return;
    Preferences::Delete(key);
    MarkDirty(key);
}

void VRXPrefsV1::DeleteAll()
{
    Preferences::DeleteAll();
    MarkDirty("*");
}

void VRXPrefsV1::Save()
{
    if (!dirty) {
        ++SkippedSaves;
        return;
    }
    if (std::exchange(pending, true))
        ++MergedSaves;
    else
        VRXPrefsFlushRunnerV1::Ensure();
}

void VRXPrefsV1::Flush()
{
    pending = false;
    if (!dirty && writesEnded == writesBegun) return;
    lastRealSaveAt = engine::Time::Real();
    ++RealSaves;
    dirty = !Preferences::Save();
    TellOfFailure(!dirty);
}

bool VRXPrefsV1::HasUnsavedChanges() { return dirty; }

void VRXPrefsV1::TickPending()
{
    if (!pending || engine::Time::Real() - lastRealSaveAt < MinSecondsBetweenRealSaves) return;
    pending = dirty = false;
    lastRealSaveAt = engine::Time::Real();
    ++RealSaves;
    Preferences::SaveInBackground([number = ++writesBegun](bool good) {
        writesEnded = number;
        dirty = dirty || !good; // to be saved again
        TellOfFailure(good);
    });
}

void VRXPrefsFlushRunnerV1::Ensure()
{
    if (engine::FindFirst<VRXPrefsFlushRunnerV1>(true)) return;
    auto object = engine::Object::Create("VRX PREFS SAVE GATE V1");
    object->KeepAcrossLoads();
    object->Add<VRXPrefsFlushRunnerV1>();
}

void VRXPrefsFlushRunnerV1::OnApplicationPause(bool paused)
{
    if (paused) VRXPrefsV1::Flush();
}

void VRXPrefsFlushRunnerV1::OnApplicationFocus(bool focused)
{
    if (!focused) VRXPrefsV1::Flush();
}
