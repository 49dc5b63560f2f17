#include "languages/language_selector.h"

#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/frame.h"
#include "engine/core/per_run.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "engine/text/font.h"
#include "languages/language_flags.h"
#include "languages/phrase_table.h"
#include "languages/text_tracker.h"

#include <algorithm>
#include <array>
#include <optional>

using Selector = VantrelGlobalLanguageSelectorV172;

engine::Event<std::string> Selector::LanguageChanged;

namespace {

// The order of menus, which is not that of the translations.
constexpr std::array Codes{"ar", "en", "es-AR", "ku", "ru", "it", "fr", "de", "tr", "pt-BR", "zh-CN", "ja", "ko"};
static_assert(Codes.size() == LanguageCodes.size());

// The exact code for whatever was stored or asked for; English when it is none of ours.
std::string Normalize(std::string_view code)
{
    for (const char* known : Codes)
        if (engine::EqualIgnoringCase(known, code)) return known;
    for (const char* known : {"es-AR", "pt-BR", "zh-CN"})
        if (engine::EqualIgnoringCase(std::string_view(known).substr(0, 2), code)) return known;
    return "en";
}

void Save(const std::string& code)
{
    VRXPrefsV1::SetString(prefs::LanguageCode, code);
    VRXPrefsV1::SetInt(prefs::LanguageIsArabic, code == "ar");
    VRXPrefsV1::Save();
}

std::string current; // empty until somebody asks
std::optional<RuntimeTranslation> translation;
const engine::PerRun run(current, translation);

std::string& Current()
{
    using engine::Preferences;
    if (!current.empty()) return current;
    std::string stored = Preferences::GetString(prefs::LanguageCode, Preferences::GetString(prefs::OlderLanguageCode));
    if (stored.empty()) stored = Preferences::GetInt(prefs::LanguageIsArabic) == 1 ? "ar" : "en";
    current = Normalize(stored);
    Save(current);
    return current;
}

} // namespace

const std::string& Selector::CurrentLanguageCode() { return Current(); }
bool Selector::CurrentLanguageIsRtl() { return Current() == "ar" || Current() == "ku"; }

std::string Selector::LocalizeForExternalGui(std::string_view source)
{
    return Translation().TranslateRuntimeText(source);
}

RuntimeTranslation& Selector::Translation()
{
    if (!translation) translation.emplace().SetLanguage(Current());
    return *translation;
}

void Selector::Install()
{
    static engine::Subscription drawing;
    drawing = engine::FrameEvents::BeforeCanvases.Subscribe(FollowTexts);
    ui::Text::Translate = ToShowInPlayersLanguage;
    engine::SetReadersLanguage(Current());
    engine::AddPictureLetter(U'🪙', "vantrelglobal/Texture2D/VRXOrig text_cSymbol");
    engine::AddPictureLetter(U'🏅', "SlotsGoldenWheel/goldenWheel/gw_coin_gold");
    engine::AddPictureLetter(U'💎', "SlotsGoldenWheel/goldenWheel/GW_gem");
}

void Selector::SetLanguage(std::string_view code)
{
    const std::string wanted = Normalize(code), before = Current();
    Current() = wanted;
    Translation().SetLanguage(wanted);
    engine::SetReadersLanguage(wanted);
    Save(wanted);
    ApplyLanguageToTexts(); // whoever hears of the change finds everything translated
    if (wanted != before) LanguageChanged.Raise(wanted);
}

int Selector::MobileLanguageCountV355015() { return int(Codes.size()); }

std::string Selector::MobileLanguageCodeV355015(int index)
{
    return index >= 0 && index < int(Codes.size()) ? Codes[size_t(index)] : "";
}

engine::Ref<engine::Texture> Selector::MobileLanguageFlagV355015(int index)
{
    return LanguageFlag(MobileLanguageCodeV355015(index));
}

int Selector::MobileCurrentIndexV355015()
{
    return int(std::find(Codes.begin(), Codes.end(), Current()) - Codes.begin());
}

bool Selector::SetMobileLanguageByIndexV355015(int index)
{
    const std::string code = MobileLanguageCodeV355015(index);
    if (code.empty()) return false;
    SetLanguage(code);
    return true;
}
