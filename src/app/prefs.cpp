#include "app/prefs.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/storage/preferences.h"

using engine::Preferences;

namespace {

bool dirty = false, pending = false;
double lastRealSaveAt = -100;

} // namespace

int VRXPrefsV1::RealSaves = 0, VRXPrefsV1::SkippedSaves = 0, VRXPrefsV1::MergedSaves = 0;

void VRXPrefsV1::MarkDirty() { dirty = true; }

void VRXPrefsV1::SetInt(std::string_view key, int value)
{
    // The default differs from the value, so that a missing key never counts as equal.
    if (Preferences::GetInt(key, value ^ 1) == value) return;
    Preferences::SetInt(key, value);
    MarkDirty();
}

void VRXPrefsV1::SetFloat(std::string_view key, float value)
{
    if (Preferences::GetFloat(key, NAN) == value) return;
    Preferences::SetFloat(key, value);
    MarkDirty();
}

void VRXPrefsV1::SetString(std::string_view key, std::string_view value)
{
    if (Preferences::Has(key) && Preferences::GetString(key, value.empty() ? "-" : "") == value) return;
    Preferences::SetString(key, value);
    MarkDirty();
}

void VRXPrefsV1::DeleteKey(std::string_view key)
{
    if (!Preferences::Has(key)) return;
    Preferences::Delete(key);
    MarkDirty();
}

void VRXPrefsV1::DeleteAll()
{
    Preferences::DeleteAll();
    MarkDirty();
}

void VRXPrefsV1::Save()
{
    if (!dirty) {
        ++SkippedSaves;
        return;
    }
    if (engine::Time::Real() - lastRealSaveAt < MinSecondsBetweenRealSaves) {
        pending = true;
        ++MergedSaves;
        VRXPrefsFlushRunnerV1::Ensure();
        return;
    }
    pending = dirty = false;
    lastRealSaveAt = engine::Time::Real();
    ++RealSaves;
    // A write that failed leaves the changes to be saved again.
    Preferences::SaveInBackground([](bool good) { dirty = dirty || !good; });
}

void VRXPrefsV1::Flush()
{
    pending = false;
    if (!dirty) return;
    lastRealSaveAt = engine::Time::Real();
    ++RealSaves;
    dirty = !Preferences::Save();
}

bool VRXPrefsV1::HasUnsavedChanges() { return dirty; }

void VRXPrefsV1::TickPending()
{
    if (pending && engine::Time::Real() - lastRealSaveAt >= MinSecondsBetweenRealSaves) Save();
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
