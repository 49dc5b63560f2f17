#include "languages/phrase_table.h"

#include "engine/data/json_document.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <algorithm>

namespace json = boost::json;

namespace {

json::value Read(const std::string& path)
{
    const auto text = engine::Assets::Text(path);
    engine::JsonError error;
    json::value document = text ? engine::ReadDocument(*text, error) : json::value();
    if (!document.is_object()) engine::LogError("No translations in " + path + " " + error.message);
    return document.is_object() ? document : json::value(json::object());
}

std::string TextAt(const json::object& from, std::string_view key)
{
    const json::value* value = from.if_contains(key);
    return value && value->is_string() ? std::string(value->get_string()) : std::string();
}

// "{3}", "{3*}" or "{3!}" at the front of a text; its length, or none.
size_t PlaceLength(std::string_view text)
{
    if (!text.starts_with('{')) return 0;
    size_t end = text.find_first_not_of("0123456789", 1);
    if (end == text.npos || end == 1) return 0;
    if (text[end] == '*' || text[end] == '!') ++end;
    return text.substr(end).starts_with('}') ? end + 1 : 0;
}

size_t NextPlace(std::string_view text)
{
    size_t at = 0;
    while (at < text.size() && !PlaceLength(text.substr(at))) ++at;
    return at;
}

// What stands between the marks of a colour; the whole text when it has none.
std::string_view WithoutColor(std::string_view text)
{
    constexpr std::string_view Begin = "<color=", End = "</color>";
    const size_t from = text.find('>');
    if (!text.starts_with(Begin) || !text.ends_with(End) || from + 1 > text.size() - End.size()) return text;
    return text.substr(from + 1, text.size() - End.size() - from - 1);
}

} // namespace

int LanguageIndex(std::string_view code)
{
    const auto found = std::find_if(LanguageCodes.begin(), LanguageCodes.end(),
                                    [&](const char* known) { return engine::EqualIgnoringCase(known, code); });
    return found == LanguageCodes.end() ? 0 : int(found - LanguageCodes.begin());
}

const std::string& In(const Wordings& wordings, int language)
{
    const std::string& wanted = wordings[size_t(language)];
    return wanted.empty() ? wordings[0] : wanted;
}

void PhraseCatalogue::Add(Wordings wordings)
{
    if (NextPlace(wordings[0]) < wordings[0].size()) templates.push_back(wordings);
    std::string english = wordings[0];
    plain[std::move(english)] = std::move(wordings);
}

const Wordings* PhraseCatalogue::Find(std::string_view text) const
{
    const auto found = plain.find(std::string(text));
    return found == plain.end() ? nullptr : &found->second;
}

// What stands in the pattern's places, translated; none when the text is another one.
std::optional<std::vector<std::string>> PhraseCatalogue::Match(std::string_view pattern, std::string_view text,
                                                               int language) const
{
    std::vector<std::string> filled;
    while (true) {
        const size_t fixed = NextPlace(pattern);
        if (!text.starts_with(pattern.substr(0, fixed))) return {};
        text.remove_prefix(fixed);
        pattern.remove_prefix(fixed);
        if (pattern.empty()) return text.empty() ? std::optional(filled) : std::nullopt;

        const size_t length = PlaceLength(pattern), number = size_t(std::stoul(std::string(pattern.substr(1, 3))));
        const bool isPerson = pattern[length - 2] == '!', takesAny = isPerson || pattern[length - 2] == '*';
        pattern.remove_prefix(length);
        const std::string_view next = pattern.substr(0, NextPlace(pattern));
        const std::string_view filling = text.substr(0, next.empty() ? text.npos : text.find(next));
        const std::string_view words = WithoutColor(filling);
        const Wordings* known = isPerson ? nullptr : Find(words); // Jordan is a country, too
        const bool isNumber = words.find_first_not_of("0123456789,:") == words.npos;
        const bool isName = takesAny && words.find('\n') == words.npos; // not all the lines that follow
        if (words.empty() || (!known && !isNumber && !isName)) return {};
        filled.resize(std::max(filled.size(), number + 1));
        filled[number] = filling;
        if (known) filled[number].replace(size_t(words.data() - filling.data()), words.size(), In(*known, language));
        text.remove_prefix(filling.size());
    }
}

bool PhraseCatalogue::NamesPerson(std::string_view text) const
{
    return std::ranges::any_of(templates, [&](const Wordings& wordings) {
        return wordings[0].find("!}") != std::string::npos && Match(wordings[0], text, 0);
    });
}

std::optional<std::string> PhraseCatalogue::Translate(std::string_view text, int language) const
{
    if (text.empty()) return {};
    if (const Wordings* known = Find(text)) return In(*known, language);
    for (const Wordings& wordings : templates) {
        const auto filled = Match(wordings[0], text, language);
        if (!filled) continue;
        std::string_view rest = In(wordings, language);
        std::string translated;
        while (!rest.empty()) {
            const size_t fixed = NextPlace(rest);
            translated += rest.substr(0, fixed);
            rest.remove_prefix(fixed);
            if (rest.empty()) break;
            const size_t number = size_t(std::stoul(std::string(rest.substr(1, 3))));
            if (number < filled->size()) translated += (*filled)[number];
            rest.remove_prefix(PlaceLength(rest));
        }
        return translated;
    }
    if (text.find('\n') == text.npos) return {};

    std::string lines;
    bool any = false;
    for (size_t from = 0; from <= text.size();) {
        const size_t end = std::min(text.find('\n', from), text.size());
        const std::string_view line = text.substr(from, end - from);
        const auto translated = Translate(line, language);
        any |= translated.has_value();
        lines += (from > 0 ? "\n" : "") + translated.value_or(std::string(line));
        from = end + 1;
    }
    return any ? std::optional(lines) : std::nullopt;
}

const PhraseTable& PhraseTable::Get()
{
    static const PhraseTable table;
    return table;
}

PhraseTable::PhraseTable()
{
    std::array<json::value, LanguageCodes.size()> files;
    for (size_t i = 0; i < files.size(); ++i) files[i] = Read(std::string("Localization/") + LanguageCodes[i]);

    const auto each = [&](std::string_view list, auto take) {
        const json::value* entries = files[0].get_object().if_contains(list);
        if (!entries || !entries->is_array()) return;
        for (const json::value& english : entries->get_array()) {
            if (!english.is_string()) continue;
            Wordings wordings{std::string(english.get_string())};
            for (size_t i = 1; i < files.size(); ++i) wordings[i] = TextAt(files[i].get_object(), wordings[0]);
            take(std::move(wordings));
        }
    };
    each("phrases", [&](Wordings w) { Add(std::move(w), false); });
    each("dialogues", [&](Wordings w) { Add(std::move(w), true); });
    each("countries", [&](Wordings w) { Add(std::move(w), false); });
    each("prefixes", [&](Wordings w) { prefixes.push_back(std::move(w)); });

    const auto index = [&](size_t row, size_t language) {
        const std::string& wording = rows[row].wordings[language];
        if (!wording.empty()) byWording.try_emplace(engine::ToUpper(wording), row, int(language));
    };
    for (size_t row = 0; row < rows.size(); ++row) { // first of all: "Start" is English, although Germans say it too
        index(row, 0);
        byWording.try_emplace(rows[row].wordings[0], row, 0); // "Cues" finds itself, and not "CUES" before it
    }
    for (size_t row = 0; row < rows.size(); ++row)
        for (size_t language = 1; language < LanguageCodes.size(); ++language) index(row, language);
}

void PhraseTable::Add(Wordings wordings, bool isDialogue)
{
    withPlaces.Add(wordings); // a place may hold any other wording
    if (NextPlace(wordings[0]) < wordings[0].size()) return;
    rows.push_back({std::move(wordings), isDialogue});
}

std::optional<PhraseTable::Found> PhraseTable::Find(std::string_view text) const
{
    auto found = byWording.find(std::string(text));
    if (found == byWording.end()) found = byWording.find(engine::ToUpper(text));
    if (found == byWording.end()) return {};
    const auto& [row, language] = found->second;
    return Found{rows[row].wordings, language, rows[row].isDialogue};
}

std::optional<std::string> RoyalPassLocalizationV1::TryTranslate(std::string_view text, std::string_view code)
{
    static const PhraseCatalogue catalogue = [] {
        PhraseCatalogue read;
        const json::value file = Read("RoyalPass/royal_pass_localization");
        const json::value* entries = file.get_object().if_contains("entries");
        if (!entries || !entries->is_array()) return read;
        for (const json::value& entry : entries->get_array()) {
            const json::value* values = entry.is_object() ? entry.get_object().if_contains("values") : nullptr;
            if (!values || !values->is_array() || values->get_array().size() != LanguageCodes.size()) continue;
            Wordings wordings;
            for (size_t i = 0; i < wordings.size(); ++i)
                if (values->get_array()[i].is_string()) wordings[i] = values->get_array()[i].get_string();
            wordings[0] = TextAt(entry.get_object(), "source");
            if (!wordings[0].empty()) read.Add(std::move(wordings));
        }
        return read;
    }();
    return catalogue.Translate(text, LanguageIndex(code));
}
