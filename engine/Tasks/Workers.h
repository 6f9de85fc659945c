#pragma once
#include "engine/Tasks/Task.h"

namespace Engine {

// A piece of work for another thread. Made and freed on the main thread, so that what it captures needs no
// care.
class WorkerJob {
public:
    virtual ~WorkerJob() = default;
    // On a worker; throws nothing.
    virtual void Run() = 0;
    // On the main thread, at the start of the step after that.
    virtual void Finish() = 0;
};

void StartOnWorker(std::unique_ptr<WorkerJob> job);

// Runs a function on another thread: HTTP, decoding, writing files. It never touches game state, which
// belongs to the main thread. What has been handed over is also carried out when the app ends.
template <class F>
auto RunOnWorker(F function) {
    using T = std::invoke_result_t<F&>;

    struct Job : WorkerJob {
        explicit Job(F function) : function(std::move(function)) {}
        void Run() override {
            try {
                if constexpr (std::is_void_v<T>)
                    function();
                else
                    value.emplace(function());
            } catch (...) {
                error = std::current_exception();
            }
        }
        void Finish() override {
            if (error)
                source.SetError(std::move(error));
            else if constexpr (std::is_void_v<T>)
                source.SetResult();
            else
                source.SetResult(std::move(*value));
        }

        F function;
        std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> value;
        std::exception_ptr error;
        TaskSource<T> source;
    };

    auto job = std::make_unique<Job>(std::move(function));
    Task<T> task = job->source.GetTask();
    StartOnWorker(std::move(job));
    return task;
}

}
