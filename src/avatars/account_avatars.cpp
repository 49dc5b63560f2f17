/*
 * Keeps a separate set of avatar settings for each account on one device. The live settings belong
 * to the active account; when another signs in or the session ends, PutAway stores them as a JSON
 * snapshot under a hash of the user id and deletes them, and RestoreSnapshot brings back those of
 * the new account. Install ties this to the session's events.
 */
#include "avatars/account_avatars.h"

#include "avatars/avatar_layers.h"
#include "device/account_session.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <string_view>
#include <vector>

using engine::Preferences;

namespace {

// All that an avatar is made of has names that begin so: what it wears and where, and its pictures.
constexpr std::string_view Beginnings[] = {prefs::AvatarLayers, "VRK_PROFILE_AVATAR_", prefs::ProfileAvatar,
                                           prefs::OwnAvatarPicture};

// The numbers are written into stored snapshots, so 0, 1 and 2 must keep their meaning.
enum ValueKind { String, Int, Float }; // as a snapshot counts them
struct PrefEntry {
    std::string key;
    int kind = String;
    std::string text;
    int integer = 0;
    float number = 0;
    RECORD(PrefEntry, key, kind, text, integer, number)
};
struct PrefSnapshot {
    std::vector<PrefEntry> entries;
    RECORD(PrefSnapshot, entries)
};

std::vector<std::string> Keys()
{
    std::vector<std::string> keys;
    for (const std::string_view beginning : Beginnings)
        for (std::string& key : Preferences::KeysFrom(beginning)) keys.push_back(std::move(key));
    return keys;
}

// Takes 24 of the 64 hexadecimal digits. The snapshot's key and the picture folder are both built
// from it, so another length would lose touch with what is stored.
std::string HashOf(const std::string& userId) { return engine::Sha256::HexOf(userId).substr(0, 24); }

void SaveSnapshot(const std::string& userId)
{
    PrefSnapshot snapshot;
    for (const std::string& key : Keys()) {
        PrefEntry& entry = snapshot.entries.emplace_back(PrefEntry{.key = key});
        const Preferences::Kind kind = Preferences::KindOf(key);
        if (kind == Preferences::Kind::Int) {
            entry.kind = Int;
            entry.integer = Preferences::GetInt(key);
        } else if (kind == Preferences::Kind::Float) {
            entry.kind = Float;
            entry.number = Preferences::GetFloat(key);
        } else {
            entry.text = Preferences::GetString(key);
        }
    }
    VRXPrefsV1::SetString(prefs::AvatarOfAccount + HashOf(userId), engine::ToJson(snapshot));
}

// Only writes and deletes nothing, so PutAway has to clear the former account's settings first.
void RestoreSnapshot(const std::string& userId)
{
    const std::string text = Preferences::GetString(prefs::AvatarOfAccount + HashOf(userId));
    if (text.empty()) return; // the account's first time here
    const auto snapshot = engine::FromJson<PrefSnapshot>(text);
    // Nothing is restored from an unreadable snapshot, and the account begins without avatar
    // settings.
    if (!snapshot) return engine::LogWarning("AVATAR ACCOUNT SNAPSHOT: " + snapshot.error.message);
    for (const PrefEntry& entry : snapshot->entries) {
        if (entry.kind == String)
            VRXPrefsV1::SetString(entry.key, entry.text);
        else if (entry.kind == Int)
            VRXPrefsV1::SetInt(entry.key, entry.integer);
        else
            VRXPrefsV1::SetFloat(entry.key, entry.number);
    }
}

// Settings from before accounts were told apart belong to whoever signed in last.
void PutAway()
{
    const std::string active = Preferences::GetString(prefs::AvatarActiveUid);
    const std::string owner = active.empty() ? Preferences::GetString(prefs::AuthUserId) : active;
    const std::vector<std::string> keys = Keys();
    // A known active account is saved even without settings, so that an emptied avatar doesn't
    // come back from an older snapshot. Without an active account an empty list isn't saved.
    if (!owner.empty() && (!active.empty() || !keys.empty())) SaveSnapshot(owner);
    for (const std::string& key : keys) VRXPrefsV1::DeleteKey(key);
}

engine::Subscription switched, signedOut;
const engine::PerRun run(switched, signedOut);

} // namespace

void PoolAvatarAccountPrefsV1::Install()
{
    using Session = VantrelSocialAuthRuntime;
    switched = Session::Switched.Subscribe(SwitchToAccount);
    signedOut = Session::SignedOut.Subscribe(SignOut);
}

void PoolAvatarAccountPrefsV1::SwitchToAccount(const std::string& userId)
{
    if (userId.empty() || userId == Preferences::GetString(prefs::AvatarActiveUid)) return;
    PutAway();
    RestoreSnapshot(userId);
    // Set only now, because PutAway reads the former account from this key.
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

// Signed out, the bare name comes back; otherwise face.png becomes avatar-accounts/, the 24 digits
// of the account's hash and /face.png.
std::string PoolAvatarAccountPrefsV1::GetAccountAvatarFilePath(const std::string& fileName)
{
    const std::string account = Preferences::GetString(prefs::AvatarActiveUid);
    return account.empty() ? fileName : "avatar-accounts/" + HashOf(account) + "/" + fileName;
}
