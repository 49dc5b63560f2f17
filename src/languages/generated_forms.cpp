#include "languages/generated_forms.h"

#include "engine/data/text.h"
#include "languages/phrase_table.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

constexpr const char* EnglishUnits[] = {"minute", "minutes", "hour", "hours", "day", "days"};

// What stands around the number, by the English units.
struct Ago {
    const char* before;
    const char* behind[6];
};
constexpr Ago AgoIn[] = {
    {}, // English stays
    {}, // Arabic counts
    {"hace ", {" minuto", " minutos", " hora", " horas", " día", " días"}},
    {"", {" خولەک پێش", " خولەک پێش", " کاتژمێر پێش", " کاتژمێر پێش", " ڕۆژ پێش", " ڕۆژ پێش"}},
    {"", {" мин. назад", " мин. назад", " ч. назад", " ч. назад", " дн. назад", " дн. назад"}},
    {"", {" min fa", " min fa", " ore fa", " ore fa", " giorni fa", " giorni fa"}},
    {"il y a ", {" min", " min", " h", " h", " j", " j"}},
    {"vor ", {" Min.", " Min.", " Std.", " Std.", " Tagen", " Tagen"}},
    {"", {" dk önce", " dk önce", " saat önce", " saat önce", " gün önce", " gün önce"}},
    {"há ", {" min", " min", " h", " h", " dias", " dias"}},
    {"", {" 分钟前", " 分钟前", " 小时前", " 小时前", " 天前", " 天前"}},
    {"", {"分前", "分前", "時間前", "時間前", "日前", "日前"}},
    {"", {"분 전", "분 전", "시간 전", "시간 전", "일 전", "일 전"}},
};

std::string ArabicAgoV19(std::string_view number, int unitIndex)
{
    struct Unit {
        const char *one, *two, *few, *many;
    };
    constexpr Unit Units[] = {
        {"دقيقة", "دقيقتين", "دقائق", "دقيقة"}, {"ساعة", "ساعتين", "ساعات", "ساعة"}, {"يوم", "يومين", "أيام", "يوماً"}};
    const Unit& unit = Units[std::clamp(unitIndex / 2, 0, 2)];
    const std::string since = "منذ ";
    int64_t count = 0;
    const std::string_view digits = number.substr(number.starts_with('+'));
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), count);
    if (error != std::errc() || end != digits.data() + digits.size())
        return since + std::string(number) + " " + unit.few;
    if (count == 1) return since + unit.one;
    if (count == 2) return since + unit.two;
    return since + std::to_string(count) + " " + (count >= 3 && count <= 10 ? unit.few : unit.many);
}

std::optional<std::string> TryTranslateRelativeTimeV174(std::string_view text, int language)
{
    const std::string lower = engine::ToLower(text);
    for (int unit = 0; unit < 6 && language > 0; ++unit) {
        const std::string ending = std::string(" ") + EnglishUnits[unit] + " ago";
        if (!lower.ends_with(ending)) continue;
        const std::string_view number = engine::Trim(text.substr(0, text.size() - ending.size()));
        if (language == LanguageIndex("ar")) return ArabicAgoV19(number, unit);
        return AgoIn[language].before + std::string(number) + AgoIn[language].behind[unit];
    }
    return {};
}

} // namespace

std::string TranslateDynamicCore(std::string_view text, int language)
{
    for (const Wordings& family : PhraseTable::Get().Prefixes())
        for (size_t i = 0; i < family.size(); ++i) {
            const std::string_view beginning = text.substr(0, family[i].size());
            if (family[i].empty() || !engine::EqualIgnoringCase(beginning, family[i])) continue;
            if (int(i) == language) return std::string(text);
            return In(family, language) + std::string(text.substr(beginning.size()));
        }
    return TryTranslateRelativeTimeV174(text, language).value_or(std::string(text));
}
