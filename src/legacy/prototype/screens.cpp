/*
 * Swaps the screen that stands around the older game's table, and offers authors that choice and
 * one for the table's outlines. ShowScreen tears down the old screen, picks a view, points the
 * camera by it and opens the new screen under game.screen. Both choices look up the running game
 * each time they are set and do nothing without one.
 */
#include "legacy/prototype/screens.h"

#include "editing/choices.h"
#include "engine/graphics/camera.h"
#include "legacy/prototype/first_screen.h"
#include "legacy/prototype/game_menus.h"
#include "legacy/prototype/match_hud.h"
#include "legacy/prototype/museum_wall.h"
#include "legacy/prototype/original_aspect.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/single_image_stage.h"
#include "legacy/prototype/table_outlines.h"

using engine::Object;
using engine::Ref;

namespace {

struct View {
    float halfHeight;
    engine::Vec2 middle;
    float aspect = 0.95f, alignment = 0.5f;
    engine::Color background = engine::Color::Hex(0x321d11);
};

Ref<PoolBootstrap> Game() { return engine::FindFirst<PoolBootstrap>(); }

void Look(PoolBootstrap& game, const View& view)
{
    game.camera->halfHeight = view.halfHeight;
    game.camera->background = view.background;
    game.camera->Pose().SetPosition({view.middle, -10});
    const auto frame = game.camera->Owner().Get<PoolOriginalAspect>();
    frame->targetAspect = view.aspect;
    frame->verticalAlignment = view.alignment;
}

} // namespace

// The choice's number is cast as it is, so its labels in AddPrototypeLooks must keep the enum's
// order.
PrototypeScreen ScreenChosen() { return PrototypeScreen(Choices::Looks().Chosen("Screen")); }

void ShowScreen(PoolBootstrap& game, PrototypeScreen which)
{
    CloseGameMenus(); // they belong to the screen that goes
    if (game.screen) engine::Destroy(game.screen);
    game.screen = Object::Create("02 GAME UI - HUD POWER SPIN SETTINGS", &game.Owner());
    // The first level of all was one finished picture.
    const bool isPicture = which == PrototypeScreen::Today && game.currentLevel == 1 && !game.sceneAuthored;
    // The finished picture takes the place of the table's separate ones.
    game.tablePictures->SetActive(!isPicture);
    View view{6.15f, {0, -1.15f}};
    if (isPicture) view = {5.084605f, {0.026f, -0.491f}, 1.146883f, 1};
    if (which != PrototypeScreen::Today) view = {7.1859646f, {0, -3.3459647f}};
    // Only after the line above, which assigns a whole View and with it the default background.
    if (which == PrototypeScreen::Reference) view.background = engine::Color::Hex(0x372417);
    Look(game, view);
    HangMuseumWall(game, game.screen, view.aspect);
    const auto screen = isPicture ? PoolLevelOneSingleImageStage::Open(game)
                        : which == PrototypeScreen::Today
                            ? PoolVideoMatchedGameplay::Open(game)
                            : FirstScreen::Open(game, which == PrototypeScreen::Reference);
    // Hung under game.screen, the one handle that the next call destroys.
    screen->SetParent(game.screen);
}

void AddPrototypeLooks()
{
    const auto isHere = [] { return bool(Game()); };
    Choice screen{"Screen", "الشاشة", {"Today", "First", "Reference"}, isHere};
    screen.set = [](int which) {
        if (const auto game = Game()) ShowScreen(*game, PrototypeScreen(which));
    };
    Choices::Looks().Add(screen);
    Choice outlines{"Outlines", "الحدود", {"Off", "On", "As built"}, isHere};
    outlines.set = [](int on) {
        const auto game = Game();
        if (!game) return;
        // The old outlines go first, so that choosing On twice doesn't leave two of them.
        if (const auto there = game->Owner().Get<TableOutlines>()) engine::Destroy(Ref<engine::Component>(there));
        // The third choice resets the outlines and then shows them too, as 2 is also above 0.
        if (on == 2) TableOutlines::Reset(*game);
        if (on > 0) game->Owner().Add<TableOutlines>(*game);
    };
    Choices::Looks().Add(outlines);
}
