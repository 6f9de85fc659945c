/*
 * Passes jobs from a waiting queue through at most six threads to a finished list, which stays
 * here until the caller collects it. One mutex guards both queues, the idle count and the end
 * flag.
 */
#include "engine/Tasks/WorkerPool.h"

namespace Engine {

// Most of the work waits for the network or the disk, so their number is not that of the processor's cores.
static constexpr std::size_t MaxThreads = 6;

WorkerPool::~WorkerPool() {
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _changed.notify_all();
    for (std::thread& thread : _threads) thread.join();
}

void WorkerPool::Start(std::unique_ptr<WorkerJob> job) {
    std::lock_guard lock(_mutex);
    _waiting.push_back(std::move(job));
    // A thread is added only when more jobs wait than threads are idle: two waiting with one idle
    // starts another.
    if (_waiting.size() > _idle && _threads.size() < MaxThreads) _threads.emplace_back([this] { Work(); });
    _changed.notify_one();
}

std::vector<std::unique_ptr<WorkerJob>> WorkerPool::TakeFinished() {
    std::lock_guard lock(_mutex);
    return std::exchange(_finished, {});
}

void WorkerPool::Work() {
    std::unique_lock lock(_mutex);
    while (true) {
        _idle++;
        _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
        _idle--;
        // Ending alone stops no thread; it leaves once the queue is empty, so jobs already handed
        // over still run.
        if (_waiting.empty()) return;

        std::unique_ptr<WorkerJob> job = std::move(_waiting.front());
        _waiting.pop_front();
        // Unlocked while the job runs, so that others can hand over, take and collect jobs
        // meanwhile.
        lock.unlock();
        job->Run();
        lock.lock();
        _finished.push_back(std::move(job));
    }
}

}
