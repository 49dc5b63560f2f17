#include "device/untold.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <string>
#include <string_view>

namespace {

// It holds the account whose choice it is. Two have names of their own, under which earlier versions left some.
std::string MarkOf(std::string_view preference)
{
    if (preference == prefs::SelectedCue) return prefs::UntoldCueOf;
    if (preference == prefs::ProfileCountry) return prefs::UntoldCountryOf;
    return prefs::UntoldOf + std::string(preference);
}

} // namespace

void Untold::Note(const char* preference) { VRXPrefsV1::SetString(MarkOf(preference), PlayerIdentity::Id()); }

bool Untold::Has(const char* preference)
{
    const std::string of = engine::Preferences::GetString(MarkOf(preference));
    return !of.empty() && of == PlayerIdentity::Id();
}

void Untold::Forget(const char* preference) { VRXPrefsV1::DeleteKey(MarkOf(preference)); }
