#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// The order of all translations. English comes first: it is what the code is written in.
inline constexpr std::array LanguageCodes{"en", "ar", "es-AR", "ku",    "ru", "it", "fr",
                                          "de", "tr", "pt-BR", "zh-CN", "ja", "ko"};
int LanguageIndex(std::string_view code); // English for a code that is none of ours

// One wording in all languages; an empty cell stands for the English one.
using Wordings = std::array<std::string, LanguageCodes.size()>;
const std::string& In(const Wordings& wordings, int language);

// Wordings with places for numbers, "Day {0} of 7", found by the finished text. A place takes a number or another
// wording of the same catalogue, which is translated with it; "{0*}" also takes the name of a thing, and "{0!}" that of
// a person, which stays as it is.
class PhraseCatalogue {
public:
    void Add(Wordings wordings);
    std::optional<std::string> Translate(std::string_view text, int language) const;
    bool NamesPerson(std::string_view text) const; // in one of the wordings

private:
    const Wordings* Find(std::string_view text) const;
    std::optional<std::vector<std::string>> Match(std::string_view pattern, std::string_view text, int language) const;

    std::vector<Wordings> templates;
    std::unordered_map<std::string, Wordings> plain;
};

// The interface's own wordings, from assets/Localization: en.json lists them, the other files translate.
class PhraseTable {
public:
    static const PhraseTable& Get(); // read at the first call

    struct Found {
        const Wordings& wordings;
        int language; // in which the text was found
        bool isDialogue;
    };
    // By its wording in any language, whatever the letter case. Of equal ones the first in the list answers, so "SHOP"
    // is found as "Shop"; but what is not in capitals finds itself.
    std::optional<Found> Find(std::string_view text) const;
    const std::vector<Wordings>& Prefixes() const { return prefixes; } // "Level " and the like, before a number or name
    const PhraseCatalogue& WithPlaces() const { return withPlaces; }

private:
    PhraseTable();
    void Add(Wordings wordings, bool isDialogue);

    struct Row {
        Wordings wordings;
        bool isDialogue;
    };
    std::vector<Row> rows;
    std::unordered_map<std::string, std::pair<size_t, int>> byWording; // in capitals or as it is, to row and language
    std::vector<Wordings> prefixes;
    PhraseCatalogue withPlaces;
};

// The texts of the seven-day pass, from a catalogue of their own.
class RoyalPassLocalizationV1 {
public:
    static std::optional<std::string> TryTranslate(std::string_view text, std::string_view code);
};
