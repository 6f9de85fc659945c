#pragma once
#include "engine/Tasks/Workers.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Engine {

// The threads behind RunOnWorker, owned by the scheduler. They start when there is work for them, and its end
// waits for all that was handed over: a file half written would be worse than a late exit.
class WorkerPool {
public:
    ~WorkerPool();

    void Start(std::unique_ptr<WorkerJob> job);
    std::vector<std::unique_ptr<WorkerJob>> TakeFinished();

private:
    void Work();

    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<std::unique_ptr<WorkerJob>> _waiting;
    std::vector<std::unique_ptr<WorkerJob>> _finished;
    std::vector<std::thread> _threads;
    std::size_t _idle = 0;
    bool _isEnding = false;
};

}
