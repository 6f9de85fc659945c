/*
 * Reads pages on at most three background workers, in the order they were asked for. The
 * constructor queues a job in one line shared by the whole program; a worker, Take or the
 * destructor then settles it, whichever reaches its once_flag first. Who comes second waits until
 * the first is done.
 */
#include "engine/Graphics/PageReading.h"

#include <deque>
#include <future>
#include <mutex>

namespace Engine {

struct PageReading::Job {
    std::packaged_task<std::optional<Bitmap>()> read;
    std::future<std::optional<Bitmap>> result = read.get_future();
    std::once_flag once;

    void Run() { std::call_once(once, std::ref(read)); }
};

// Its workers end when it is empty.
struct PageReading::Line {
    static constexpr size_t MostWorkers = 3;

    void Add(std::shared_ptr<Job> job) {
        const std::lock_guard lock(mutex);
        jobs.push_back(std::move(job));
        const auto idle = std::ranges::find(workers, false, &Worker::isBusy);
        if (idle == workers.end()) return;
        // Assigning waits for the worker's former thread, which has left Next and needs the lock
        // no more. The new one blocks in Next until Add returns.
        idle->thread = std::async(std::launch::async, [this, idle] {
            while (const std::shared_ptr<Job> next = Next(*idle)) next->Run();
        });
        idle->isBusy = true;
    }

private:
    struct Worker {
        bool isBusy = false;
        std::future<void> thread;
    };

    std::shared_ptr<Job> Next(Worker& worker) {
        const std::lock_guard lock(mutex);
        worker.isBusy = !jobs.empty();
        if (jobs.empty()) return nullptr;
        std::shared_ptr<Job> job = std::move(jobs.front());
        jobs.pop_front();
        return job;
    }

    // Declared before the workers, so that the futures, destroyed first, wait for threads that
    // still use the lock and the queue.
    std::mutex mutex;
    std::deque<std::shared_ptr<Job>> jobs;
    std::array<Worker, MostWorkers> workers;
};

PageReading::PageReading(std::function<std::optional<Bitmap>()> reader)
    : _job(new Job{.read = std::packaged_task<std::optional<Bitmap>()>(std::move(reader))}) {
    static Line line;
    line.Add(_job);
}

PageReading::~PageReading() {
    std::call_once(_job->once, [] {});
}

bool PageReading::IsDoneWithin(std::chrono::steady_clock::duration time) const {
    return _job->result.wait_for(time) == std::future_status::ready;
}

Bitmap PageReading::Take() {
    _job->Run();
    return _job->result.get().value_or(Bitmap());
}

}
