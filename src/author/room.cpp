#include "author/room.h"

#include "author/home/background_frame.h"
#include "author/home/layout_seed.h"
#include "author/home/offer_wall.h"
#include "author/home/screen_editors.h"
#include "author/home/settings_button.h"
#include "author/home/view_only_shop.h"
#include "author/match/aim_editor.h"
#include "author/match/bar_editors.h"
#include "author/match/call_arrow_editor.h"
#include "author/match/cue_studio.h"
#include "author/match/exit_popup_editor.h"
#include "author/match/layout_editor.h"
#include "author/match/shadow_editor.h"
#include "author/match/table_editor.h"
#include "author/match/window_editors.h"
#include "author/measure/build_badge.h"
#include "author/measure/measure.h"
#include "author/shop/art_folders.h"
#include "author/shop/cue_fit.h"
#include "author/shop/shop_designer.h"
#include "author/sign_in.h"
#include "author/studio.h"
#include "device/doors.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "editing/text_looks.h"

void OpenAuthorRoom()
{
    MeasureByLink();
    Doors::scenes["celebration"] = OpenStudio;
    if (!Launch::author) return;
    AddMeasurements();
    AddAimEditor();
    AddArtFolders();
    AddBackgroundFrame();
    AddBarEditors();
    AddCallArrowEditor();
    AddCueFit();
    AddCueStudio();
    AddExitPopupEditor();
    AddLayoutEditors();
    AddLayoutSeed();
    AddOfferWall();
    AddScreenEditors();
    AddSettingsButtonDrag();
    AddShadowEditor();
    AddShopDesigner();
    AddTableEditor();
    AddTextLooks();
    AddViewOnlyShop();
    AddWindowEditors();
    const auto everywhere = [] { return true; };
    AuthorKeys::Add({.key = engine::Key::F7,
                     .name = "measure",
                     .isHere = everywhere,
                     .open = [] { return Choices::Measure().Open(); },
                     .isEditor = false});
    AuthorKeys::Add({.key = engine::Key::F12,
                     .name = "looks",
                     .isHere = everywhere,
                     .open = [] { return Choices::Looks().Open(); },
                     .isEditor = false});
    Doors::hooks.push_back({engine::Stage::BeforeFirstScene, AuthorKeys::Listen});
    Doors::hooks.push_back({engine::Stage::BeforeFirstScene, [] {
                                if (const std::string id = BuildBadge(); !id.empty())
                                    Choices::Looks().foot = "Build " + id;
                            }});
    AddWaysToSignIn();
}
