/*
 * Keeps the indexes of living objects and components, runs their callbacks stage by stage and
 * takes the destroyed ones away. Destruction has two steps: first the dead are marked and queued
 * while their memory stays, then RemoveDestroyed clears lists and indexes and frees them. That
 * lets a callback destroy things in the middle of a pass, since CallList::Each skips the marked
 * ones. BeginFrame moves the clocks before the calls from other threads and a scene switch, so
 * that both see the new frame's time. State and clocks are shared by all stages.
 */
#include "engine/core/clocks.h"
#include "engine/core/frame.h"
#include "engine/core/frame_probe.h"
#include "engine/core/world_state.h"
#include "engine/data/log.h"

#include <algorithm>
#include <mutex>

namespace engine {

WorldState& State()
{
    static auto* state = new WorldState; // statics of the game may hold handles until the very end
    return *state;
}

void LogListenerFailure(const char* what) { LogException(what); }

bool CallList::IsDead(const Component& component) { return component.destroyed; }

void CallList::Purge(bool startedToo)
{
    // Erasing now would shift the entries under the index that Each is counting with.
    if (depth > 0) return; // a pass is under way: whoever runs it purges later
    const auto goes = [=](const Entry& e) { return e.component->destroyed || (startedToo && e.component->started); };
    std::erase_if(entries, goes);
    std::erase_if(added, goes);
}

void CallList::TakeAdded()
{
    // Inside a nested pass the new ones keep waiting, because merging would move entries which the
    // outer pass has yet to reach.
    if (added.empty() || depth > 0) return;
    const auto byOrder = [](const Entry& a, const Entry& b) { return a.order < b.order; };
    std::stable_sort(added.begin(), added.end(), byOrder);
    const auto middle = ptrdiff_t(entries.size());
    entries.insert(entries.end(), added.begin(), added.end());
    added.clear();
    // On equal numbers the merge puts old entries first: orders 0, 0, 5 joined by 5, 0 become 0,
    // 0, 0, 5, 5, with each newcomer behind its equals.
    std::inplace_merge(entries.begin(), entries.begin() + middle, entries.end(), byOrder);
}

void WorldState::NameObject(Object& object) { byName[object.Name()].push_back(&object); }

void WorldState::ForgetName(Object& object)
{
    // Looks under the object's present name, so it has to run before that name changes.
    const auto found = byName.find(object.Name());
    if (found == byName.end()) return;
    std::erase(found->second, &object);
    if (found->second.empty()) byName.erase(found);
}

void WorldState::Purge()
{
    // Only the classes and names noted by Unlist and Expel are searched. This reads the destroyed
    // marks through the stored pointers, so it must come before the memory is freed.
    if (!classesOfDead.empty())
        for (CallList* list : Lists()) list->Purge();
    for (TypeBucket* bucket : classesOfDead)
        std::erase_if(bucket->members, [](const Component* c) { return c->destroyed; });
    classesOfDead.clear();
    for (const std::string& name : namesOfDead) {
        const auto found = byName.find(name);
        if (found == byName.end()) continue;
        std::erase_if(found->second, [](const Object* o) { return o->destroyed; });
        if (found->second.empty()) byName.erase(found);
    }
    namesOfDead.clear();
}

Ref<Object> FindObject(std::string_view name)
{
    const auto found = State().byName.find(std::string(name));
    if (found == State().byName.end()) return {};
    // Destroyed objects stay in the index until the purge, hence the check through a Ref. The
    // first active one in the list wins.
    for (Object* object : found->second)
        if (Ref<Object> alive = object; alive && object->IsActiveInHierarchy()) return alive;
    return {};
}

std::vector<Ref<Object>> FindObjects(std::string_view name, bool inactiveToo)
{
    std::vector<Ref<Object>> all;
    const auto found = State().byName.find(std::string(name));
    if (found == State().byName.end()) return all;
    for (Object* object : found->second)
        if (Ref<Object> alive = object; alive && (inactiveToo || object->IsActiveInHierarchy())) all.push_back(alive);
    return all;
}

std::vector<Component*> FindComponents(std::type_index wanted, bool (*isWanted)(Component&), bool inactiveToo)
{
    WorldState& state = State();
    WorldState::Query& query = state.queries[wanted];
    // Takes in only the classes added since the last search: with seen at 3 and 5 buckets, numbers
    // 3 and 4 are new.
    for (; query.seen < state.buckets.size(); ++query.seen) query.unknown.push_back(state.buckets[query.seen]);
    std::erase_if(query.unknown, [&](TypeBucket* bucket) {
        // A class can be asked only through one of its members, so an empty bucket stays unknown.
        // Once asked, it leaves this list for good, and the answer is kept for later searches.
        if (bucket->members.empty()) return false;
        if (isWanted(*bucket->members.front())) query.matching.push_back(bucket);
        return true;
    });
    std::vector<Component*> all;
    size_t classes = 0;
    for (const TypeBucket* bucket : query.matching) {
        const size_t before = all.size();
        for (Component* c : bucket->members)
            if (Ref<Component>(c) && (inactiveToo || c->Owner().IsActiveInHierarchy())) all.push_back(c);
        classes += all.size() > before;
    }
    // One bucket is in the order of making already; only a mix of several classes needs sorting.
    if (classes > 1)
        std::sort(all.begin(), all.end(), [](Component* a, Component* b) { return a->InstanceId() < b->InstanceId(); });
    return all;
}

void World::Unlist(Component& c)
{
    // The call lists and the bucket keep their pointer for now, since a pass may be walking them;
    // Purge drops it later.
    c.destroyed = true;
    c.Expire();
    State().classesOfDead.insert(State().byType[typeid(c)].get());
}

void World::Expel(Object& object)
{
    object.destroyed = true;
    object.Expire();
    State().namesOfDead.insert(object.name);
    // A component destroyed on its own earlier was unlisted then, and its callbacks have run.
    for (const auto& c : object.components)
        if (!c->destroyed) Unlist(*c);
    for (Object* child : object.children) Expel(*child);
}

void World::Condemn(Object& root)
{
    // A second Destroy in the same frame ends here, so an object is never queued, and later freed,
    // twice.
    if (root.destroyed) return;
    // Taken off its parent first, so that a parent destroyed later does not reach this tree again.
    // Only the root is queued; those below are ended and freed through it.
    root.Unlink();
    Expel(root);
    State().dyingObjects.push_back(&root);
}

void Destroy(Ref<Object> object)
{
    if (!object) return;
    // Listeners still see a living object. One of them may destroy it, so the Ref is asked again
    // afterwards.
    FrameEvents::Destroying.Raise(*object);
    if (Object* o = object.Get()) World::Condemn(*o);
}

void World::EndCallbacks(Component& c)
{
    // Can be run twice on one component: the two flags let OnDisable and OnDestroy through once.
    // OnDisable goes to a running component only, OnDestroy to one that was awake.
    if (c.running) {
        c.running = false;
        if (c.callbacks & CallOnDisable) Guarded([&] { c.OnDisable(); });
    }
    Routines::StopOf(c);
    if (c.awake && c.callbacks & CallOnDestroy) Guarded([&] { c.OnDestroy(); });
    c.awake = false;
}

void World::Destroy(Component& c)
{
    if (c.destroyed) return;
    Unlist(c);
    // A component that dies alone gets its last callbacks at once; those of a whole object wait
    // for RemoveDestroyed. Its owner is queued with it, because the owner holds the memory.
    EndCallbacks(c);
    State().dyingComponents.emplace_back(c.owner, &c);
}

void Destroy(Ref<Component> component)
{
    if (Component* c = component.Get()) World::Destroy(*c);
}

void World::Bury(Object* object)
{
    object->activeInHierarchy = false;
    for (const auto& c : object->components) EndCallbacks(*c);
    // Parents end before their children. An index stays valid should a callback make this list
    // grow.
    for (size_t i = 0; i < object->children.size(); ++i) Bury(object->children[i]);
}

void World::Free(Object* object)
{
    for (Object* child : object->children) Free(child);
    delete object;
}

void World::RemoveDestroyed()
{
    // The order matters: last callbacks while everything still exists, then the purge of lists and
    // indexes, then the memory. Single components go before whole objects, as their owner may be
    // one of the objects freed below.
    WorldState& state = State();
    // Callbacks may destroy more: those go in the next frame.
    const auto components = std::exchange(state.dyingComponents, {});
    const auto objects = std::exchange(state.dyingObjects, {});
    for (Object* object : objects) Bury(object);
    state.Purge();
    for (const auto& [owner, component] : components)
        std::erase_if(owner->components, [&, c = component](const auto& held) { return held.get() == c; });
    for (Object* object : objects) {
        // A component that died alone shortly before its object, in one of the callbacks above, goes with it.
        std::erase_if(state.dyingComponents, [&](const auto& entry) { return entry.first->IsBelow(*object); });
        Free(object);
    }
}

namespace {

// Guards the list below, which other threads fill and the main thread empties.
std::mutex callsGuard;
std::vector<std::function<void()>> callsFromOutside;

void RunCallsFromOutside()
{
    std::vector<std::function<void()>> calls;
    {
        // The lock covers only the swap. A call may therefore use RunOnMainThread itself without
        // blocking; what it adds runs in the next frame.
        const std::lock_guard lock(callsGuard);
        calls.swap(callsFromOutside);
    }
    for (const auto& call : calls) Guarded(call);
}

} // namespace

void RunOnMainThread(std::function<void()> call)
{
    const std::lock_guard lock(callsGuard);
    callsFromOutside.push_back(std::move(call));
}

Event<> FrameEvents::BeforeRender, FrameEvents::BeforeCanvases, FrameEvents::Quitting;
Event<bool> FrameEvents::FocusChanged, FrameEvents::PauseChanged;
Event<const Object&> FrameEvents::Destroying;

void World::RunStage(const std::vector<StartupHook>& hooks, Stage stage)
{
    for (const StartupHook& hook : hooks)
        if (hook.stage == stage) Guarded(hook.run);
}

void World::BeginFrame(double now, double period)
{
    Clocks& c = clocks;
    // A negative lastNow means that no frame came before, which gives a length of 0. A clock that
    // runs backwards counts as 0 too.
    double delta = c.lastNow < 0 ? 0 : std::max(now - c.lastNow, 0.0);
    c.lastNow = now;
    // Evens out small jitter. With a period of 0.016 a frame of 0.017 is off by less than a tenth,
    // so it counts as 0.016 and 0.001 goes into the drift. Once the drift would reach a whole
    // period, the measured length is used. A period of 0 switches this off.
    if (period > 0 && std::abs(delta - period) < period * 0.1 && std::abs(c.drift + delta - period) < period) {
        c.drift += delta - period;
        delta = period;
    }
    c.delta = delta;
    // After days asleep a float of seconds would move in jerks.
    constexpr double MostCounted = 60;
    c.unscaled += std::min(delta, MostCounted);
    c.scaled += std::min(delta, MostCounted) * c.scale;
    // The cap keeps one long frame from being followed by a flood of fixed steps.
    c.fixedOwed = std::min(c.fixedOwed + delta * c.scale, MostCatchUpSeconds);
    ++c.frame;
    RunCallsFromOutside();
    Scenes::SwitchIfReady();
}

void World::FirstCallbacks()
{
    bool any = false;
    State().starts.Each([&](Component& c) {
        // Inactive components stay in the list and are tried again at the next call. The mark is
        // set before Start runs, so a Start that throws is not repeated.
        if (c.started || !c.IsActiveAndEnabled()) return;
        any = c.started = true;
        Guarded([&] { c.Start(); });
    });
    if (any) State().starts.Purge(true);
}

void World::FixedSteps()
{
    // An owed 0.05 with steps of 0.02 gives two steps and leaves 0.01 for later frames. The
    // tolerance counts a step that rounding left a hair short. The step must be above zero, or the
    // loop has no end.
    for (; clocks.fixedOwed >= clocks.fixedStep - 1e-9; clocks.fixedOwed -= clocks.fixedStep)
        State().fixedUpdates.Each([](Component& c) {
            if (c.started && c.IsActiveAndEnabled()) Guarded([&] { c.FixedUpdate(); });
        });
}

void World::Updates()
{
    State().updates.Each([](Component& c) {
        // Checked at the moment of the call, as an earlier Update in this pass may have switched
        // the component off.
        if (!c.started || !c.IsActiveAndEnabled()) return;
        FrameProbe::Time(c, FrameProbe::Phase::Updates, [&] { Guarded([&] { c.Update(); }); });
    });
}

void World::RoutinesStep() { Routines::Resume(Wait::Moment::Routines); }
void World::EndOfFrame() { Routines::Resume(Wait::Moment::EndOfFrame); }

void World::LateUpdates()
{
    // What the updates have just made gets its late pass in this very frame: many such passes hide things that
    // must never be seen.
    FirstCallbacks();
    State().lateUpdates.Each([](Component& c) {
        if (!c.started || !c.IsActiveAndEnabled()) return;
        FrameProbe::Time(c, FrameProbe::Phase::LateUpdates, [&] { Guarded([&] { c.LateUpdate(); }); });
    });
}

void World::ForEachGui(const std::function<void(Component&)>& pass)
{
    State().guis.Each([&](Component& c) {
        if (c.started && c.IsActiveAndEnabled()) pass(c);
    });
}

bool World::IsInFront() { return State().isInFront; }

void World::TellFocus(bool focused)
{
    // Set before anybody is told, so that listeners asking IsInFront get the new answer.
    State().isInFront = focused;
    FrameEvents::FocusChanged.Raise(focused);
    State().applications.Each([&](Component& c) {
        // One list serves focus, pause and quit, hence the test of the flag. Being awake is enough
        // here: disabled components are told too.
        if (c.callbacks & CallFocus && c.awake) Guarded([&] { c.OnApplicationFocus(focused); });
    });
}

void World::TellPause(bool paused)
{
    FrameEvents::PauseChanged.Raise(paused);
    State().applications.Each([&](Component& c) {
        if (c.callbacks & CallPause && c.awake) Guarded([&] { c.OnApplicationPause(paused); });
    });
}

void World::TellQuit()
{
    FrameEvents::Quitting.Raise();
    State().applications.Each([&](Component& c) {
        if (c.callbacks & CallQuit && c.awake) Guarded([&] { c.OnApplicationQuit(); });
    });
}

void World::Reset()
{
    WorldState& state = State();
    // Condemn unlinks each root from its scene, which is what lets this loop end. The last
    // callbacks may destroy more, so the removal below repeats until both queues are empty.
    for (Scene* scene : {state.active.get(), &state.kept})
        while (!scene->roots.empty()) Condemn(*scene->roots.back());
    while (!state.dyingObjects.empty() || !state.dyingComponents.empty()) RemoveDestroyed();
    EndAllRoutines();
    clocks = {};
    state.wantedScene.clear();
    state.isInFront = true;
    *state.active = Scene{"", state.nextSceneHandle++, true, {}};
    // Nobody listens longer than the world lasts: with the next engine in this process everybody subscribes again.
    for (auto* event : {&FrameEvents::BeforeRender, &FrameEvents::BeforeCanvases, &FrameEvents::Quitting}) *event = {};
    for (auto* event : {&FrameEvents::FocusChanged, &FrameEvents::PauseChanged}) *event = {};
    Scenes::Loaded = {};
    Scenes::Unloaded = {};
    Scenes::ActiveChanged = {};
}

} // namespace engine
