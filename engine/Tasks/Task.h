#pragma once
#include "engine/Tasks/CancelToken.h"
#include "engine/Tasks/Wait.h"

#include <exception>

// Tasks: work that yields a value some time later and does not end with a scene object.
//
//   Task<Profile> ProfileStore::Load(std::string id) {
//       std::string text = co_await RunOnWorker([path = PathOf(id)] { return ReadFile(path); });  // Workers.h
//       co_return ParseProfile(text);
//   }
//   Profile profile = co_await Load(id);        // in a task or a routine; throws what the task threw
//   Task<Profile> loading = Load(id);           // or poll it: IsRunning(), IsCompleted(), IsFailed() ...
//   co_await WhenAll({loading, Delay(500)});    // start several, wait for all
//   co_await Load(id).WithTimeout(3000);        // throws TaskTimedOut; WithCancel(token): TaskCancelled
//
// - It starts at once: all up to its first real wait is done when the call returns. Awaiting a finished task
//   costs no frame.
// - Left alone, it runs on to its end, and an error that nobody looks at is logged.
// - It may outlive every scene object: after each co_await look whether a Ref still names something.
// - Parameters taken by value live as long as the task. A lambda's captures die with the lambda, so make the
//   task from the lambda itself:  Task<void> saving = [this, text]() -> Task<void> { ... };
// - Only the main thread touches tasks; RunOnWorker is the one way out and back.

namespace Engine {

enum class TaskStatus { None, Running, Completed, Failed, Cancelled };

// Leaves a co_await whose task was cancelled. A task that lets it pass is cancelled too, not failed.
class TaskCancelled : public std::exception {
public:
    const char* what() const noexcept override { return "The task was cancelled."; }
};

class TaskTimedOut : public std::exception {
public:
    const char* what() const noexcept override { return "The task took too long."; }
};

// What all holders of one task share, apart from the value.
class TaskState {
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    ~TaskState();

    // The first end counts, later ones are ignored. Whoever waits goes on in this step.
    void Complete();
    void Fail(std::exception_ptr error);
    void Cancel();

    bool IsRunning() const { return _status == TaskStatus::Running; }
    TaskStatus Status();
    const std::exception_ptr& Error();
    void AddWaiter(std::uint64_t id) { _waiters.push_back(id); }

private:
    void End(TaskStatus status);

    TaskStatus _status = TaskStatus::Running;
    bool _isErrorSeen = false;
    std::exception_ptr _error;
    std::vector<std::uint64_t> _waiters;
};

template <class T>
struct TaskValue : TaskState {
    std::optional<T> value;
};
template <>
struct TaskValue<void> : TaskState {};

// A task of any type, to be polled. Awaiting it waits for its end only, however it ends.
class AnyTask {
public:
    AnyTask() = default;
    explicit AnyTask(std::shared_ptr<TaskState> state) : _state(std::move(state)) {}

    // None if this names no task.
    TaskStatus Status() const { return _state ? _state->Status() : TaskStatus::None; }
    bool IsRunning() const { return _state && _state->IsRunning(); }
    bool IsCompleted() const { return Status() == TaskStatus::Completed; }
    bool IsFailed() const { return Status() == TaskStatus::Failed; }
    bool IsCancelled() const { return Status() == TaskStatus::Cancelled; }

    // What it threw, or none.
    std::exception_ptr Error() const { return _state ? _state->Error() : nullptr; }
    std::string ErrorText() const;
    void ThrowUnlessCompleted() const;

    const std::shared_ptr<TaskState>& State() const { return _state; }

protected:
    std::shared_ptr<TaskState> _state;
};

template <class T>
class TaskPromise;
template <class T>
class TaskSource;

// Copies name the same task.
template <class T>
class Task : public AnyTask {
public:
    using promise_type = TaskPromise<T>;

    Task() = default;
    explicit Task(std::shared_ptr<TaskValue<T>> state) : AnyTask(std::move(state)) {}
    // Starts a lambda that answers a task, and keeps the lambda as long as the task runs.
    template <class F>
        requires std::is_same_v<std::invoke_result_t<F&>, Task>
    Task(F function) : Task(Call(std::move(function))) {}

    // The value of a completed task; throws what the task threw.
    std::add_lvalue_reference_t<const T> Result() const;

    // The same task for one who does not want to wait for ever; the work itself goes on.
    Task WithTimeout(double milliseconds) const;
    Task WithCancel(const CancelToken& token) const;

private:
    template <class, class>
    friend class TaskAwaiter;

    T Take() const;
    template <class F>
    static Task Call(F function) {
        co_return co_await function();
    }
    static Task<void> Forward(Task from, TaskSource<T> to);
};

// A task that is completed by hand, for answers that come by a callback. Copies name the same task.
template <class T>
class TaskSource {
public:
    // Without an argument for Task<void>. False if the task had ended before; then nothing changes.
    template <class... Value>
    bool SetResult(Value&&... value) {
        if (!_state->IsRunning()) return false;
        if constexpr (!std::is_void_v<T>) _state->value.emplace(std::forward<Value>(value)...);
        _state->Complete();
        return true;
    }
    bool SetError(std::exception_ptr error) {
        if (!_state->IsRunning()) return false;
        _state->Fail(std::move(error));
        return true;
    }
    template <class Error>
    bool SetError(Error error) {
        return SetError(std::make_exception_ptr(std::move(error)));
    }
    bool SetCancelled() { return SetError(TaskCancelled()); }

    bool IsRunning() const { return _state->IsRunning(); }
    Task<T> GetTask() const { return Task<T>(_state); }

private:
    std::shared_ptr<TaskValue<T>> _state = std::make_shared<TaskValue<T>>();
};

// Real milliseconds; at least until the next step.
Task<void> Delay(double milliseconds, const CancelToken& token = {});

// Ends when all have ended, and then throws the first error in the order given, if there is one.
Task<void> WhenAll(std::vector<AnyTask> tasks);
template <class T>
Task<void> WhenAll(const std::vector<Task<T>>& tasks) {
    return WhenAll(std::vector<AnyTask>(tasks.begin(), tasks.end()));
}

// ---- What the compiler asks of a coroutine that answers or awaits a task.

template <class Promise>
class TaskEndAwaiter {
public:
    TaskEndAwaiter(AnyTask task, Promise& promise) : _task(std::move(task)), _promise(promise) {}
    bool await_ready() const { return !_task.IsRunning() && !_promise.IsStopped(); }
    void await_suspend(std::coroutine_handle<> frame) { _promise.WaitFor(_task.State(), frame); }
    void await_resume() const {}

private:
    AnyTask _task;
    Promise& _promise;
};

template <class T, class Promise>
class TaskAwaiter {
public:
    TaskAwaiter(Task<T> task, Promise& promise) : _task(std::move(task)), _promise(promise) {}
    bool await_ready() const { return !_task.IsRunning() && !_promise.IsStopped(); }
    void await_suspend(std::coroutine_handle<> frame) { _promise.WaitFor(_task.State(), frame); }
    T await_resume() const { return _task.Take(); }

private:
    Task<T> _task;
    Promise& _promise;
};

class TaskPromiseBase {
public:
    std::suspend_never initial_suspend() noexcept { return {}; }

    template <class T>
    auto await_transform(Task<T> task) {
        return TaskAwaiter<T, TaskPromiseBase>(std::move(task), *this);
    }
    template <std::same_as<AnyTask> T>
    auto await_transform(T task) {
        return TaskEndAwaiter<TaskPromiseBase>(std::move(task), *this);
    }
    auto await_transform(FrameWait) { return await_transform(Delay(0)); }

    bool IsStopped() const { return false; }
    void WaitFor(const std::shared_ptr<TaskState>& task, std::coroutine_handle<> frame);
};

template <class T>
class TaskPromiseOf : public TaskPromiseBase {
public:
    Task<T> get_return_object() { return Task<T>(_state); }
    void unhandled_exception() { _error = std::current_exception(); }
    // The task ends only here, when all its locals are gone; the frame is freed right after.
    std::suspend_never final_suspend() noexcept {
        if (_error)
            _state->Fail(std::move(_error));
        else
            _state->Complete();
        return {};
    }

protected:
    std::shared_ptr<TaskValue<T>> _state = std::make_shared<TaskValue<T>>();

private:
    std::exception_ptr _error;
};

template <class T>
class TaskPromise : public TaskPromiseOf<T> {
public:
    template <class Value = T>
    void return_value(Value&& value) {
        this->_state->value.emplace(std::forward<Value>(value));
    }
};
template <>
class TaskPromise<void> : public TaskPromiseOf<void> {
public:
    void return_void() {}
};

template <class T>
std::add_lvalue_reference_t<const T> Task<T>::Result() const {
    ThrowUnlessCompleted();
    if constexpr (!std::is_void_v<T>) return *static_cast<TaskValue<T>&>(*_state).value;
}

// Moved out if nobody else holds the task, or if it cannot be copied: then the first who waits gets it.
template <class T>
T Task<T>::Take() const {
    ThrowUnlessCompleted();
    if constexpr (!std::is_void_v<T>) {
        T& value = *static_cast<TaskValue<T>&>(*_state).value;
        if constexpr (std::is_copy_constructible_v<T>) {
            if (_state.use_count() > 1) return value;
        }
        return std::move(value);
    }
}

template <class T>
Task<void> Task<T>::Forward(Task from, TaskSource<T> to) {
    co_await AnyTask(from);
    if (!to.IsRunning()) co_return;
    if (!from.IsCompleted())
        to.SetError(from.Error());
    else if constexpr (std::is_void_v<T>)
        to.SetResult();
    else
        to.SetResult(from.Take());
}

void TimeOut(const std::shared_ptr<TaskState>& task, double milliseconds);

template <class T>
Task<T> Task<T>::WithTimeout(double milliseconds) const {
    TaskSource<T> limited;
    TimeOut(limited.GetTask().State(), milliseconds);
    Forward(*this, limited);
    return limited.GetTask();
}

template <class T>
Task<T> Task<T>::WithCancel(const CancelToken& token) const {
    TaskSource<T> limited;
    token.Cancels(limited.GetTask().State());
    Forward(*this, limited);
    return limited.GetTask();
}

}
