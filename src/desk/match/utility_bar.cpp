/*
 * Puts three round buttons on a canvas of their own, at places kept in the preferences. The keys
 * count in units with y up from each item's usual place, while the page counts pixels with y down;
 * PlaceOf and Keep turn one into the other. Awake moves old stored heights before it reads the
 * places. Update then shifts the bar with the scrolled page and hides it behind other screens.
 * While IsEditing is set, the actions given to the buttons here are held back.
 */
#include "desk/match/utility_bar.h"

#include "desk/credits.h"
#include "desk/match/settings_page.h"
#include "device/prefs.h"
#include "engine/graphics/screen.h"
#include "engine/storage/preferences.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/panels/settings_panel.h"
#include "match/presentation/match_page.h"

#include <cmath>
#include <functional>

namespace {

constexpr float Size = 52, UnitPixels = 106.38298f; // of the stored places

// The buttons once stood lower; whoever never moved them finds them where they stand now.
void MoveOldHeights()
{
    constexpr const char* Migrated = "VRX_V12_UTILITY_LAYOUT_MIGRATED";
    constexpr float Before = -4.25f, Now = -3.88f, Near = 0.02f;
    // The mark is set even when no height was near the old one, so a button dragged there later is
    // left alone.
    if (engine::Preferences::GetInt(Migrated) != 0) return;
    // A HELP height left at -4.25 would give (-4.25 + 3.88) * 106.38 = -39.4, a button 39 pixels
    // below its usual place.
    for (const char* key : {"VRX_V249_CHAT_HI_Y", "VRX_V247_UTILITY_FORUM_Y", "VRX_V247_UTILITY_FULLSCREEN_Y",
                            "VRX_V247_UTILITY_SETTINGS_Y", "VRX_V247_UTILITY_SOUND_Y"})
        if (engine::Preferences::Has(key) && std::abs(engine::Preferences::GetFloat(key, 0) - Before) <= Near)
            VRXPrefsV1::SetFloat(key, Now);
    VRXPrefsV1::SetInt(Migrated, 1);
    VRXPrefsV1::Save();
}

} // namespace

// From pixels with y down to offsets from the page's middle with y up: (1610, 974) becomes (650,
// -434).
ui::Centre DeskUtilityBar::At(Vec2 middle) { return {middle.x - 960, 540 - middle.y, Size, Size}; }

const std::array<DeskUtilityBar::Item, 3> DeskUtilityBar::Items{
    {{"HELP", "VRX_V247_UTILITY_FORUM_X", "VRX_V247_UTILITY_FORUM_Y", {2.98f, -3.88f}, {1610, 974}},
     {"SETTINGS", "VRX_V247_UTILITY_SETTINGS_X", "VRX_V247_UTILITY_SETTINGS_Y", {4.1f, -3.88f}, {1672, 974}},
     {"FULLSCREEN", "VRX_V247_UTILITY_FULLSCREEN_X", "VRX_V247_UTILITY_FULLSCREEN_Y", {3.54f, -3.88f}, {1734, 974}}}};

Vec2 DeskUtilityBar::PlaceOf(const Item& item)
{
    const Vec2 stored(engine::Preferences::GetFloat(item.keyX, item.usual.x),
                      engine::Preferences::GetFloat(item.keyY, item.usual.y));
    const Vec2 moved = (stored - item.usual) * UnitPixels;
    // A stored y of -3.78 is 0.1 units up, so 974 becomes about 963.4. The clamp keeps the whole
    // button on the page: its middle stays within 26 to 1894 and 26 to 1054.
    return glm::clamp(item.middle + Vec2(moved.x, -moved.y), Vec2(Size) / 2.0f, Vec2(1920 - Size / 2, 1080 - Size / 2));
}

void DeskUtilityBar::Keep(const Item& item, Vec2 middle)
{
    const Vec2 moved = (middle - item.middle) / UnitPixels;
    VRXPrefsV1::SetFloat(item.keyX, item.usual.x + moved.x);
    VRXPrefsV1::SetFloat(item.keyY, item.usual.y - moved.y);
    VRXPrefsV1::Save();
}

void DeskUtilityBar::Awake()
{
    MoveOldHeights();
    const auto canvas =
        ui::CreateCanvas("DESK UTILITY BAR", ui::Canvas::Scaling::Expand, {1920, 1080}, kit::layer::DeskMatchButtons);
    screen = Ref<Object>(&canvas->Owner());
    bar = ui::Build(screen, {"BAR", ui::Empty{}, ui::Centre{0, 0, 1920, 1080}});
    const auto openSettings = [this] {
        if (!IsEditing && !match.framePass.IsExclusiveGameplayUiOpen()) match.Owner().Add<DeskSettingsPage>(match);
    };
    const auto toggleFull = [] {
        if (!IsEditing) engine::Screen::ToggleFull();
    };
    AddHelpButton(bar, Items[0].name, At(PlaceOf(Items[0])),
                  [this] { return !IsEditing && !match.framePass.IsExclusiveGameplayUiOpen(); });
    const auto made =
        ui::Build(bar, {{Items[1].name, ui::Press{"VRXMobileHomeNavV355078/SettingsCircleGear", "", openSettings},
                         At(PlaceOf(Items[1]))},
                        {Items[2].name, ui::Press{"SlotsGoldenWheel/mobile/FullScreenCircle", "", toggleFull},
                         At(PlaceOf(Items[2]))}});
    for (const auto& button : made) kit::AddClickSound(*button);
}

void DeskUtilityBar::Update()
{
    ui::Put(*bar, ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, MatchPage::scrolled}, {1920, 1080}});
    // Open settings keep the bar in sight whatever the first check says. This component isn't on
    // the bar, so hiding the bar doesn't stop Update from showing it again.
    bar->SetActive(!match.framePass.IsExclusiveGameplayUiOpen() ||
                   match.originalSourceGameUtilityPanel->IsSettingsOpen());
}

void DeskUtilityBar::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
