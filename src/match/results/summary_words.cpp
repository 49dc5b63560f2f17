#include "match/results/summary_words.h"

#include "languages/language_selector.h"
#include "table/rules/books.h"

namespace {

constexpr struct {
    std::string_view english, arabic;
} ArabicWords[] = {
    {"Final Match Summary", "ملخص المباراة النهائي"},
    {"Score", "النتيجة"},
    {"Point", "النتيجة"},
    {"Pocketed Balls", "الكرات المدخلة"},
    {"Trophies", "(الكؤوس) الإنجازات"},
    {"Successful Shots", "الضربات الناجحة"},
    {"Longest Run", "أفضل ضربة كسرة"},
    {"Fouls", "المخالفات"},
    {"Elapsed Time", "الوقت المقضي"},
    {"OK", "حسنا"},
    {"WINNER", "فوز"},
    {"GIVE UP", "استسلم"},
    {"LIVE", "مباشر"},
    {"Black", "الكرة السوداء"},
    {"Disconnected", "انقطع الاتصال"},
    {"timeout", "انتهى الوقت"},
    {"Cheat", "غش"},
    {"Foucs", "خروج"},
};

bool IsArabic() { return VantrelGlobalLanguageSelectorV172::CurrentLanguageCode() == "ar"; }

} // namespace

std::string MeaningInSummary(std::string_view words)
{
    if (IsArabic())
        for (const auto& [english, arabic] : ArabicWords)
            if (english == words) return std::string(arabic);
    return words == "GIVE UP" ? "gave up" : "";
}

std::string ShotsInSummary(const SideStats& side)
{
    const std::string share = std::to_string(side.SuccessPercent()), made = std::to_string(side.successfulShots),
                      all = std::to_string(side.shots);
    return IsArabic() ? "(% " + share + ") " + all + " / " + made : made + "/" + all + " (" + share + "%)";
}
