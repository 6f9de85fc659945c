/*
 * Keeps each question's callback beside its text until the manager's event brings the answer,
 * which is matched by that text alone.
 */
#include "app/Profile/Wording/BadWordFilterService.h"

#include "app/Profile/Wording/BadWordManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"

namespace Snorb {

void BadWordFilterService::Initialize() {
    _badWordManager = Instantiate(*Assets::Template<BadWordManager>(BAD_WORD_MANAGER_RESOURCES_PATH));
    _badWordManager->Owner().KeepAcrossScenes();
    _badWordManager->OnContainsComplete.Add(this, &BadWordFilterService::OnContainsCompleted);
}

void BadWordFilterService::Dispose() {
    // Null if Initialize never ran. The manager outlives scene changes, so it has to be destroyed
    // here.
    if (_badWordManager != nullptr) _badWordManager->Owner().Destroy();
}

void BadWordFilterService::ContainsBadWord(std::string text, Callback callback) {
    // Stored before asking, so that the answer finds its callback.
    _callbacks.emplace_back(text, std::move(callback));
    _badWordManager->ContainsAsync(std::move(text));
}

void BadWordFilterService::OnContainsCompleted(const std::string& text, bool containsBadWord) {
    for (size_t index = _callbacks.size(); index-- > 0;) {
        if (_callbacks[index].first != text) continue;
        const Callback callback = std::move(_callbacks[index].second);
        // Removed before the call, so that the callback may ask again. Going backwards, this loop
        // does not reach a question added meanwhile.
        _callbacks.erase(_callbacks.begin() + std::ptrdiff_t(index));
        callback(text, containsBadWord);
    }
}

}
