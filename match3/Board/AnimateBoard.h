#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// Shows the board when a level begins, and tells when that is done: the level may start then. Its animator's
// last state calls OnAnimateBoardDone.
class AnimateBoard : public Component {
    DESCRIBED(AnimateBoard, Component)
public:
    static AnimateBoard* Instance() { return _instance.Get(); }

    Event<> shown; // each time, for content to bind
    void InitialShowBoard();
    bool HasBoardBeenShown() const; // or is being shown
    void AddListener(std::function<void()> callback) { _callbacks.push_back(std::move(callback)); }
    void OnAnimateBoardDone();
    // The listeners are called again when the board has been shown anew.
    void Redo();

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<AnimateBoard> _instance;
    Ref<Animator> _animator;
    std::vector<std::function<void()>> _callbacks;
    bool _didCallbacks = false;
};

}
