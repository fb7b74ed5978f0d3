/*
 * Suspends and resumes routines. Each wait records in the shared RoutineState what it waits for,
 * and Scene::RunRoutines reads that to decide when to resume `current`. Nested routines share one
 * state, so the scene sees a chain of them as one.
 */
#include "engine/scene/Routine.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Engine {
namespace {

using Wait = Detail::RoutineState::Wait;

void WaitFor(Routine::Handle routine, Wait wait, double until) {
    Detail::RoutineState& state = *routine.promise().state;
    state.wait = wait;
    state.until = until;
}

}  // namespace

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle self) noexcept {
    const promise_type& promise = self.promise();
    if (!promise.caller) return std::noop_coroutine();
    // The caller becomes the innermost again, so the scene resumes it after its next wait.
    promise.state->current = promise.caller;
    return promise.caller;
}

std::coroutine_handle<> Routine::await_suspend(Handle caller) {
    promise_type& promise = handle_.promise();
    promise.caller = caller;
    promise.state = caller.promise().state;
    promise.state->current = handle_;
    return handle_;
}

void NextFrame::await_suspend(Routine::Handle routine) const {
    // Due once the frame number exceeds this: a wait in frame 10 ends in frame 11.
    WaitFor(routine, Wait::NextFrame, static_cast<double>(Global<Clock>().FrameNumber()));
}

void Seconds::await_suspend(Routine::Handle routine) const {
    WaitFor(routine, Wait::RunningTime, Global<Clock>().RunningTime() + seconds);
}

void RealSeconds::await_suspend(Routine::Handle routine) const {
    WaitFor(routine, Wait::RealTime, Global<Clock>().RealTime() + seconds);
}

void EndOfFrame::await_suspend(Routine::Handle routine) const {
    WaitFor(routine, Wait::EndOfFrame, 0);
}

Routine Until::Ask(std::function<bool()> condition) {
    while (!condition()) co_await NextFrame{};
}

bool RoutineHandle::IsRunning() const {
    const auto state = state_.lock();
    return state && !state->stopped;
}

void RoutineHandle::Stop() {
    // Only marks it; the scene destroys the waiting coroutine in its next RunRoutines.
    if (const auto state = state_.lock()) state->stopped = true;
}

}  // namespace Engine
