/*
 * Hands a job to the scheduler's worker pool, which is made when the first job arrives.
 */
#include "engine/Tasks/Workers.h"

#include "engine/Tasks/Scheduler.h"
#include "engine/Tasks/WorkerPool.h"

namespace Engine {

void StartOnWorker(std::unique_ptr<WorkerJob> job) {
    std::unique_ptr<WorkerPool>& workers = Scheduler::Now().workers;
    if (!workers) workers = std::make_unique<WorkerPool>();
    workers->Start(std::move(job));
}

}
