#include "device/shot_pacing.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/storage/preferences.h"

int PoolShotPacingSettingsV202::Multiplier()
{
    // 1 is an older way to say "on".
    switch (engine::Preferences::GetInt(prefs::FastBallStop)) {
    case 1:
    case 5:
        return 5;
    case 2:
        return 2;
    default:
        return 1;
    }
}

void PoolShotPacingSettingsV202::SaveMultiplier(int multiplier)
{
    VRXPrefsV1::SetInt(prefs::FastBallStop, multiplier == 1 ? 0 : multiplier);
    VRXPrefsV1::Save();
}

void PoolShotPacingSettingsV202::CycleMultiplier()
{
    const int now = Multiplier();
    SaveMultiplier(now == 1 ? 2 : now == 2 ? 5 : 1);
}
