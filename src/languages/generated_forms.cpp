#include "languages/generated_forms.h"

#include "engine/data/text.h"
#include "languages/phrase_table.h"

#include <charconv>
#include <iterator>
#include <optional>

namespace {

constexpr const char* EnglishUnits[] = {"second", "minute", "hour", "day", "week", "month", "year"};

struct Unit {
    const char *one, *more;
    constexpr Unit(const char* always) : one(always), more(always) {}
    constexpr Unit(const char* single, const char* several) : one(single), more(several) {}
};

// What stands around the number, by the English units.
struct Ago {
    const char* before;
    Unit behind[7];
};
constexpr Ago AgoIn[] = {
    {"", {"", "", "", "", "", "", ""}}, // English stays
    {"", {"", "", "", "", "", "", ""}}, // Arabic counts
    {"hace ",
     {{" segundo", " segundos"},
      {" minuto", " minutos"},
      {" hora", " horas"},
      {" día", " días"},
      {" semana", " semanas"},
      {" mes", " meses"},
      {" año", " años"}}},
    {"", {" چرکە پێش", " خولەک پێش", " کاتژمێر پێش", " ڕۆژ پێش", " هەفتە پێش", " مانگ پێش", " ساڵ پێش"}},
    {"", {" сек. назад", " мин. назад", " ч. назад", " дн. назад", " нед. назад", " мес. назад", " г. назад"}},
    {"",
     {" sec fa",
      " min fa",
      {" ora fa", " ore fa"},
      {" giorno fa", " giorni fa"},
      {" settimana fa", " settimane fa"},
      {" mese fa", " mesi fa"},
      {" anno fa", " anni fa"}}},
    {"il y a ", {" s", " min", " h", " j", " sem.", " mois", {" an", " ans"}}},
    {"vor ",
     {" Sek.",
      " Min.",
      " Std.",
      {" Tag", " Tagen"},
      {" Woche", " Wochen"},
      {" Monat", " Monaten"},
      {" Jahr", " Jahren"}}},
    {"", {" sn önce", " dk önce", " saat önce", " gün önce", " hafta önce", " ay önce", " yıl önce"}},
    {"há ", {" s", " min", " h", {" dia", " dias"}, {" semana", " semanas"}, {" mês", " meses"}, {" ano", " anos"}}},
    {"", {" 秒前", " 分钟前", " 小时前", " 天前", " 周前", " 个月前", " 年前"}},
    {"", {"秒前", "分前", "時間前", "日前", "週間前", "か月前", "年前"}},
    {"", {"초 전", "분 전", "시간 전", "일 전", "주 전", "개월 전", "년 전"}},
};
static_assert(std::size(AgoIn) == LanguageCodes.size());

std::string ArabicAgoV19(std::string_view number, size_t unitIndex)
{
    struct Counted {
        const char *one, *two, *few, *many;
    };
    constexpr Counted Units[] = {{"ثانية", "ثانيتين", "ثوانٍ", "ثانية"},    {"دقيقة", "دقيقتين", "دقائق", "دقيقة"},
                                 {"ساعة", "ساعتين", "ساعات", "ساعة"},      {"يوم", "يومين", "أيام", "يوماً"},
                                 {"أسبوع", "أسبوعين", "أسابيع", "أسبوعاً"}, {"شهر", "شهرين", "أشهر", "شهراً"},
                                 {"سنة", "سنتين", "سنوات", "سنة"}};
    const Counted& unit = Units[unitIndex];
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
    for (size_t unit = 0; unit < std::size(EnglishUnits) && language > 0; ++unit) {
        const std::string one = std::string(" ") + EnglishUnits[unit] + " ago",
                          more = std::string(" ") + EnglishUnits[unit] + "s ago";
        if (!lower.ends_with(one) && !lower.ends_with(more)) continue;
        const size_t ending = (lower.ends_with(one) ? one : more).size();
        const std::string number(engine::Trim(text.substr(0, text.size() - ending)));
        if (language == LanguageIndex("ar")) return ArabicAgoV19(number, unit);
        const Ago& ago = AgoIn[language];
        return ago.before + number + (number == "1" ? ago.behind[unit].one : ago.behind[unit].more);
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
            const std::string_view rest = text.substr(beginning.size());
            const auto thing = PhraseTable::Get().Find(rest); // a print bears its country's name
            return In(family, language) +
                   (thing && thing->language == 0 ? In(thing->wordings, language) : std::string(rest));
        }
    return TryTranslateRelativeTimeV174(text, language).value_or(std::string(text));
}
