#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Tells others when the animator on the same object enters or leaves a numbered state. Several callbacks may wait for
// one number; they are called in order of adding.
class AnimatorStateHandler : public Component {
    DESCRIBED(AnimatorStateHandler, Component)
public:
    using Callbacks = Event<>;

    ListenerId AddListener(int index, std::function<void()> callback) {
        return _enter[index].Add(std::move(callback));
    }
    ListenerId AddListenerExit(int index, std::function<void()> callback) {
        return _exit[index].Add(std::move(callback));
    }
    // A method of an object, skipped once that is gone and removed by naming it again.
    template <class T, class B>
    void AddListener(int index, T* owner, void (B::*method)()) {
        _enter[index].Add(owner, method);
    }
    template <class T, class B>
    void AddListenerExit(int index, T* owner, void (B::*method)()) {
        _exit[index].Add(owner, method);
    }
    void RemoveListener(int index, ListenerId id) { Remove(_enter, index, id); }
    void RemoveListenerExit(int index, ListenerId id) { Remove(_exit, index, id); }
    template <class T, class B>
    void RemoveListener(int index, T* owner, void (B::*method)()) {
        if (const auto found = _enter.find(index); found != _enter.end()) found->second.Remove(owner, method);
    }
    template <class T, class B>
    void RemoveListenerExit(int index, T* owner, void (B::*method)()) {
        if (const auto found = _exit.find(index); found != _exit.end()) found->second.Remove(owner, method);
    }

    void OnStateEntered(int index) { Call(_enter, index); }
    void OnStateExited(int index) { Call(_exit, index); }

private:
    static void Remove(std::map<int, Callbacks>& all, int index, ListenerId id);
    static void Call(std::map<int, Callbacks>& all, int index);

    std::map<int, Callbacks> _enter, _exit;
};

}
