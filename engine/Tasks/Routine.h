#pragma once
#include "engine/Tasks/Wait.h"

#include <exception>

// Routines: code that waits across frames.
//
//   Routine ChestController::Open() {
//       _animator->SetTrigger("open");
//       co_await Seconds(0.5f);                        // also NextFrame(), RealSeconds(s), EndOfFrame()
//       co_await Until([this] { return _lid->IsOpen(); });
//       co_await FlyCoins(12);                         // another routine: goes on in the frame it ends
//       Reward reward = co_await _server->Claim(_id);  // a task: its value, or its error as an exception
//   }
//   _opening = StartRoutine(Open());                   // in a component; later _opening.Stop()
//
// - The first stretch runs inside the call that starts it. A wait for a frame or a time takes at least one step.
// - A routine ends with its component or with its object's deactivation. Whoever is stopped while it runs, also
//   by itself, runs on to its next co_await and is freed there.
// - Calling a routine only makes it: start it, await it, step it by hand or return it for another to run.
// - Parameters taken by value live as long as the routine; what a reference names must outlive it. A lambda's
//   captures die with the lambda, so hand it over uncalled:
//   StartRoutine([this, count]() -> Routine { ... });
// - An exception that nobody catches ends the routine and is logged.

namespace Engine {

class AnyTask;
class TaskState;
template <class T>
class Task;
template <class T, class Promise>
class TaskAwaiter;
template <class Promise>
class TaskEndAwaiter;
struct RoutineRun;
// Frees a routine that ran: at once, or at its next wait if it is just running.
struct EndRoutineRun {
    void operator()(RoutineRun* run) const;
};
using RoutineRunPointer = std::unique_ptr<RoutineRun, EndRoutineRun>;

// Remembers a started routine. It may outlive it: then nothing is running and stopping does nothing.
// Awaiting it waits until the routine has ended or was stopped.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::uint64_t id) : _id(id) {}

    bool IsRunning() const;
    void Stop() const;
    std::uint64_t Id() const { return _id; }

private:
    std::uint64_t _id = 0;
};

// A routine that was not started yet. Whoever holds it owns it; dropped unstarted, it never runs.
class [[nodiscard]] Routine {
public:
    class promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    // Takes a lambda that makes a routine, and keeps the lambda as long as the routine lives.
    template <class F>
        requires std::is_same_v<std::invoke_result_t<F&>, Routine>
    Routine(F function) : Routine(Call(std::move(function))) {}
    Routine(Routine&& other) noexcept
        : _frame(std::exchange(other._frame, {})), _run(std::move(other._run)) {}
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();

    explicit operator bool() const { return _frame || _run; }

    // Runs it by hand to its next wait, which is then ignored; only a task is waited for, since the code
    // after it needs its value. False once it has ended. Exceptions reach the caller.
    bool Step();

private:
    friend class Routines;
    explicit Routine(Frame frame) : _frame(frame) {}
    template <class F>
    static Routine Call(F function) {
        co_await function();
    }
    RoutineRunPointer TakeRun();

    Frame _frame;           // until it runs
    RoutineRunPointer _run; // once it was stepped by hand
};

// What the compiler asks of a coroutine that answers a Routine.
class Routine::promise_type {
public:
    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { _error = std::current_exception(); }

    struct WaitAwaiter {
        promise_type& promise;
        Wait wait;
        bool await_ready() { return promise.IsOver(wait); }
        void await_suspend(Frame) { promise.Begin(std::move(wait)); }
        void await_resume() { promise.ThrowWhatWasAwaited(); }
    };
    struct NestedAwaiter {
        promise_type& promise;
        Routine routine;
        bool await_ready() { return !routine && !promise.IsStopped(); }
        void await_suspend(Frame) { promise.Begin(std::move(routine)); }
        void await_resume() { promise.ThrowWhatWasAwaited(); }
    };

    WaitAwaiter await_transform(Wait wait) { return {*this, std::move(wait)}; }
    WaitAwaiter await_transform(RoutineHandle handle);
    NestedAwaiter await_transform(Routine routine);
    template <class T>
    auto await_transform(Task<T> task) {
        return TaskAwaiter<T, promise_type>(std::move(task), *this);
    }
    template <std::same_as<AnyTask> T>
    auto await_transform(T task) {
        return TaskEndAwaiter<promise_type>(std::move(task), *this);
    }

    bool IsStopped() const;
    void WaitFor(const std::shared_ptr<TaskState>& task, std::coroutine_handle<>);

private:
    friend struct Engine::RoutineRun;
    friend class Routine;

    bool IsOver(const Wait& wait) const;
    void Begin(Wait wait);
    void Begin(Routine nested);
    void ThrowWhatWasAwaited();

    RoutineRun* _run = nullptr;
    Frame _caller;
    std::exception_ptr _error;        // what left this routine
    std::exception_ptr _awaitedError; // what left the one it awaits
};

}
