#pragma once
#include "engine/Tasks/Routines.h"
#include "engine/Tasks/Task.h"

#include <deque>

// Only for the sources of this folder.
namespace Engine {

class WorkerPool;

// One routine that runs, with all the routines it awaits: only the innermost frame is ever resumed, and a
// loop hands finished ones back to their caller, so that no depth of nesting can exhaust the stack.
struct RoutineRun {
    enum class Result { Waits, Ended, Stopped };

    explicit RoutineRun(Routine::Frame frame);
    RoutineRun(const RoutineRun&) = delete;
    ~RoutineRun();

    // Goes on to the next wait. When it answers Stopped, the run is gone. With byHand, waits are ignored and
    // an exception that ends the run is handed over there instead of being logged.
    Result Continue(std::exception_ptr* byHand = nullptr);
    bool IsDue() const;

    std::uint64_t id;
    RoutineOwner owner = 0;
    Routine::Frame innermost;
    Wait wait;
    double until = 0;
    std::int64_t step = 0; // in which the wait began
    bool isRunning = false;
    bool isStopped = false;
    std::vector<std::uint64_t> waiters;

private:
    bool HoldsCondition();
    void ReturnToCaller(std::exception_ptr* byHand);
};

// The state of routines and tasks in one run of the app. Whatever waits is remembered by an id that is never
// used again, so that nothing here can point to a frame that is gone.
struct Scheduler {
    struct Timer {
        std::weak_ptr<TaskState> task;
        bool isTimeout;
        std::int64_t step; // in which it began
    };

    Scheduler();
    ~Scheduler();
    static Scheduler& Now();
    static std::uint64_t NewId();

    // Those who waited go on: at once, or when the outermost caller of this gets to them.
    static void Wake(std::vector<std::uint64_t> waiters);
    static void Drain();
    static void Continue(RoutineRun& run);
    static void Remove(std::uint64_t routine);

    std::map<std::uint64_t, RoutineRunPointer> runs; // in order of starting
    std::set<std::pair<RoutineOwner, std::uint64_t>> owned;
    std::vector<std::uint64_t> endOfFrame;
    std::unordered_map<std::uint64_t, std::coroutine_handle<>> tasks; // those that wait
    std::multimap<double, Timer> timers;
    std::deque<std::uint64_t> ready;
    bool isDraining = false;
    std::unique_ptr<WorkerPool> workers;
};

// Steps fall on whole sixtieths of a second, which neither floats nor doubles can tell exactly.
inline constexpr double TimeTolerance = 1e-4;

std::string Describe(const std::exception_ptr& error);

}
