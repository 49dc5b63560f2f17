#include "desk/room.h"

#include "GameRebuild/layout/screen_layout.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "app/doors.h"
#include "app/home_bootstrap.h"
#include "author/tools/choices.h"
#include "author/tools/keys.h"
#include "desk/cue_card.h"
#include "desk/frame_rate.h"
#include "desk/frame_rate_notice.h"
#include "desk/home/home.h"
#include "desk/home/looks.h"
#include "desk/language_button.h"
#include "desk/layout/editor.h"
#include "desk/match/face_card.h"
#include "desk/match/own_cues.h"
#include "desk/match/utility_bar.h"
#include "desk/profile/profile.h"
#include "desk/shop/overlay.h"

void OpenDeskRoom()
{
    if (Launch::author)
        Choices::Looks().AddOpener("Frame-rate notice", IsAtHome, [] { VRXFpsBrowserLimitNoticeV1::Show(1); });
    if (!Launch::desk) return;
    using engine::Stage;
    Doors::hooks.push_back({Stage::AfterFirstScene, VRXUltra4KQualityV1::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, VRXWindowsPerformanceV181::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, DeskLanguageButton::Boot});
    Doors::hooks.push_back({Stage::AfterFirstScene, CuesHoverCardV593::Boot});
    AddHomeLayoutEditor();
    AddDeskLooks();
    Doors::buildHome = [](PoolAppBootstrap& app) {
        const auto home = app.Owner().Add<DeskHome>(app);
        if (const auto screen = engine::FindObject("DESK HOME")) screen->Add<ScreenLayout>(ScreenLayout::Home);
        return home;
    };
    Doors::openShop = PoolClassicShopOverlay::Open;
    Doors::openProfile = DeskProfile::Open;
    Doors::matchBuilt.Always([](GameRebuildBootstrap& match) {
        match.Owner().Add<DeskUtilityBar>(match);
        match.Owner().Add<CueFan>(match, OwnCues());
        match.Owner().Add<VRXAvatarHoverInfoDriverV1>(match);
    });
}
