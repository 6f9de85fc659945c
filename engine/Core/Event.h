#pragma once
#include "engine/Core/Object.h"

#include <array>
#include <memory>
#include <string_view>
#include <vector>

namespace Engine {

struct Binding;

// What is the same for events of all signatures: the listeners that content has bound by name. They run before those
// that code adds, and are copied with the object.
class EventBase {
public:
    std::shared_ptr<std::vector<Binding>> bindings;

protected:
    // The event's first argument as an operation can take it; text and number of an event without one stay empty.
    struct Argument {
        enum { None, Flag, Whole, Number, Text } kind = None;
        double number = 0;
        std::string_view text;
    };
    void CallBindings(const Argument& argument) const;

    template <class First, class... Rest>
    static Argument FirstArgument(const First& first, const Rest&...) {
        if constexpr (std::is_same_v<First, bool>) {
            return {Argument::Flag, double(first), {}};
        } else if constexpr (std::is_integral_v<First> || std::is_enum_v<First>) {
            return {Argument::Whole, double(first), {}};
        } else if constexpr (std::is_floating_point_v<First>) {
            return {Argument::Number, double(first), {}};
        } else if constexpr (std::is_convertible_v<First, std::string_view>) {
            return {Argument::Text, 0, first};
        } else {
            return {};
        }
    }
    static Argument FirstArgument() { return {}; }
};

using ListenerId = uint64_t;

// Something that others may listen to. Listeners are called over a copy, in order of adding: one may remove itself or
// destroy the event's owner. An Object that listens is skipped once it is gone; anything else removes itself
// before it goes.
template <class... Args>
class Event : public EventBase {
public:
    using Callback = std::function<void(Args...)>;

    ListenerId Add(Callback callback) { return Add({}, {}, std::move(callback)); }
    // Removed by naming owner and method again.
    template <class T, class B>
        requires std::derived_from<T, B>
    ListenerId Add(T* owner, void (B::*method)(Args...)) {
        return Add(KeyOf(owner), BytesOf(method),
                   [owner, method](Args... args) { (owner->*method)(args...); });
    }
    // A callback that lives no longer than this object.
    ListenerId Add(const Object& owner, Callback callback) {
        return Add({owner.Id(), true}, {}, std::move(callback));
    }

    void Remove(ListenerId id) {
        RemoveFirst([id](const Listener& listener) { return listener.id == id; });
    }
    template <class T, class B>
        requires std::derived_from<T, B>
    void Remove(T* owner, void (B::*method)(Args...)) {
        RemoveFirst([key = KeyOf(owner), bytes = BytesOf(method)](const Listener& listener) {
            return listener.owner == key && listener.method == bytes;
        });
    }
    // Those of code; what content has bound stays.
    void Clear() { _listeners = nullptr; }
    bool IsEmpty() const { return (_listeners == nullptr || _listeners->empty()) && bindings == nullptr; }

    void operator()(Args... args) const {
        const auto listeners = _listeners; // the event itself may be gone after the first call
        if (bindings != nullptr) CallBindings(FirstArgument(args...));
        if (listeners == nullptr) return;
        for (const Listener& listener : *listeners) {
            if (!IsGone(listener)) listener.callback(args...);
        }
    }

private:
    struct Owner {
        uint64_t id = 0;
        bool isObject = false;
        bool operator==(const Owner&) const = default;
    };
    using Bytes = std::array<uint64_t, 2>;
    struct Listener {
        ListenerId id;
        Owner owner;
        Bytes method;
        Callback callback;
    };

    template <class T>
    static Owner KeyOf(T* owner) {
        if constexpr (std::derived_from<T, Object>) {
            return {owner->Id(), true};
        } else {
            return {reinterpret_cast<uint64_t>(owner), false};
        }
    }
    template <class M>
    static Bytes BytesOf(M method) {
        Bytes bytes{};
        static_assert(sizeof(method) <= sizeof(bytes));
        std::memcpy(&bytes, &method, sizeof(method));
        return bytes;
    }

    ListenerId Add(Owner owner, Bytes method, Callback callback) {
        static ListenerId last = 0;
        std::vector<Listener>& listeners = Own();
        if (listeners.size() == listeners.capacity()) std::erase_if(listeners, IsGone);
        listeners.push_back({++last, owner, method, std::move(callback)});
        return last;
    }
    static bool IsGone(const Listener& listener) {
        return listener.owner.isObject && Object::Find(listener.owner.id) == nullptr;
    }
    template <class Test>
    void RemoveFirst(Test test) {
        if (_listeners == nullptr) return;
        const auto found = std::find_if(_listeners->begin(), _listeners->end(), test);
        if (found == _listeners->end()) return;
        const auto index = found - _listeners->begin();
        Own().erase(_listeners->begin() + index);
    }
    // A call that is under way keeps the list it began with.
    std::vector<Listener>& Own() {
        if (_listeners == nullptr) {
            _listeners = std::make_shared<std::vector<Listener>>();
        } else if (_listeners.use_count() > 1) {
            _listeners = std::make_shared<std::vector<Listener>>(*_listeners);
        }
        return *_listeners;
    }

    std::shared_ptr<std::vector<Listener>> _listeners;
};

}
