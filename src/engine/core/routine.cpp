#include "engine/core/routine.h"

#include "engine/core/clocks.h"
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/time.h"
#include "engine/core/world_state.h"

namespace engine {

namespace detail {

// A started routine with all that it has nested inside it. The handle owns the outermost frame; destroying that
// destroys the inner ones, innermost locals first.
struct RoutineState {
    std::coroutine_handle<RoutinePromise> root, leaf;
    Wait wait;
    int64_t waitingSince = 0;
    Component* owner = nullptr;
    bool running = false, ended = false, stopRequested = false;

    void End()
    {
        if (ended) return;
        ended = true;
        wait = {};
        if (auto frame = std::exchange(root, {})) frame.destroy();
    }
};

std::coroutine_handle<> RoutinePromise::Final::await_suspend(std::coroutine_handle<RoutinePromise> h) noexcept
{
    RoutinePromise& p = h.promise();
    if (!p.continuation) return std::noop_coroutine();
    if (p.state) p.state->leaf = p.continuation;
    return p.continuation;
}

std::coroutine_handle<> RoutinePromise::Nested::await_suspend(std::coroutine_handle<RoutinePromise> parent)
{
    RoutinePromise& p = child.handle.promise();
    p.state = parent.promise().state;
    p.continuation = parent;
    if (p.state) p.state->leaf = child.handle;
    return child.handle;
}

void RoutinePromise::Nested::await_resume()
{
    if (child.handle && child.handle.promise().failure) std::rethrow_exception(child.handle.promise().failure);
}

} // namespace detail

using detail::RoutineState;

namespace {

std::vector<std::shared_ptr<RoutineState>>& Running()
{
    static std::vector<std::shared_ptr<RoutineState>> all;
    return all;
}

void RunStep(RoutineState& state)
{
    state.running = true;
    state.wait = {};
    state.waitingSince = clocks.frame;
    state.leaf.resume();
    state.running = false;
    if (state.root && state.root.done()) {
        if (auto failure = state.root.promise().failure) {
            try {
                std::rethrow_exception(failure);
            } catch (const std::exception& e) {
                LogListenerFailure(e.what());
            }
        }
        state.End();
    } else if (state.stopRequested) {
        state.End();
    }
}

} // namespace

Routine& Routine::operator=(Routine&& other) noexcept
{
    std::swap(handle, other.handle);
    return *this;
}

Routine::~Routine()
{
    if (handle) handle.destroy();
}

RoutineHandle::operator bool() const
{
    const auto s = state.lock();
    return s && !s->ended;
}

void RoutineHandle::Stop()
{
    const auto s = state.lock();
    state.reset();
    if (!s || s->ended) return;
    s->stopRequested = true;
    if (!s->running) s->End();
}

void RoutineHandle::await_suspend(std::coroutine_handle<detail::RoutinePromise> waiter)
{
    waiter.promise().state->wait = Wait{[other = *this] { return !other; }};
}

void Wait::await_suspend(std::coroutine_handle<detail::RoutinePromise> waiter) { waiter.promise().state->wait = *this; }

Wait NextFrame() { return {}; }
Wait EndOfFrame() { return {{}, Wait::Moment::EndOfFrame}; }

Wait Frames(int count)
{
    return {[until = clocks.frame + count] { return clocks.frame >= until; }};
}

Wait Seconds(float seconds)
{
    return {[until = clocks.unscaled + double(seconds)] { return clocks.unscaled >= until; }};
}

Wait ScaledSeconds(float seconds)
{
    return {[until = clocks.scaled + double(seconds)] { return clocks.scaled >= until; }};
}

Wait Until(std::function<bool()> isOver) { return {std::move(isOver)}; }

RoutineHandle Routines::Start(Routine routine, Component* owner)
{
    auto state = std::make_shared<RoutineState>();
    state->root = state->leaf = std::exchange(routine.handle, {});
    if (!state->root) return {};
    state->root.promise().state = state.get();
    state->owner = owner;
    RunStep(*state);
    if (state->ended) return {};
    if (owner) ++owner->routines;
    Running().push_back(state);
    RoutineHandle handle;
    handle.state = state;
    return handle;
}

void Routines::Resume(Wait::Moment moment)
{
    auto& all = Running();
    const size_t count = all.size(); // those started meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        const auto state = all[i];
        if (state->ended || state->running || state->wait.moment != moment) continue;
        if (state->owner && state->owner->destroyed) continue; // its clean-up runs with the removal
        if (moment == Wait::Moment::Routines && state->waitingSince == clocks.frame) continue;
        bool over = true;
        try {
            if (state->wait.isOver) over = state->wait.isOver();
        } catch (const std::exception& e) {
            LogListenerFailure(e.what());
        }
        if (over) RunStep(*state);
    }
    std::erase_if(all, [](const auto& state) {
        if (!state->ended) return false;
        if (state->owner) --state->owner->routines;
        return true;
    });
}

void Routines::StopOf(Component& owner)
{
    if (owner.routines == 0) return;
    const auto all = Running();
    for (const auto& state : all) {
        if (state->owner != &owner) continue;
        state->stopRequested = true;
        if (!state->running) state->End();
    }
    std::erase_if(Running(), [&](const auto& state) {
        if (state->owner != &owner || (!state->ended && !state->running)) return false;
        state->owner = nullptr; // one that stops itself ends after its step, without its component
        return true;
    });
    owner.routines = 0;
}

void EndAllRoutines()
{
    for (const auto& state : std::exchange(Running(), {})) state->End();
}

} // namespace engine
