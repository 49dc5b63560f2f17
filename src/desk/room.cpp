/*
 * Fits the game with its desk pages by filling the hooks, builders and openers kept in Doors, and
 * builds no page itself. The functions it stores run later, when a home, a shop, a slot page or a
 * match is wanted. Author tools and one scene are set up in either mode; what follows the check of
 * Launch::desk belongs to the desk. It has to run before those doors are used, and once, because a
 * second run would push the same hooks again.
 */
#include "desk/room.h"

#include "desk/banner_line.h"
#include "desk/credits.h"
#include "desk/cue_card.h"
#include "desk/frame_rate.h"
#include "desk/frame_rate_notice.h"
#include "desk/home/global_scale.h"
#include "desk/home/home.h"
#include "desk/home/looks.h"
#include "desk/language_button.h"
#include "desk/layout/editor.h"
#include "desk/match/face_card.h"
#include "desk/match/head_line.h"
#include "desk/match/own_cues.h"
#include "desk/match/page.h"
#include "desk/match/shot_gauge.h"
#include "desk/match/standing_cues.h"
#include "desk/match/utility_bar.h"
#include "desk/profile/profile.h"
#include "desk/profile/worn.h"
#include "desk/settings/home_settings.h"
#include "desk/settings/live_layout.h"
#include "desk/shop/overlay.h"
#include "desk/slots/page.h"
#include "device/doors.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "home/home_bootstrap.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/fan/cue_fan.h"
#include "match/layout/screen_layout.h"

void OpenDeskRoom()
{
    if (Launch::author) {
        Choices::Looks().AddOpener("Frame-rate notice", IsAtHome, [] { VRXFpsBrowserLimitNoticeV1::Show(1); });
        Choices::Looks().AddOpener("Settings with volumes", IsAtHome,
                                   [] { DeskHomeSettings::Open(*engine::FindFirst<PoolAppBootstrap>()); });
    }
    // Offered without the desk only: in desk mode openProfile is set to DeskProfile::Open further
    // down, whatever this choice says.
    if (Launch::author && !Launch::desk)
        Choices::Looks().Add({.text = "Avatar page",
                              .arabic = "صفحة الأفاتار",
                              .values = {"today's", "older"},
                              .isHere = IsAtHome,
                              .set = [](int older) {
                                  // The argument is the index in values, so 0 is "today's" and 1
                                  // is "older". Both variables change together, and 0 puts
                                  // openProfile back to null.
                                  worn::isApart = older == 1;
                                  Doors::openProfile = older == 1 ? DeskProfile::Open : nullptr;
                              }});
    Doors::scenes["banner-line"] = PoolWeeklyTop3UnderLineV11::OpenScene;
    // Whatever must work without the desk has to stand above this return.
    if (!Launch::desk) return;
    if (Launch::author)
        Choices::Looks().Add({.text = "Ranking below the table",
                              .arabic = "الترتيب تحت الطربيزة",
                              .values = {"five players", "six players"},
                              .isHere = IsAtMatch,
                              .set = [](int value) { DeskMatchPage::showsSixPlayers = value == 1; }});
    using engine::Stage;
    // Queued for the stage after the first scene instead of being called here.
    Doors::hooks.push_back({Stage::AfterFirstScene, VRXUltra4KQualityV1::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, VRXWindowsPerformanceV181::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, DeskLanguageButton::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, CuesHoverCardV593::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, StoreSettingsPlaces});
    Doors::hooks.push_back({Stage::AfterFirstScene, VRXHomeGlobalScaleAllV1::Install});
    AddHomeLayoutEditor();
    AddDeskLooks();
    Doors::buildHome = [](PoolAppBootstrap& app) {
        const auto home = app.Owner().Add<DeskHome>(app);
        // The layout goes on the home's screen, not on its owner, and the home itself is handed
        // back to whoever asked for it.
        home->Screen().Add<ScreenLayout>(ScreenLayout::Home);
        return home;
    };
    Doors::openShop = PoolClassicShopOverlay::Open;
    Doors::openProfile = DeskProfile::Open;
    SGWSlotPage::build = [](engine::Object& canvas, SGWSlotVariantV1 machine) -> engine::Ref<SGWSlotPage> {
        return canvas.Add<DeskSlotPage>(machine);
    };
    Doors::matchBuilt.Always([](GameRebuildBootstrap& match) {
        // The page comes first because the head line, the standing cues and the shot gauge are
        // built into what its Page() returns.
        const auto page = match.Owner().Add<DeskMatchPage>(match);
        match.Owner().Add<DeskHeadLine>(match, page->Page());
        match.Owner().Add<DeskStandingCues>(match, page->Page());
        match.Owner().Add<DeskShotGauge>(match, page->Page());
        match.Owner().Add<DeskUtilityBar>(match);
        match.Owner().Add<CueFan>(match, OwnCues());
        match.Owner().Add<VRXAvatarHoverInfoDriverV1>(match);
    });
}
