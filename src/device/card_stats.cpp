#include "device/card_stats.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/profile_stats.h"
#include "device/trophy_store.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"
#include "wire/level_economy.h"
#include "wire/trophies.h"

using Stats = PoolPlayerCardStatsV1;

Stats::Snapshot Stats::BuildLocal()
{
    Snapshot snapshot{1,
                      PlayerIdentity::Id(),
                      engine::Preferences::GetString(prefs::AccountId),
                      0,
                      0,
                      PoolOnlinePottedTotalV16::ReadForCurrentAccount()};
    for (int level = 1; level <= rules::VenueCount; ++level) {
        snapshot.trophiesWon += VRXTrophyStoreV12::CountForLevel(level);
        snapshot.trophiesTotal += VRXTrophyDataV12::PlaqueTotal(level);
    }
    return snapshot;
}

bool Stats::IsForAccount(const Snapshot& snapshot, const std::string& playerId)
{
    return snapshot.version == 1 && !playerId.empty() && !snapshot.accountUid.empty() &&
           (snapshot.accountUid == playerId || snapshot.publicId == playerId) && snapshot.trophiesWon >= 0 &&
           snapshot.trophiesTotal >= snapshot.trophiesWon && snapshot.pottedBalls >= 0;
}

std::string Stats::LiveSignature() { return engine::ToJson(BuildLocal()); }
