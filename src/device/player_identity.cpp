#include "device/player_identity.h"

#include "device/account_session.h"
#include "device/flags.h"
#include "device/own_profile.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "engine/platform/services.h"
#include "engine/storage/preferences.h"

#include <initializer_list>

using engine::Preferences;

namespace {

constexpr PlayerIdentity::Nation AllCountries[] = {
    {"Egypt", "eg"},          {"Saudi Arabia", "sa"}, {"UAE", "ae"},         {"Qatar", "qa"},
    {"Kuwait", "kw"},         {"Jordan", "jo"},       {"Lebanon", "lb"},     {"Morocco", "ma"},
    {"Algeria", "dz"},        {"Tunisia", "tn"},      {"Iraq", "iq"},        {"Kurdistan Region - Iraq", "krd"},
    {"Syria", "sy"},          {"Palestine", "ps"},    {"Turkey", "tr"},      {"USA", "us"},
    {"United Kingdom", "gb"}, {"France", "fr"},       {"Germany", "de"},     {"Italy", "it"},
    {"Spain", "es"},          {"Portugal", "pt"},     {"Netherlands", "nl"}, {"Belgium", "be"},
    {"Switzerland", "ch"},    {"Austria", "at"},      {"Greece", "gr"},      {"Sweden", "se"},
    {"Norway", "no"},         {"Denmark", "dk"},      {"Finland", "fi"},     {"Poland", "pl"},
    {"Czech Republic", "cz"}, {"Ireland", "ie"},      {"Russia", "ru"},      {"Ukraine", "ua"},
    {"Brazil", "br"},         {"Argentina", "ar"},    {"Chile", "cl"},       {"Peru", "pe"},
    {"Mexico", "mx"},         {"Canada", "ca"},       {"Australia", "au"},   {"India", "in"},
    {"China", "cn"},          {"Japan", "jp"},        {"South Korea", "kr"}, {"South Africa", "za"},
};

std::string FirstWritten(std::initializer_list<const char*> keys)
{
    for (const char* key : keys)
        if (const std::string value = Preferences::GetString(key); !engine::IsBlank(value)) return value;
    return {};
}

} // namespace

std::string PlayerIdentity::Id()
{
    const std::string& signedIn = VantrelSocialAuthRuntime::Current().userId;
    return std::string(engine::Trim(signedIn.empty() ? Preferences::GetString(prefs::FirebaseUid) : signedIn));
}

std::string PlayerIdentity::AccountKey(std::string_view prefix)
{
    static std::string of, digest; // pages ask in each frame
    if (std::string id = Id(); digest.empty() || id != of) {
        digest = engine::Sha256::HexOf(id).substr(0, 32);
        of = std::move(id);
    }
    return std::string(prefix) + digest;
}

std::string PlayerIdentity::Name()
{
    const std::string name = FirstWritten({prefs::ProfileName, prefs::PlayerName, prefs::PlayerNameOfServer});
    return name.empty() ? "Player" : std::string(engine::Trim(name));
}

std::string PlayerIdentity::Country() { return FirstWritten({prefs::ProfileCountry, prefs::PlayerCountry}); }

std::string PlayerIdentity::CountryCode()
{
    const std::string code = FirstWritten({prefs::ProfileCountryCode, prefs::PlayerCountryCode});
    return CodeOfCountry(code.empty() ? Country() : code);
}

std::string PlayerIdentity::DeviceId()
{
    std::string id(engine::Trim(Preferences::GetString(prefs::DeviceId)));
    if (!id.empty()) return id;
    id = engine::NewGuid();
    VRXPrefsV1::SetString(prefs::DeviceId, id);
    VRXPrefsV1::Save();
    return id;
}

std::string PlayerIdentity::CodeOfCountry(std::string_view codeOrName)
{
    const std::string_view text = engine::Trim(codeOrName);
    if (const std::string known = ZQOriginalFlags::Normalize(text); !known.empty()) return known;
    if (text.size() <= 3 && text.find(' ') == text.npos && !engine::EqualIgnoringCase(text, "UAE") &&
        !engine::EqualIgnoringCase(text, "USA"))
        return engine::ToLower(text);
    for (const Nation& country : AllCountries)
        if (engine::EqualIgnoringCase(country.name, text)) return country.code;
    return {};
}

std::span<const PlayerIdentity::Nation> PlayerIdentity::Countries() { return AllCountries; }

const PlayerIdentity::Nation& PlayerIdentity::ShownCountry()
{
    for (const std::string& code : {CountryCode(), engine::ToLower(engine::platform::Region())})
        for (const Nation& country : AllCountries)
            if (country.code == code) return country;
    return AllCountries[0];
}

void PlayerIdentity::ChooseCountry(const Nation& country)
{
    OwnProfile::Choose(&PlayerProfile::country, country.name);
    CopyCountry();
}

void PlayerIdentity::CopyCountry()
{
    const std::string country = OwnProfile::Read().country, code = CodeOfCountry(country);
    for (const auto& [key, text] : {std::pair{prefs::PlayerCountry, country},
                                    {prefs::OnlinePlayerCountry, country},
                                    {prefs::ProfileCountryCode, code},
                                    {prefs::PlayerCountryCode, code}})
        if (text.empty())
            VRXPrefsV1::DeleteKey(key);
        else
            VRXPrefsV1::SetString(key, text);
    VRXPrefsV1::Save();
}
