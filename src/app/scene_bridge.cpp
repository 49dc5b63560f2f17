#include "app/scene_bridge.h"

#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/match_request.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "home/home_bootstrap.h"
#include "match/core/game_rebuild_bootstrap.h"

using engine::FindFirst;
using engine::FindObject;
using engine::Object;

namespace {

engine::Ref<Object> FindOrCreate(const char* name)
{
    auto found = FindObject(name);
    return found ? found : Object::Create(name);
}

void GiveSceneItsController(const engine::Scene& scene)
{
    int level = 0;
    if (PoolLevelSceneUtility::TryGetLevelFromSceneName(scene.name, level)) {
        MatchRequest::Arrive(level);
        const bool isThere = bool(FindFirst<GameRebuildBootstrap>(true));
        if (!isThere) FindOrCreate("GAME REBUILD - CLEAN ROOT")->Add<GameRebuildBootstrap>();
        engine::LogInfo({isThere ? "VANTREL V200: Existing gameplay bootstrap kept for Level "
                                 : "VANTREL V200: Auto-installed gameplay for Level ",
                         level, " in Scene '", scene.name, "'."});
    } else if (const auto other = Doors::scenes.find(scene.name); other != Doors::scenes.end()) {
        other->second();
    } else if (!FindFirst<PoolAppBootstrap>(true)) {
        Object::Create("VANTREL - APP BOOTSTRAP", FindOrCreate("VANTREL - EDITABLE MENU HIERARCHY"))
            ->Add<PoolAppBootstrap>();
    }
}

} // namespace

void PoolSceneBridge::Install() { engine::Scenes::Loaded.Always(GiveSceneItsController); }
