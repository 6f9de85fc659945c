#include "engine/Tasks/CancelToken.h"

#include "engine/Tasks/Task.h"

namespace Engine {

void CancelToken::ThrowIfCancelled() const {
    if (IsCancelled()) throw TaskCancelled();
}

void CancelToken::Cancels(const std::shared_ptr<TaskState>& task) const {
    if (!_state) return;
    if (IsCancelled()) {
        task->Cancel();
        return;
    }
    // A token may live as long as the app: the tasks that are gone make room before the list grows.
    auto& tasks = _state->tasks;
    if (tasks.size() == tasks.capacity()) std::erase_if(tasks, [](const auto& old) { return old.expired(); });
    tasks.push_back(task);
}

void CancelSource::Cancel() {
    // Those who hear of it may let go of this source.
    const std::shared_ptr<CancelToken::State> state = _token._state;
    state->isCancelled = true;
    for (const auto& waiting : std::exchange(state->tasks, {})) {
        if (const auto task = waiting.lock()) task->Cancel();
    }
}

}
