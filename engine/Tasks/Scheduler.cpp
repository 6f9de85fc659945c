#include "engine/Tasks/Scheduler.h"

#include "engine/Core/AppStatic.h"
#include "engine/Tasks/WorkerPool.h"

namespace Engine {

// Behind a pointer, so that at a reset the new state stands before the old one's frames are freed: their
// destructors may well stop routines or complete tasks.
static AppStatic<std::unique_ptr<Scheduler>> scheduler{[] { return std::make_unique<Scheduler>(); }};

Scheduler::Scheduler() = default;

Scheduler::~Scheduler() {
    workers.reset();
    std::exchange(runs, {}).clear();
    for (auto& [id, frame] : std::exchange(tasks, {})) frame.destroy();
}

Scheduler& Scheduler::Now() {
    return **scheduler;
}

std::uint64_t Scheduler::NewId() {
    // Not reset with the app: a handle kept from an earlier run must never name anything in this one.
    static std::uint64_t last = 0;
    return ++last;
}

void Scheduler::Wake(std::vector<std::uint64_t> waiters) {
    if (waiters.empty()) return;
    std::deque<std::uint64_t>& ready = Now().ready;
    ready.insert(ready.end(), waiters.begin(), waiters.end());
    Drain();
}

void Scheduler::Drain() {
    if (Now().isDraining) return;
    Now().isDraining = true;
    while (!Now().ready.empty()) {
        const std::uint64_t id = Now().ready.front();
        Now().ready.pop_front();
        if (const auto run = Now().runs.find(id); run != Now().runs.end()) {
            if (run->second->wait.what == Wait::For::Completion) Continue(*run->second);
        } else if (const auto task = Now().tasks.extract(id)) {
            task.mapped().resume();
        }
    }
    Now().isDraining = false;
}

void Scheduler::Continue(RoutineRun& run) {
    const std::uint64_t id = run.id;
    if (run.Continue() != RoutineRun::Result::Ended) return;
    Remove(id);
    Drain();
}

void Scheduler::Remove(std::uint64_t routine) {
    const auto run = Now().runs.extract(routine);
    if (!run) return;
    Now().owned.erase({run.mapped()->owner, routine});
    // They go on at the next opportunity rather than here: this may be the middle of an object's destruction.
    std::deque<std::uint64_t>& ready = Now().ready;
    ready.insert(ready.end(), run.mapped()->waiters.begin(), run.mapped()->waiters.end());
}

std::string Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "something that is no std::exception";
    }
}

}
