#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

// When start-up hooks run. There is no order inside a stage: every hook looks for its own instance first.
enum class Stage { Registration, BeforeFirstScene, AfterFirstScene };
struct StartupHook {
    Stage stage;
    void (*run)();
};

// Moments of a frame that are not callbacks of a component.
struct FrameEvents {
    static Event<> BeforeRender;   // once, after late updates and removals
    static Event<> BeforeCanvases; // once, even without any canvas: texts are translated here
    static Event<bool> FocusChanged;
    static Event<bool> PauseChanged;
    static Event<> Quitting;
    static Event<const Object&> Destroying; // all of it still stands
};

// Runs on the main thread at the start of the next frame. May be called from any thread.
void RunOnMainThread(std::function<void()> call);

// The game world between two pictures: the phases that need neither window nor sound. The whole frame, picture
// included, stands in engine.cpp as one list.
class World {
public:
    static void RunStage(const std::vector<StartupHook>& hooks, Stage stage);
    // Clocks, calls from other threads, scene switch. A frame within a tenth of `period` counts as exactly that long,
    // so that a steady picture gets steady steps.
    static void BeginFrame(double now, double period = 0);
    static void FirstCallbacks();
    static void FixedSteps();
    static void Updates();
    static void RoutinesStep();
    static void LateUpdates();
    static void RemoveDestroyed();
    static void EndOfFrame();
    static void ForEachGui(const std::function<void(Component&)>& pass);
    static void TellFocus(bool focused);
    static bool IsInFront(); // as it was told last
    static void TellPause(bool paused);
    static void TellQuit();
    static void Reset(); // destroys everything; for tests and the end of the process

private:
    friend class Scenes;
    friend void Destroy(Ref<Object> object);
    friend void Destroy(Ref<Component> component);
    static void Condemn(Object& root); // found by nobody any more; its callbacks and the removal follow
    static void Expel(Object& object);
    static void Unlist(Component& component);
    static void Destroy(Component& component);
    static void EndCallbacks(Component& component);
    static void Bury(Object* object);
    static void Free(Object* object);
};

} // namespace engine
