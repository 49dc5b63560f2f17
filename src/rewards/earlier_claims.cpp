#include "rewards/earlier_claims.h"

#include "device/account_session.h"
#include "device/errands.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/pieces.h"
#include "engine/storage/preferences.h"
#include "wire/addresses.h"

namespace {

constexpr std::pair<const char*, const char*> Kept[] = {{prefs::FreeCoinsPending, address::ClaimFreeCoins},
                                                        {prefs::DailySpinPending, address::TurnDailySpin},
                                                        {prefs::OpenSlotSpins, address::SpinSlots}};

void TakeOver(const std::string& account)
{
    for (const auto& [key, path] : Kept) {
        const std::string ids = engine::Preferences::GetString(key + account);
        for (const std::string& id : engine::Split(ids, ' '))
            if (!id.empty()) Errands::TakeOver(id, path, "{}");
        if (!ids.empty()) VRXPrefsV1::DeleteKey(key + account);
    }
}

engine::Subscription switched;
const engine::PerRun run(switched);

} // namespace

void TakeOverEarlierClaims() { switched = VantrelSocialAuthRuntime::Switched.Subscribe(TakeOver); }
