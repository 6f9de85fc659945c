/*
 * Tells whether an answer that arrives late may still touch the screen. The constructor notes the
 * step and, by the kind of answer, the canvases above the asker or the foremost one; IsOver
 * compares these with the present. Copies of a question share one pointer to the step.
 */
#include "engine/UI/Question.h"

#include "engine/Core/AppStatic.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"

namespace Engine {

// The latest of each asker, as long as somebody waits for its answer.
static AppStatic<std::map<const Component*, std::weak_ptr<const uint64_t>>> latest;

// On which lies what a finger in the middle of the screen would touch.
static Canvas* ForemostCanvas() {
    const SceneObject* object = UnderFinger::At(Screen::Size() / 2);
    return object != nullptr ? object->GetComponentInParent<Canvas>() : nullptr;
}

Question::Question(const Component& asker, Answer answer)
    : _asker(&asker), _askedAt(std::make_shared<const uint64_t>(World::StepNumber())), _answer(answer) {
    // The map holds weak references, so an entry expires with the last copy of its question.
    std::erase_if(*latest, [](const auto& question) { return question.second.expired(); });
    (*latest)[&asker] = _askedAt;
    if (_answer == Opens) _foremost = ForemostCanvas();
    if (_answer != Leaves) return;
    for (const SceneObject* object = &asker.Owner(); object != nullptr; object = object->Parent()) {
        if (Canvas* canvas = object->GetComponent<Canvas>()) _screens.emplace_back(canvas);
    }
}

bool Question::IsOver() const {
    const auto isClosed = [this](const Ref<Canvas>& screen) {
        // For a question asked in step 10, a canvas reopened in step 12 counts as closed.
        return screen == nullptr || !screen->IsEnabled() || screen->OpenedAt() > *_askedAt;
    };
    if (_asker == nullptr) return true;
    const auto found = latest->find(_asker.Get());
    // Pointers are compared, not steps, so a second question in the same step still ends the
    // first.
    return found == latest->end() || found->second.lock() != _askedAt ||
           std::ranges::any_of(_screens, isClosed) || (_answer == Opens && _foremost != ForemostCanvas());
}

}
