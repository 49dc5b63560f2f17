#include "engine/core/scenes.h"

#include "engine/core/clocks.h"
#include "engine/core/frame.h"
#include "engine/core/world_state.h"

namespace engine {

Event<> Scenes::Leaving;
Event<std::string> Scenes::Unloaded;
Event<const Scene&, const Scene&> Scenes::ActiveChanged;
Event<const Scene&> Scenes::Loaded;

const Scene& Scenes::Active() { return *State().active; }
const Scene& Scenes::Kept() { return State().kept; }
bool Scenes::CanLoad(std::string_view name) { return State().knownScenes.contains(std::string(name)); }
void Scenes::SetKnown(std::vector<std::string> names) { State().knownScenes = {names.begin(), names.end()}; }

bool Scenes::Load(std::string name)
{
    if (!CanLoad(name)) return false;
    State().wantedScene = std::move(name);
    return true;
}

std::vector<Ref<Object>> Scenes::Roots(const Scene& scene) { return {scene.roots.begin(), scene.roots.end()}; }

void Scenes::SwitchIfReady()
{
    WorldState& state = State();
    if (state.wantedScene.empty()) return;
    const std::string name = std::exchange(state.wantedScene, {});
    Leaving.Raise();

    const auto old = std::move(state.active);
    state.active = std::make_unique<Scene>(Scene{name, state.nextSceneHandle++, false, {}});
    while (!old->roots.empty()) Destroy(Ref<Object>(old->roots.back()));
    World::RemoveDestroyed();
    old->loaded = false;
    Unloaded.Raise(old->name);

    clocks.sceneLoaded = clocks.unscaled;
    ActiveChanged.Raise(*old, *state.active);
    state.active->loaded = true;
    Loaded.Raise(*state.active);
}

} // namespace engine
