#include "rewards/earlier_claims.h"

#include "device/account_session.h"
#include "device/errands.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/pieces.h"
#include "engine/storage/preferences.h"

namespace {

constexpr std::pair<const char*, const char*> Kept[] = {{prefs::FreeCoinsPending, "/api/game/free-coins/claim"},
                                                        {prefs::DailySpinPending, "/api/game/daily-spin/spin"},
                                                        {prefs::OpenSlotSpins, "/api/game/slotsSpinV2"}};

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
