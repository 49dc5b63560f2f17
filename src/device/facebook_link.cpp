#include "device/facebook_link.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "wire/facebook_id.h"

using Link = PoolFacebookProfileLinkV1;

namespace {

std::string Key()
{
    return prefs::FacebookId + engine::Sha256::HexOf("FIREBASE:" + PlayerIdentity::Id()).substr(0, 24);
}

} // namespace

std::optional<std::string> Link::Valid(std::string_view text)
{
    text = engine::Trim(text);
    return IsFacebookId(text) ? std::optional<std::string>(text) : std::nullopt;
}

std::string Link::GetOwnId() { return Valid(engine::Preferences::GetString(Key())).value_or(""); }

bool Link::WasCleared() { return engine::Preferences::Has(Key()) && GetOwnId().empty(); }

bool Link::TrySaveOwnId(std::string_view text)
{
    const auto id = Valid(text);
    if (!id) return false;
    VRXPrefsV1::SetString(Key(), *id);
    VRXPrefsV1::Save();
    return true;
}

void Link::NoteTold()
{
    if (!WasCleared()) return;
    VRXPrefsV1::DeleteKey(Key());
    VRXPrefsV1::Save();
}

void Link::ClearOwnId()
{
    VRXPrefsV1::SetString(Key(), "");
    VRXPrefsV1::Save();
}
