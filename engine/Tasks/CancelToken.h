#pragma once
#include <atomic>

namespace Engine {

class TaskState;

// Tells those who were given it that their work is no longer wanted. One made without a source never does.
// May be asked from a worker too.
class CancelToken {
public:
    CancelToken() = default;

    bool IsCancelled() const { return _state && _state->isCancelled; }
    // Throws TaskCancelled: a task that lets it pass counts as cancelled.
    void ThrowIfCancelled() const;

    // That task is cancelled together with this token, or at once if the token is already.
    void Cancels(const std::shared_ptr<TaskState>& task) const;

private:
    friend class CancelSource;
    struct State {
        std::atomic<bool> isCancelled = false;
        std::vector<std::weak_ptr<TaskState>> tasks;
    };
    std::shared_ptr<State> _state;
};

// Held by whoever may cancel. Letting go of it cancels nothing.
class CancelSource {
public:
    CancelSource() { _token._state = std::make_shared<CancelToken::State>(); }

    const CancelToken& Token() const { return _token; }
    bool IsCancelled() const { return _token.IsCancelled(); }
    void Cancel();

private:
    CancelToken _token;
};

}
