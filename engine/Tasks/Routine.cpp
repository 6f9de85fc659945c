/*
 * Turns each co_await of a routine into something its RoutineRun can act on. A Routine owns a bare
 * frame until it is started or stepped; TakeRun then wraps that frame in a run, which owns it from
 * there on. Inside the coroutine, await_transform picks an awaiter, and its suspension calls Begin
 * or WaitFor to note in the run what it waits for. Handles hold just an id and ask the Scheduler.
 */
#include "engine/Tasks/Routine.h"

#include "engine/Tasks/Scheduler.h"
#include "engine/Time/Clock.h"

#include <stdexcept>

namespace Engine {

bool RoutineHandle::IsRunning() const {
    return Scheduler::Now().runs.contains(_id);
}

void RoutineHandle::Stop() const {
    Scheduler::Remove(_id);
}

Routine& Routine::operator=(Routine&& other) noexcept {
    // The old one is freed last: its locals' destructors may come back here.
    Routine old(std::move(*this));
    _frame = std::exchange(other._frame, {});
    _run = std::move(other._run);
    return *this;
}

Routine::~Routine() {
    if (_frame) _frame.destroy();
}

RoutineRunPointer Routine::TakeRun() {
    if (_frame) return RoutineRunPointer(new RoutineRun(std::exchange(_frame, {})));
    return std::move(_run);
}

bool Routine::Step() {
    // The first step makes the run out of the frame; later ones take the run out and put it back.
    _run = TakeRun();
    if (!_run) return false;
    std::exception_ptr error;
    const RoutineRun::Result result = _run->Continue(&error);
    // After Stopped this object may be gone: the routine let go of it while it ran.
    if (result == RoutineRun::Result::Ended) _run.reset();
    if (error) std::rethrow_exception(error);
    return result == RoutineRun::Result::Waits;
}

Routine::promise_type::WaitAwaiter Routine::promise_type::await_transform(RoutineHandle handle) {
    // An id that is not found has ended, so nobody needs waking and the condition below holds at
    // once.
    if (const auto run = Scheduler::Now().runs.find(handle.Id()); run != Scheduler::Now().runs.end()) {
        run->second->waiters.push_back(_run->id);
    }
    return {*this, {Wait::For::Completion, 0, [handle] { return !handle.IsRunning(); }}};
}

Routine::promise_type::NestedAwaiter Routine::promise_type::await_transform(Routine routine) {
    if (routine._run)
        throw std::logic_error("A routine that was begun by hand can be started, but not awaited.");
    return {*this, std::move(routine)};
}

bool Routine::promise_type::IsStopped() const {
    return _run->isStopped;
}

bool Routine::promise_type::IsOver(const Wait& wait) const {
    // A stopped run must suspend even if its wait is over, because only then can Continue free it.
    return !IsStopped() && wait.condition && wait.condition();
}

void Routine::promise_type::Begin(Wait wait) {
    _run->step = Clock::Steps();
    // At 10 s of game time a wait of 0.5 s sets until to 10.5, which IsDue compares with the
    // clock.
    if (wait.what == Wait::For::GameTime) _run->until = Clock::GameSeconds() + wait.seconds;
    if (wait.what == Wait::For::RealTime) _run->until = Clock::RealSeconds() + wait.seconds;
    if (wait.what == Wait::For::EndOfFrame) Scheduler::Now().endOfFrame.push_back(_run->id);
    _run->wait = std::move(wait);
}

void Routine::promise_type::Begin(Routine nested) {
    // An empty routine gets here only in a stopped run; otherwise await_ready lets it pass without
    // suspending.
    if (!nested) return;
    promise_type& promise = nested._frame.promise();
    promise._run = _run;
    promise._caller = Frame::from_promise(*this);
    // The run's wait stays Nothing, so the loop in Continue resumes the nested frame next.
    _run->innermost = std::exchange(nested._frame, {});
}

void Routine::promise_type::WaitFor(const std::shared_ptr<TaskState>& task, std::coroutine_handle<>) {
    if (!task) return;
    task->AddWaiter(_run->id);
    // The bare pointer holds because the awaiter in the suspended frame keeps the task.
    Begin({Wait::For::Completion, 0, [state = task.get()] { return !state->IsRunning(); }});
}

void Routine::promise_type::ThrowWhatWasAwaited() {
    if (_awaitedError) std::rethrow_exception(std::exchange(_awaitedError, nullptr));
}

}
