#include "engine/Tasks/Tasks.h"

#include "engine/Tasks/Scheduler.h"
#include "engine/Tasks/WorkerPool.h"

namespace Engine {

static void EndTimers() {
    auto& timers = Scheduler::Now().timers;
    const auto due = timers.upper_bound(Scheduler::Now().RealTime() + TimeTolerance);
    for (auto timer = timers.begin(); timer != due; timer = timers.erase(timer)) {
        const std::shared_ptr<TaskState> task = timer->second.task.lock();
        if (!task) continue;
        if (timer->second.isTimeout)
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
    Scheduler::Now().step++;
    // All of them end before the first awaiter goes on: what it begins to wait for belongs to the next step.
    Scheduler::Now().isDraining = true;
    EndWorkerJobs();
    EndTimers();
    Scheduler::Now().isDraining = false;
    Scheduler::Drain();
}

}
