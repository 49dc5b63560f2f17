/*
 * Draws the flag of the current language over the page and, after a click, the list from which
 * another is chosen. One object lives through all scenes and starts afresh with each: it reads its
 * place, then Update looks after covering windows, Back and dragging, while OnGui draws and takes
 * presses. Places are kept in units of a 1920 x 1080 page with y down, and ButtonRect turns them
 * into pixels. The engine's pointer has y up, so it is turned over before it is compared with
 * them.
 */
#include "desk/language_button.h"

#include "desk/credits.h"
#include "desk/home/home.h"
#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/prefs.h"
#include "engine/core/object.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/gui/controls.h"
#include "engine/input/input.h"
#include "engine/storage/preferences.h"
#include "engine/ui/canvas.h"
#include "home/home_bootstrap.h"
#include "home/login_page.h"
#include "languages/arabic_shaping.h"
#include "languages/fallback_fonts.h"
#include "languages/language_selector.h"
#include "languages/phrase_table.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/layout/packaged_record.h"
#include "match/presentation/match_page.h"

#include <algorithm>

using engine::Input;
using engine::Preferences;
using engine::Screen;
using engine::Vec2;
using gui::Rect;
using Languages = VantrelGlobalLanguageSelectorV172;

namespace {

// The order is that of the language indices: DrawMenu takes the flag and the code of a line by the
// same i. A new language has to go in at the same place in all of them.
constexpr struct {
    const char *country, *name;
} Names[] = {{"مصر", "العربية"},
             {"USA", "English"},
             {"Argentina", "Español (Argentina)"},
             {"کوردستان", "کوردی"},
             {"Россия", "Русский"},
             {"Italia", "Italiano"},
             {"France", "Français"},
             {"Deutschland", "Deutsch"},
             {"Türkiye", "Türkçe"},
             {"Brasil", "Português (Brasil)"},
             {"中国", "中文"},
             {"日本", "日本語"},
             {"대한민국", "한국어"}};
static_assert(std::size(Names) == LanguageCodes.size());
constexpr const char *MenuWidth = "VRX_LANG_V172_MENU_W", *RowHeight = "VRX_LANG_V172_ROW_H";
constexpr int InFront = -30000;

// Indexed by inMatch: false is the first row, the home, and true the second, a match.
constexpr struct {
    const char *x, *y, *size;
    DeskLanguageButton::Layout usual;
    float largest;
} Keys[] = {{"VRX_LANG_V172_X", "VRX_LANG_V172_Y", "VRX_LANG_V172_SIZE", {1662, 1008, 52}, 300},
            {"VRX_LANG_GAME_V455_X", "VRX_LANG_GAME_V455_Y", "VRX_LANG_GAME_V455_SIZE", {1522, 948, 52}, 420}};

// At home the place that comes with the game holds, whatever a device has stored: only authors try others.
struct Pose {
    // A size left at 0 is below the smallest that ApprovedAtHome takes, so such a pose gives way
    // to the usual place.
    float x = 0, y = 0, size = 0;
    RECORD(Pose, x, y, size)
};
struct MatchPose {
    float x = 1818, y = 102, size = 70;
    RECORD(MatchPose, x, y, size)
};

// The home's page is seen at least 1680 units wide, the match's whole.
float Scale(bool inMatch)
{
    // The tighter of width and height decides. A screen of 1440 x 1080 gives 0.857 at home and
    // 0.75 in a match; 0.4 is the least, however small the window.
    return std::max(0.4f, std::min(float(Screen::Width()) / (inMatch ? 1920 : 1680), float(Screen::Height()) / 1080));
}

void Words(const Rect& rect, const char* text, float size, bool bold, const engine::Color& color)
{
    engine::TextStyle style;
    style.size = size;
    style.bold = bold;
    style.column = -1;
    style.color = color;
    style.wrap = false;
    // The list shows several scripts at once, so shaping and font go by the text itself and not by
    // the language in use.
    gui::Label(rect, ArabicGuiV579::Fix(text), VRXUniversalFontsV1::StyleFor(style, text));
}

} // namespace

DeskLanguageButton::Layout DeskLanguageButton::Clamped(Layout l, bool inMatch)
{
    // The size comes first, because the limits of x and y depend on it: at 52, x may go up to
    // 3788. These limits reach a whole page beyond each edge; OnPage is the stricter one.
    l.size = std::clamp(l.size, 20.0f, Keys[inMatch].largest);
    l.x = std::clamp(l.x, -1920.0f, 3840 - l.size);
    l.y = std::clamp(l.y, -1080.0f, 2160 - l.size);
    return l;
}

static const DeskLanguageButton::Layout& ApprovedAtHome()
{
    // Read and logged once, at the first call; later calls get the same place until the program
    // ends.
    static const DeskLanguageButton::Layout approved = [] {
        constexpr const char* Approved = "VRX_HOME_LANGUAGE_APPROVED_POSE_V1=";
        constexpr float Smallest = 20, Largest = 300;
        const auto pose = ReadPackaged<Pose>("VRXHomeLanguageBuildPoseV1", {}, Approved);
        const bool isUsable = pose && pose->size >= Smallest && pose->size <= Largest;
        if (pose && !isUsable) engine::LogWarning(std::string(Approved) + "Invalid approved home language pose");
        // A size outside 20 to 300 drops the whole pose, while a position too far out is only
        // pulled back.
        const auto used = isUsable ? DeskLanguageButton::Clamped({pose->x, pose->y, pose->size}, false) : Keys[0].usual;
        engine::LogInfo(Approved + engine::UpToDecimals(used.x, 1) + " " + engine::UpToDecimals(used.y, 1) + " " +
                        engine::UpToDecimals(used.size, 1));
        return used;
    }();
    return approved;
}

// A match has one only when it is packaged.
static std::optional<DeskLanguageButton::Layout> ReadApprovedInMatch()
{
    const std::string warning = "VRX MOBILE LANGUAGE: ";
    const auto pose = ReadPackaged<MatchPose>("VRXMobileLanguagePoseV1225640", {}, warning);
    if (!pose) return {};
    const DeskLanguageButton::Layout layout{pose->x, pose->y, pose->size};
    // Here nothing is pulled back: a pose that Clamped would change in any value is refused as a
    // whole, and Load goes on to the settings.
    if (DeskLanguageButton::Clamped(layout, true) == layout) return layout;
    engine::LogWarning(warning + "Invalid mobile language pose.");
    return {};
}

DeskLanguageButton::Layout DeskLanguageButton::Load(bool inMatch)
{
    if (!inMatch && !Launch::author) return ApprovedAtHome();
    // Also read once. It goes before the settings for players only; authors get what they have
    // stored, or the usual place.
    static const auto approvedInMatch = ReadApprovedInMatch();
    if (inMatch && !Launch::author && approvedInMatch) return *approvedInMatch;
    const auto& keys = Keys[inMatch];
    return Clamped({Preferences::GetFloat(keys.x, keys.usual.x), Preferences::GetFloat(keys.y, keys.usual.y),
                    Preferences::GetFloat(keys.size, keys.usual.size)},
                   inMatch);
}

DeskLanguageButton::Layout DeskLanguageButton::OnPage(Layout l, bool inMatch)
{
    l = Clamped(l, inMatch);
    // Clamped has already held the size to 420 at most, so the upper limits here stay above 0, as
    // std::clamp needs.
    l.x = std::clamp(l.x, 0.0f, 1920 - l.size);
    l.y = std::clamp(l.y, 0.0f, 1080 - l.size);
    return l;
}

DeskLanguageButton::Menu DeskLanguageButton::Menu::Load()
{
    constexpr Menu Usual;
    return Menu{Preferences::GetFloat(MenuWidth, Usual.width), Preferences::GetFloat(RowHeight, Usual.row)}.Clamped();
}

DeskLanguageButton::Menu DeskLanguageButton::Menu::Clamped() const
{
    return {std::clamp(width, 210.0f, 480.0f), std::clamp(row, 38.0f, 76.0f)};
}

void DeskLanguageButton::Save(bool inMatch, Layout layout, Menu menu)
{
    const auto& keys = Keys[inMatch];
    // Only the layout is clamped here. The menu is written as given, and Menu::Load brings it into
    // its range.
    layout = Clamped(layout, inMatch);
    VRXPrefsV1::SetFloat(keys.x, layout.x);
    VRXPrefsV1::SetFloat(keys.y, layout.y);
    VRXPrefsV1::SetFloat(keys.size, layout.size);
    VRXPrefsV1::SetFloat(MenuWidth, menu.width);
    VRXPrefsV1::SetFloat(RowHeight, menu.row);
    VRXPrefsV1::Save();
}

// The list's width and row height have one pair of keys for both places, so resetting one place
// resets the list for the other too.
void DeskLanguageButton::Reset(bool inMatch) { Save(inMatch, Keys[inMatch].usual, {}); }

void DeskLanguageButton::Boot()
{
    const auto object = engine::Object::Create("VANTREL LANGUAGE BUTTON");
    object->KeepAcrossLoads();
    object->Add<DeskLanguageButton>();
}

void DeskLanguageButton::Awake()
{
    // inMatch has to be set before Load, which picks the keys and limits by it. An open list is
    // closed through OpenMenu, so that its hold on the input ends with the old scene.
    const auto begin = [this] {
        inMatch = PoolLevelSceneUtility::IsAtTable();
        layout = Load(inMatch);
        menu = Menu::Load();
        OpenMenu(false);
        IsEditing = dragging = false;
    };
    sceneLoaded = engine::Scenes::Loaded.Subscribe(this, [begin](const engine::Scene&) { begin(); });
    // The scene that is already there raises no event for a subscription made now.
    begin();
}

// Escape is for the list while it is open.
void DeskLanguageButton::OpenMenu(bool on)
{
    // Nothing happens without a change, so OpenScreen and CloseScreen stay in pairs although OnGui
    // asks for closing again and again while the button is hidden.
    if (std::exchange(menuOpen, on) == on) return;
    on ? Input::OpenScreen(this) : Input::CloseScreen(this);
}

bool DeskLanguageButton::IsShown() const
{
    if (engine::FindFirst<LoginPage>() || VRXOriginalCreditsOverlayV11::IsOpen()) return false;
    const auto match = engine::FindFirst<GameRebuildBootstrap>();
    // isCovered counts at home only. Where there is neither a match nor a home, the button isn't
    // shown.
    return match ? !match->framePass.IsExclusiveGameplayUiOpen()
                 : bool(engine::FindFirst<PoolAppBootstrap>()) && !isCovered;
}

// The immediate interface lies over all windows: at home they get the place for themselves.
void DeskLanguageButton::LookWhetherCovered()
{
    constexpr float LookEvery = 0.1f;
    // Unscaled time, so the look goes on while the game's time stands still. Between two looks the
    // last answer holds, for up to a tenth of a second.
    if (engine::Time::Unscaled() < nextLook) return;
    nextLook = engine::Time::Unscaled() + LookEvery;
    const auto home = engine::FindFirst<DeskHome>();
    const Vec2 middle = ButtonRect().Center();
    isCovered = home && home->HasWindowAt({middle.x, float(Screen::Height()) - middle.y});
}

// A match's page hangs on the upper edge, and scrolls; at home the button belongs to the lower right corner.
Rect DeskLanguageButton::ButtonRect() const
{
    // At home on 1680 x 1080 the scale is 1 and left is -240, so the usual x of 1662 lands at
    // pixel 1422. In a match the page is centred, half of what is left over on each side.
    const float s = Scale(inMatch), part = inMatch ? 0.5f : 1, left = (float(Screen::Width()) - 1920 * s) * part,
                top = inMatch ? -MatchPage::scrolled * s : float(Screen::Height()) - 1080 * s;
    return {left + layout.x * s, top + layout.y * s, layout.size * s, layout.size * s};
}

bool DeskLanguageButton::IsUnder(Vec2 screen) const
{
    return IsShown() && ButtonRect().Contains({screen.x, float(Screen::Height()) - screen.y});
}

void DeskLanguageButton::Update()
{
    LookWhetherCovered();
    // menuOpen is asked first, so that a closed list takes no Back away from others.
    if (menuOpen && Input::TakeBack(this)) OpenMenu(false);
    if (!IsEditing) return;
    const Rect button = ButtonRect();
    const Vec2 pointer(Input::PointerPosition().x, float(Screen::Height()) - Input::PointerPosition().y);
    if (Input::PointerWentDown() && button.Contains(pointer)) {
        dragging = true;
        // The grip is the pointer in page units less the layout. The page's offset on the screen
        // isn't in it, since it falls out again below: at scale 0.5, a press at 770 with x 1522
        // gives 18, and moving to 780 gives 1560 - 18 = 1542.
        grip = pointer / Scale(inMatch) - Vec2(layout.x, layout.y);
    }
    if (dragging) {
        const Vec2 to = pointer / Scale(inMatch) - grip;
        layout = Clamped({to.x, to.y, layout.size}, inMatch);
    }
    // Comes last, so the frame of the release still takes over the pointer's last position.
    if (!Input::PointerIsHeld()) dragging = false;
}

void DeskLanguageButton::DrawMenu(const Rect& button)
{
    const float s = Scale(inMatch), width = menu.width * s, row = menu.row * s,
                height = float(std::size(Names)) * row + 12 * s;
    // The list's right edge follows the flag's. The inner max keeps the upper limit from falling
    // below 4 on a screen narrower than the list, which std::clamp doesn't allow.
    const float x = std::clamp(button.Right() - width, 4.0f, std::max(float(Screen::Width()) - width - 4, 4.0f));
    float y = button.Top() + 8 * s;
    // Without room below, the list goes above the flag. At scale 1 thirteen rows of 55 and the
    // margins make 727, so a flag at y 1008 puts it at 1008 - 727 - 8 = 273.
    if (y + height > float(Screen::Height()) - 4) y = std::max(button.y - height - 8 * s, 4.0f);
    const Rect list{x, y, width, height};
    gui::Rounded(list, {0.035f, 0.04f, 0.05f, 0.95f}, int(10 * s));
    const int current = Languages::MobileCurrentIndexV355015();
    for (int i = 0; i < Languages::MobileLanguageCountV355015(); ++i) {
        const Rect line{x + 6 * s, y + 6 * s + row * float(i), width - 12 * s, row};
        if (i == current)
            gui::Rounded(line, {0.18f, 0.48f, 0.18f, 0.75f}, int(6 * s));
        else if (gui::Hovers(line))
            gui::Rounded(line, {1, 1, 1, 0.08f}, int(6 * s));
        // Leaves 5 free above and below in a low row: a row of 55 gets a flag of 44, one of 38 a
        // flag of 28.
        const float flag = std::min(row - 10 * s, 44 * s);
        gui::Draw({line.x + 8 * s, line.y + (row - flag) / 2, flag, flag}, Languages::MobileLanguageFlagV355015(i));
        const float text = line.x + 20 * s + flag;
        const engine::Color ink = i == current ? engine::Color(1, 0.95f, 0.45f) : engine::White;
        Words({text, line.y + 2 * s, line.Right() - text, 0.54f * row}, Names[i].country, 20 * s, true, ink);
        Words({text, line.y + 0.48f * row, line.Right() - text, 0.46f * row}, Names[i].name, 15 * s, false, ink);
        if (gui::Current() == gui::Event::Down && !gui::IsUsed() && gui::Contains(line)) {
            gui::Use();
            OpenMenu(false);
            Languages::SetLanguage(Languages::MobileLanguageCodeV355015(i));
        }
    }
    // A choice made in the loop has used the press, so this sees only presses beside the list.
    // They close it and go no further.
    if (gui::Current() == gui::Event::Down && !gui::IsUsed() && !gui::Contains(list)) {
        gui::Use();
        OpenMenu(false);
    }
}

void DeskLanguageButton::OnGui()
{
    gui::SetDepth(InFront);
    // A list that was open when the button got hidden has to give the input back.
    if (!IsShown()) return OpenMenu(false);
    const Rect button = ButtonRect();
    // While the list is open the whole screen is claimed, because a press beside it is meant for
    // closing it.
    gui::KeepPointer(menuOpen ? Rect{0, 0, float(Screen::Width()), float(Screen::Height())} : button);
    gui::Draw(button, Languages::MobileLanguageFlagV355015(Languages::MobileCurrentIndexV355015()));
    // The flag comes before the list: a press on it closes an open list, and DrawMenu isn't called
    // for that event, in which it would count as a press beside the list.
    if (gui::Current() == gui::Event::Down && !gui::IsUsed() && gui::Contains(button)) {
        gui::Use();
        if (!IsEditing) OpenMenu(!menuOpen);
    } else if (menuOpen && !IsEditing) {
        DrawMenu(button);
    }
}
