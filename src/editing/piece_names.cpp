/*
 * Turns an object of the screen into an entry for the editor's list, with a short English label,
 * an Arabic one and an icon. NamedElement first clears the object's name of marker words, then
 * looks up the Arabic name by the words it holds, and last adds the text that the object shows.
 * The key is passed through untouched, so labels can change without losing saved entries.
 */
#include "editing/piece_names.h"

#include "engine/data/text.h"

namespace {

// The first word that a name holds counts.
constexpr struct {
    // In lower case, as it is compared with a lowered name. Longer phrases must stand before the
    // shorter ones they contain: "Timer Back" finds "timer back" first, but would be called
    // "timer" if the two changed places.
    const char *word, *arabic;
} Names[] = {{"top bar label", "اسم زر الشريط العلوي"},
             {"home top bar", "الشريط العلوي"},
             {"gameplay background", "خلفية اللعبة"},
             {"table", "الترابيزة"},
             {"side power cue", "عصاية القوة الجانبية"},
             {"cue visual", "العصاية داخل الترابيزة"},
             {"spin hit", "نقطة السبين"},
             {"spin ball", "كرة السبين"},
             {"power arc", "مؤشر القوة"},
             {"player avatar", "صورة اللاعب"},
             {"bot avatar", "صورة البوت"},
             {"player name back", "خلفية اسم اللاعب"},
             {"bot name back", "خلفية اسم البوت"},
             {"player name", "اسم اللاعب"},
             {"bot name", "اسم البوت"},
             {"player network", "شبكة اللاعب"},
             {"bot network", "شبكة البوت"},
             {"player level star", "نجمة مستوى اللاعب"},
             {"opponent level star", "نجمة مستوى الخصم"},
             {"player level", "رقم مستوى اللاعب"},
             {"opponent level", "رقم مستوى الخصم"},
             {"player flag", "علم اللاعب"},
             {"opponent flag", "علم الخصم"},
             {"winner coin numbers group", "أرقام Winner و Coin معًا"},
             {"winner coin panel", "لوحة W و C"},
             {"winner w icon", "أيقونة W"},
             {"coin c icon", "أيقونة C"},
             {"winner count", "رقم W"},
             {"coin count", "رقم C"},
             {"match score back", "خلفية نتيجة المباراة"},
             {"match score dash", "فاصل النتيجة"},
             {"original close button", "زر إغلاق الجيم"},
             {"timer back", "خلفية المؤقت"},
             {"timer", "المؤقت"},
             {"w score", "نتيجة W"},
             {"c score", "نتيجة C"},
             {"score", "النتيجة"},
             {"close", "زر الخروج"},
             {"avatar", "الصورة الشخصية"},
             {"ball", "كرة"},
             {"cue", "عصاية"},
             {"background", "خلفية"}};

constexpr size_t LongestLabel = 32;

std::string ArabicName(const std::string& name)
{
    const std::string lower = engine::ToLower(name);
    for (const auto& [word, arabic] : Names)
        if (lower.find(word) != std::string::npos) return arabic;
    // No word fits: the Arabic label stays empty.
    return {};
}

} // namespace

LayoutElement NamedElement(const Ref<Object>& object, std::string key)
{
    std::string name = object->Name();
    for (const std::string_view word : {"SOURCE ", "ORIGINAL ", "Original ", "LIVE "})
        for (size_t at; (at = name.find(word)) != name.npos;) name.erase(at, word.size());
    // Looked up before the shown text is added, so a player's or button's words can't decide the
    // name.
    const std::string arabic = ArabicName(name), words = TextOn(*object);
    // Just the first line, and not if the name already says it: "Title" showing "Play" over "now"
    // becomes "Title: Play". The label is cut to length afterwards, so a long text loses its end
    // and the name is kept as far as it fits.
    if (!words.empty() && name.find(words) == std::string::npos) name += ": " + words.substr(0, words.find('\n'));
    return {object,
            std::move(key),
            {std::string(engine::CutUtf16(name, LongestLabel)), arabic},
            HasText(*object) ? tool::Icon::Text : tool::Icon::Picture};
}
