#include "avatars/account_avatars.h"

#include "avatars/avatar_layers.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <iterator>

using engine::Preferences;

namespace {

enum ValueKind { String, Int };
struct PrefSpec {
    const char* key;
    ValueKind kind;
};
constexpr PrefSpec Specs[] = {
    {prefs::AvatarLayers, String},      {prefs::AvatarRevision, Int},       {prefs::AvatarType, String},
    {prefs::AvatarBase, String},        {prefs::AvatarSelected, String},    {prefs::AvatarPhotoPath, String},
    {prefs::ProfileAvatarType, String}, {prefs::ProfileAvatarBase, String}, {prefs::ProfileAvatarPhotoPath, String},
};

struct PrefEntry {
    std::string key;
    int kind = String;
    std::string text;
    int integer = 0;
    RECORD(PrefEntry, key, kind, text, integer)
};
struct PrefSnapshot {
    std::vector<PrefEntry> entries;
    RECORD(PrefSnapshot, entries)
};

std::string HashOf(const std::string& userId) { return engine::Sha256::HexOf(userId).substr(0, 24); }

void SaveSnapshot(const std::string& userId)
{
    PrefSnapshot snapshot;
    for (const PrefSpec& spec : Specs) {
        if (!Preferences::Has(spec.key)) continue;
        snapshot.entries.push_back(
            {spec.key, spec.kind, Preferences::GetString(spec.key), Preferences::GetInt(spec.key)});
    }
    VRXPrefsV1::SetString(prefs::AvatarOfAccount + HashOf(userId), engine::ToJson(snapshot));
}

void RestoreSnapshot(const std::string& userId)
{
    const std::string text = Preferences::GetString(prefs::AvatarOfAccount + HashOf(userId));
    if (text.empty()) return; // the account's first time here
    const auto snapshot = engine::FromJson<PrefSnapshot>(text);
    if (!snapshot) return engine::LogWarning("AVATAR ACCOUNT SNAPSHOT: " + snapshot.error.message);
    for (const PrefEntry& entry : snapshot->entries) {
        const auto isKnown = [&](const PrefSpec& spec) { return entry.key == spec.key && entry.kind == spec.kind; };
        if (std::none_of(std::begin(Specs), std::end(Specs), isKnown)) continue;
        if (entry.kind == String)
            VRXPrefsV1::SetString(entry.key, entry.text);
        else
            VRXPrefsV1::SetInt(entry.key, entry.integer);
    }
}

// Settings from before accounts were told apart belong to whoever signed in last.
void PutAway()
{
    const std::string active = Preferences::GetString(prefs::AvatarActiveUid);
    const std::string owner = active.empty() ? Preferences::GetString(prefs::AuthUserId) : active;
    const auto isSet = [](const PrefSpec& spec) { return Preferences::Has(spec.key); };
    if (!owner.empty() && (!active.empty() || std::any_of(std::begin(Specs), std::end(Specs), isSet)))
        SaveSnapshot(owner);
    for (const PrefSpec& spec : Specs) VRXPrefsV1::DeleteKey(spec.key);
}

} // namespace

void PoolAvatarAccountPrefsV1::SwitchToAccount(const std::string& userId)
{
    if (userId.empty() || userId == Preferences::GetString(prefs::AvatarActiveUid)) return;
    PutAway();
    RestoreSnapshot(userId);
    VRXPrefsV1::SetString(prefs::AvatarActiveUid, userId);
    VRXPrefsV1::Save();
    VRXAvatarPlusData::NotifyChanged();
}

void PoolAvatarAccountPrefsV1::SignOut()
{
    PutAway();
    VRXPrefsV1::DeleteKey(prefs::AvatarActiveUid);
    VRXPrefsV1::Save();
    VRXAvatarPlusData::NotifyChanged();
}

std::string PoolAvatarAccountPrefsV1::GetAccountAvatarFilePath(const std::string& fileName)
{
    const std::string account = Preferences::GetString(prefs::AvatarActiveUid);
    return account.empty() ? fileName : "avatar-accounts/" + HashOf(account) + "/" + fileName;
}
