#include "engine/Tasks/Tasks.h"

#include "engine/Tasks/Scheduler.h"
#include "engine/Tasks/WorkerPool.h"
#include "engine/Time/Clock.h"

namespace Engine {

static void EndTimers() {
    auto& timers = Scheduler::Now().timers;
    const auto due = timers.upper_bound(Clock::RealSeconds() + TimeTolerance);
    for (auto next = timers.begin(); next != due;) {
        // Input is handled earlier in this step, and what it began to wait for takes at least until the next.
        if (next->second.step == Clock::Steps()) {
            ++next;
            continue;
        }
        const Scheduler::Timer timer = next->second;
        next = timers.erase(next);
        const std::shared_ptr<TaskState> task = timer.task.lock();
        if (!task) continue;
        if (timer.isTimeout)
            task->Fail(std::make_exception_ptr(TaskTimedOut()));
        else
            task->Complete();
    }
}

static void EndWorkerJobs() {
    if (!Scheduler::Now().workers) return;
    for (const auto& job : Scheduler::Now().workers->TakeFinished()) job->Finish();
}

void Tasks::RunFinished() {
    // All of them end before the first awaiter goes on: what it begins to wait for belongs to the next step.
    Scheduler::Now().isDraining = true;
    EndWorkerJobs();
    EndTimers();
    Scheduler::Now().isDraining = false;
    Scheduler::Drain();
}

}
