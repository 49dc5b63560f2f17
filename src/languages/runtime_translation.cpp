#include "languages/runtime_translation.h"

#include "engine/data/text.h"
#include "languages/arabic_shaping.h"
#include "languages/generated_forms.h"
#include "languages/number_marks.h"
#include "languages/phrase_table.h"

namespace {

constexpr size_t MostTexts = 4096; // scores and prices make new ones all the time
const int Arabic = LanguageIndex("ar"), Kurdish = LanguageIndex("ku");

// A venue's greeting is long: its first sentence gets a line of its own.
std::string InTwoLines(std::string_view dialogue)
{
    for (size_t at = 0; at < dialogue.size();) {
        const char32_t c = engine::NextCharacter(dialogue, at);
        const std::string_view rest = engine::Trim(dialogue.substr(at));
        if ((c != '.' && c != '!' && c != '?' && c != 0x061F) || rest.empty()) continue;
        return ArabicKurdishDisplay::Fix(dialogue.substr(0, at)) + "\n" + ArabicKurdishDisplay::Fix(rest);
    }
    return ArabicKurdishDisplay::Fix(dialogue);
}

const std::string WideColon = "："; // it brings its own blank
std::string ColonIn(int language)
{
    const std::string_view code = LanguageCodes[size_t(language)];
    return code == "fr" ? " :" : code == "zh-CN" || code == "ja" ? WideColon : ":";
}

} // namespace

void RuntimeTranslation::SetLanguage(std::string_view code)
{
    language = LanguageIndex(code);
    Forget();
}

const std::string& RuntimeTranslation::TranslateRuntimeText(std::string_view text)
{
    if (const auto known = translationCache.find(text); known != translationCache.end()) return known->second;
    if (translationCache.size() >= MostTexts) Forget();
    const std::string_view core = engine::Trim(text);
    std::string shown(text);
    if (!core.empty()) shown.replace(size_t(core.data() - text.data()), core.size(), Translate(core));
    return translationCache.emplace(text, std::move(shown)).first->second;
}

// A thing's name and what it is, each a phrase of its own, as "Five Ball Hero: pocketing 5 balls in a row". Both are
// English: "SERVER: ..." has a wording of its own, and begins with what Germans call several of them.
std::optional<std::string> RuntimeTranslation::TranslateExplained(std::string_view core) const
{
    const PhraseTable& table = PhraseTable::Get();
    const size_t colon = core.find(": ");
    if (colon == core.npos || table.WithPlaces().NamesPerson(core)) return std::nullopt;
    const auto translate = [&](std::string_view half) -> std::optional<std::string> {
        const auto found = table.Find(half);
        if (found) return found->language == 0 ? std::optional(In(found->wordings, language)) : std::nullopt;
        return half.find('\n') == half.npos ? table.WithPlaces().Translate(half, language) : std::nullopt;
    };
    const auto name = translate(core.substr(0, colon)), what = translate(core.substr(colon + 2));
    if (!name || !what) return std::nullopt;
    const std::string sign = ColonIn(language);
    return *name + sign + (sign == WideColon ? "" : " ") + *what;
}

std::string RuntimeTranslation::Translate(std::string_view core) const
{
    const PhraseTable& table = PhraseTable::Get();
    std::string translated;
    if (const auto found = table.Find(core)) {
        if (language == Arabic && found->isDialogue) return InTwoLines(In(found->wordings, language));
        // In its own language a text keeps its capitals.
        translated = found->language == language ? std::string(core) : In(found->wordings, language);
    } else if (const auto label =
                   core.ends_with(':') ? table.Find(engine::Trim(core.substr(0, core.size() - 1))) : std::nullopt) {
        translated =
            label->language == language ? std::string(core) : In(label->wordings, language) + ColonIn(language);
    } else if (auto both = TranslateExplained(core)) {
        translated = std::move(*both);
    } else if (auto pass = RoyalPassLocalizationV1::TryTranslate(core, LanguageCodes[size_t(language)])) {
        translated = std::move(*pass);
    } else if (auto filled = table.WithPlaces().Translate(core, language)) {
        translated = std::move(*filled);
    } else {
        translated = TranslateDynamicCore(core, language);
        if (onUnknown && translated == core) onUnknown(core);
    }
    if (language == Arabic || language == Kurdish) return ArabicKurdishDisplay::Fix(translated);
    return WithNumberMarksOf(language, std::move(translated));
}
