/*
 * Keeps the shared state of a task and wakes those who wait for its end. Complete, Fail and Cancel
 * all lead to End, which hands the waiters' ids to Scheduler::Wake. A coroutine that awaits leaves
 * its frame with the Scheduler under a new id and gives that id to the task. Delays and timeouts
 * are entries in the Scheduler's timers.
 */
#include "engine/Tasks/Task.h"

#include "engine/Core/Log.h"
#include "engine/Tasks/Scheduler.h"
#include "engine/Time/Clock.h"

#include <stdexcept>

namespace Engine {

static bool IsCancellation(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const TaskCancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

TaskState::~TaskState() {
    if (_status != TaskStatus::Failed || _isErrorSeen) return;
    Log::Exception("A task failed and nobody looked: " + Describe(_error));
}

void TaskState::Complete() {
    End(TaskStatus::Completed);
}

void TaskState::Fail(std::exception_ptr error) {
    // Checked before the error is stored, so that a late failure cannot replace the first result.
    if (!IsRunning()) return;
    _error = std::move(error);
    End(IsCancellation(_error) ? TaskStatus::Cancelled : TaskStatus::Failed);
}

void TaskState::Cancel() {
    Fail(std::make_exception_ptr(TaskCancelled()));
}

void TaskState::End(TaskStatus status) {
    if (!IsRunning()) return;
    // Set before Wake, because waiters may run inside that call and read it.
    _status = status;
    Scheduler::Wake(std::exchange(_waiters, {}));
}

TaskStatus TaskState::Status() {
    // Asking for the status of a failed task counts as looking, which silences the log in the
    // destructor.
    _isErrorSeen |= _status == TaskStatus::Failed;
    return _status;
}

const std::exception_ptr& TaskState::Error() {
    _isErrorSeen |= _status == TaskStatus::Failed;
    return _error;
}

std::string AnyTask::ErrorText() const {
    const std::exception_ptr error = Error();
    return error ? Describe(error) : std::string();
}

void AnyTask::ThrowUnlessCompleted() const {
    const TaskStatus status = Status();
    if (status == TaskStatus::Completed) return;
    if (status == TaskStatus::None) throw std::logic_error("There is no task.");
    if (status == TaskStatus::Running) throw std::logic_error("The task has not ended yet.");
    std::rethrow_exception(Error());
}

static void AddTimer(const std::shared_ptr<TaskState>& task, double milliseconds, bool isTimeout) {
    const double end = Clock::RealSeconds() + std::max(milliseconds, 0.0) / 1000;
    // At 10 s, 1500 milliseconds end at 11.5; a negative time counts as 0. The timer holds the
    // task weakly and does not keep it alive.
    Scheduler::Now().timers.emplace(end, Scheduler::Timer{task, isTimeout, Clock::Steps()});
}

Task<void> Delay(double milliseconds, const CancelToken& token) {
    const TaskSource<void> source;
    AddTimer(source.GetTask().State(), milliseconds, false);
    token.Cancels(source.GetTask().State());
    return source.GetTask();
}

void TimeOut(const std::shared_ptr<TaskState>& task, double milliseconds) {
    AddTimer(task, milliseconds, true);
}

Task<void> WhenAll(std::vector<AnyTask> tasks) {
    for (const AnyTask& task : tasks) co_await AnyTask(task);
    // Failures go before cancellations: with a cancelled task first and a failed one second, the
    // failure is thrown. Only without failures does the last loop throw for a cancelled or empty
    // task.
    for (const AnyTask& task : tasks) {
        if (task.IsFailed()) task.ThrowUnlessCompleted();
    }
    for (const AnyTask& task : tasks) task.ThrowUnlessCompleted();
}

void TaskPromiseBase::WaitFor(const std::shared_ptr<TaskState>& task, std::coroutine_handle<> frame) {
    const std::uint64_t id = Scheduler::NewId();
    // Drain takes the entry out before it resumes the frame, so each id serves for one wait.
    Scheduler::Now().tasks.emplace(id, frame);
    task->AddWaiter(id);
}

}
