#include "languages/text_tracker.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "languages/arabic_shaping.h"
#include "languages/language_selector.h"
#include "languages/number_marks.h"
#include "languages/phrase_table.h"
#include "languages/reading_order.h"

#include <algorithm>
#include <unordered_set>

using engine::Object;

namespace {

bool Contains(std::string_view text, std::initializer_list<std::string_view> parts)
{
    return std::any_of(parts.begin(), parts.end(), [&](std::string_view part) { return text.find(part) != text.npos; });
}

// Screens call the texts that show a person's name by a few names.
bool LooksLikePlayerNameObject(const Object& object)
{
    const std::string name = engine::ToUpper(object.Name());
    if (name.starts_with("LABEL")) return false; // the caption beside it
    if (Contains(name, {"PLAYER NAME", "PLAYERNAME", "OPPONENTNAME", "DISPLAY NAME", "NICKNAME", "OPPONENT NAME",
                        "BOT NAME"}) ||
        name == "PLAYER" || name == "OPPONENT" || name == "BOT")
        return true;
    if (name != "NAME" && !name.ends_with(" NAME")) return false;
    engine::Ref<Object> above = object.Parent();
    for (int i = 0; i < 3 && above; ++i, above = above->Parent())
        if (Contains(engine::ToUpper(above->Name()), {"PLAYER", "OPPONENT", "MATCHMAKING"})) return true;
    return false;
}

// A first "<" with a letter or "/" behind it, and a ">" later: shaping would tear the tag apart. Names have none.
bool LooksLikeRichText(std::string_view text)
{
    const size_t open = text.find('<');
    if (open == text.npos || open + 1 >= text.size() || text.find('>', open) == text.npos) return false;
    size_t next = open + 1;
    return text[next] == '/' || engine::IsLetter(engine::NextCharacter(text, next));
}

// Each text is looked at once for being a name.
template <class Text>
void MarkNames(const std::vector<engine::Ref<Text>>& texts, std::unordered_set<int32_t>& known)
{
    if (known.size() > 2 * texts.size() + 1000) known.clear();
    for (const auto& text : texts)
        if (known.insert(text->InstanceId()).second && LooksLikePlayerNameObject(text->Owner())) text->foreign = true;
}

template <class Text, class Take>
void Show(const Text& text, const std::string& source, Take take)
{
    const std::string& shown =
        text.foreign ? source : VantrelGlobalLanguageSelectorV172::Translation().TranslateRuntimeText(source);
    if (VRXArabicV1::NeedsShaping(shown) && (text.foreign || !LooksLikeRichText(shown)))
        take(VRXArabicPlayerNamesFixV1::FixArabicName(shown));
    else
        take(shown);
}

const std::string& Source(const ui::Text& text)
{
    const bool isEnglish = VantrelGlobalLanguageSelectorV172::CurrentLanguageCode() == "en";
    return text.meaning.empty() || isEnglish ? text.Value() : text.meaning;
}

bool ShowsPicture(const Object& object)
{
    for (const auto& graphic : object.GetBelow<ui::Graphic>()) {
        const auto* image = dynamic_cast<const ui::Image*>(graphic.Get());
        if (image ? bool(image->sprite) : dynamic_cast<const ui::RawImage*>(graphic.Get()) != nullptr) return true;
    }
    return false;
}

// A name beside its face, a number beside its coin: they stay there, whichever way one reads.
bool StandsBesidePicture(const ui::Text& text)
{
    const engine::Ref<Object> around = text.Owner().Parent();
    if (!around) return false;
    const engine::Rect own = ui::ScreenBox(text.Owner());
    const float letter = float(text.fontSize) * own.h / std::max(text.Pose().LocalRect().h, 1.0f);
    for (const auto& neighbour : around->Children()) {
        if (neighbour.Get() == &text.Owner() || !neighbour->IsActive() || !neighbour->transform.IsRect()) continue;
        const engine::Rect box = ui::ScreenBox(*neighbour);
        const float gap = own.x - box.Right();
        if (gap < 2 * letter && gap > -letter && box.x < own.x && box.y < own.Center().y &&
            box.Top() > own.Center().y && ShowsPicture(*neighbour))
            return true;
    }
    return false;
}

// Who reads from the right begins every line there. In a row that has changed sides, what ended at the right does, too.
bool ChangesSides(const ui::Text& text)
{
    if (!text.Owner().IsActiveInHierarchy()) return false;
    if (const auto around = text.Owner().Parent(); around && around->Get<ReadingOrder>()) return true;
    const bool isAtLeft = int(text.alignment) % 3 == 0, isTranslated = !text.foreign && text.Shown() != text.Value();
    return isAtLeft && (isTranslated || !StandsBesidePicture(text));
}

} // namespace

std::string ToShowInPlayersLanguage(const ui::Text& text)
{
    std::string shown;
    Show(text, Source(text), [&](const std::string& found) { shown = found; });
    return shown;
}

std::string ToCopyInPlayersLanguage(std::string_view text)
{
    const int language = LanguageIndex(VantrelGlobalLanguageSelectorV172::CurrentLanguageCode());
    const auto translated = PhraseTable::Get().WithPlaces().Translate(text, language);
    return translated ? WithNumberMarksOf(language, *translated) : std::string(text);
}

void ApplyLanguageToTexts()
{
    static std::unordered_set<int32_t> known, knownInWorld;
    const bool fromRight = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl();

    std::vector<int32_t> typed;
    for (const auto& field : engine::FindAll<ui::InputField>(true))
        if (field->text) typed.push_back(field->text->InstanceId());

    const auto texts = engine::FindAll<ui::Text>(true);
    MarkNames(texts, known);
    for (const auto& text : texts) {
        if (std::find(typed.begin(), typed.end(), text->InstanceId()) != typed.end()) continue;
        Show(*text, Source(*text), [&](const std::string& shown) { text->SetShown(shown); });
        text->SetMirrored(fromRight && ChangesSides(*text));
    }
    const auto inWorld = engine::FindAll<engine::WorldText>(true);
    MarkNames(inWorld, knownInWorld);
    for (const auto& text : inWorld)
        Show(*text, text->Text(), [&](const std::string& shown) { text->SetShown(shown); });
}

// To look through them all takes long, and mostly nobody has written anything. But what is a name may be told later
// than its letters, and a text's side follows from what stands around it.
void FollowTexts()
{
    constexpr double LookAgainAfter = 0.25;
    static int64_t followed = 0;
    static double lookedAt = -LookAgainAfter;
    const int64_t written = ui::Text::written + engine::WorldText::written;
    const double now = engine::Time::Real(), since = now - lookedAt;
    const bool isFresh = written == followed && since >= 0 && since < LookAgainAfter;
    if (isFresh && !VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl()) return;
    followed = written;
    lookedAt = now;
    ApplyLanguageToTexts();
}
