#include "desk/shop/hover_settings.h"

#include "device/prefs.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace {

constexpr const char* HeightIsCorrected = "VRX_SHOP_CUE_HOVER_V480_CLEANED";
constexpr float OldHeight = 460;

constexpr HoverSettings::Row Rows[] = {
    {"X", "Across X", "مكان الشاشة X", 0, -500, 500, 2, "Window", "شاشة معلومات العصا"},
    {"Y", "Up Y", "مكان الشاشة Y", 0, -500, 500, 2},
    {"W", "Width", "عرض الشاشة", 350, 300, 760, 5},
    {"H", "Height", "ارتفاع الشاشة", 356, 300, 900, 5},
    {"PANEL_ALPHA", "Opacity", "شفافية الشاشة", 0.985f, 0.15f, 1, 0.02f},
    {"POINTER_SIZE", "Size of its tip", "حجم السهم", 30, 6, 90, 1},
    {"POINTER_Y", "Tip, up Y", "مكان السهم Y", 0, -250, 250, 2},
    {"DUR", "Seconds to come in", "مدة الظهور", 0.24f, 0.05f, 1.2f, 0.02f},
    {"SLIDE", "Way to come in", "مسافة الحركة", 34, 0, 180, 2},
    {"DESC_X", "Across X", "الوصف X", 0, -250, 250, 2, "Description", "الوصف أعلى الشاشة"},
    {"DESC_Y", "Up Y", "الوصف Y", 142, -350, 350, 2},
    {"DESC_W", "Width", "عرض الوصف", 310, 80, 700, 5},
    {"DESC_H", "Height", "ارتفاع الوصف", 58, 20, 220, 3},
    {"DESC_FONT", "Size of letters", "حجم خط الوصف", 16, 8, 40, 1},
    {"STATS_X", "Across X", "المجموعة X", 0, -220, 220, 2, "Aiming, power, spin", "التصويب والقوة والسبين"},
    {"AIM_Y", "Aiming, up Y", "Aiming Y", 73, -330, 330, 2},
    {"POWER_Y", "Power, up Y", "Power Y", 12, -330, 330, 2},
    {"SPIN_Y", "Spin, up Y", "Spin Y", -49, -330, 330, 2},
    {"BAR_SCALE", "Size of bars", "حجم البارات", 1, 0.45f, 2.2f, 0.05f},
    {"TEXT_SCALE", "Size of letters", "حجم النصوص", 1, 0.55f, 1.8f, 0.05f},
    {"BOTTOM_X", "Across X", "المجموعة X", 0, -220, 220, 2, "Recharge price", "سعر الشحن"},
    {"RECHARGE_Y", "Price, up Y", "Recharge Y", -111, -360, 320, 2},
    {"ENERGY_Y", "Energy, up Y", "Energy Y", -145, -380, 300, 2},
    {"CUE_SCALE", "Size", "تكبير العصا", 1.065f, 1, 1.4f, 0.005f, "The cue itself", "تأثير العصا نفسها"},
    {"CUE_LIFT", "Cue lift", "حركة العصا Y", 7, -80, 80, 1},
    {"CUE_ROT", "Turn", "ميل العصا", -2.5f, -30, 30, 0.5f},
    {"CUE_PULSE", "Breath: size", "نبض التكبير", 0.045f, 0, 0.18f, 0.005f},
    {"CUE_PULSE_SPEED", "Breath: speed", "سرعة النبض", 3.2f, 0.2f, 10, 0.2f},
    {"CUE_WOBBLE", "Breath: turn", "اهتزاز الدوران", 1.8f, 0, 12, 0.2f},
    {"CUE_GLOW_ALPHA", "Glow: strength", "قوة اللمعة", 0.72f, 0, 1, 0.03f},
    {"CUE_GLOW_SIZE", "Glow: width", "سُمك اللمعة", 2.8f, 0, 12, 0.3f},
    {"CUE_BRIGHT", "Brightness", "سطوع العصا", 0.22f, 0, 1, 0.03f}};
static_assert(std::size(Rows) == size_t(HoverSetting::Count));

std::string KeyOf(const HoverSettings::Row& row) { return std::string("VRX_SHOP_CUE_HOVER_V479_") + row.key; }

// The usual height was another one once, and whoever had only saved that has today's.
void CorrectHeight()
{
    const HoverSettings::Row& height = Rows[size_t(HoverSetting::Height)];
    if (engine::Preferences::GetInt(HeightIsCorrected) != 0) return;
    if (std::abs(engine::Preferences::GetFloat(KeyOf(height), height.usual) - OldHeight) < 0.5f)
        VRXPrefsV1::SetFloat(KeyOf(height), height.usual);
    VRXPrefsV1::SetInt(HeightIsCorrected, 1);
    VRXPrefsV1::Save();
}

} // namespace

std::span<const HoverSettings::Row> HoverSettings::All() { return Rows; }

float HoverSettings::Get(HoverSetting setting)
{
    if (setting == HoverSetting::Height) CorrectHeight();
    const Row& row = Rows[size_t(setting)];
    return std::clamp(engine::Preferences::GetFloat(KeyOf(row), row.usual), row.low, row.high);
}

float HoverSettings::Moved(HoverSetting setting) { return Get(setting) - Rows[size_t(setting)].usual; }
float HoverSettings::Times(HoverSetting setting) { return Get(setting) / Rows[size_t(setting)].usual; }

void HoverSettings::Set(HoverSetting setting, float value)
{
    const Row& row = Rows[size_t(setting)];
    VRXPrefsV1::SetFloat(KeyOf(row), std::clamp(value, row.low, row.high));
    VRXPrefsV1::Save();
}

void HoverSettings::Reset()
{
    for (const Row& row : Rows) VRXPrefsV1::DeleteKey(KeyOf(row));
    VRXPrefsV1::Save();
}
