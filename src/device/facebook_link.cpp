#include "device/facebook_link.h"

#include "device/own_profile.h"
#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "wire/facebook_id.h"

using Link = PoolFacebookProfileLinkV1;

std::optional<std::string> Link::Valid(std::string_view text)
{
    text = engine::Trim(text);
    return IsFacebookId(text) ? std::optional<std::string>(text) : std::nullopt;
}

std::string Link::UrlOf(const std::string& id) { return IsFacebookId(id) ? UrlPrefix + id : ""; }

std::string Link::GetOwnId() { return Valid(OwnProfile::Read().facebookId).value_or(""); }

bool Link::TrySaveOwnId(std::string_view text)
{
    const auto id = Valid(text);
    if (id) OwnProfile::Choose(&PlayerProfile::facebookId, *id);
    return id.has_value();
}

void Link::ClearOwnId() { OwnProfile::Choose(&PlayerProfile::facebookId, ""); }

void Link::TakeUpOlder()
{
    const std::string key =
        prefs::OlderFacebookId + engine::Sha256::HexOf("FIREBASE:" + PlayerIdentity::Id()).substr(0, 24);
    if (!engine::Preferences::Has(key)) return;
    OwnProfile::Choose(&PlayerProfile::facebookId, Valid(engine::Preferences::GetString(key)).value_or(""));
    VRXPrefsV1::DeleteKey(key);
}
