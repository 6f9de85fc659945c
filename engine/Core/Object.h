#pragma once
#include <concepts>
#include <cstdint>
#include <functional>

namespace Engine {

class Type;

// Root of everything that can be pointed at for longer than a call: scene objects, components, assets and records
// that travel (a reward, a match). Each object has an id that is never used again.
class Object {
public:
    using Self = Object;
    using DescribedBase = void;
    static Type StaticType;

    Object();
    Object(const Object&) : Object() {} // a copy is somebody else
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    virtual const Type& GetType() const { return StaticType; }
    uint64_t Id() const { return uint64_t(_generation) << 32 | _slot; }

    // The object of that id, or none when it is gone.
    static Object* Find(uint64_t id) {
        const Slot& slot = _slots[uint32_t(id)];
        return slot.generation == uint32_t(id >> 32) ? slot.object : nullptr;
    }

protected:
    // From now on every reference to this object reads as none, although its memory may still live for a while.
    void Forget();

private:
    template <class>
    friend class Ref;
    friend class Copier;

    struct Slot {
        Object* object = nullptr;
        uint32_t generation = 0;
        uint32_t nextFree = 0;
    };
    static void Grow();
    static Slot _none;
    static Slot* _slots;

    uint32_t _slot, _generation;
    struct Description;
};

// How one object remembers another: weak, and none once the object is gone. A raw pointer lives within one call only.
// Headers need no more than a forward declaration of T. T may also be an interface.
template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(const T* object) {
        if (object == nullptr) return;
        const Object* root;
        if constexpr (std::derived_from<T, Object>) {
            root = object;
        } else {
            root = dynamic_cast<const Object*>(object);
        }
        _slot = root->_slot;
        _generation = root->_generation;
    }
    template <class U>
        requires(!std::same_as<T, U> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const {
        const Object::Slot& slot = Object::_slots[_slot];
        if (slot.generation != _generation || slot.object == nullptr) return nullptr;
        if constexpr (std::same_as<T, Object>) {
            return slot.object;
        } else if constexpr (std::derived_from<T, Object>) {
            return static_cast<T*>(slot.object);
        } else {
            return dynamic_cast<T*>(slot.object);
        }
    }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    template <class U>
    bool operator==(U* other) const {
        return Get() == other;
    }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }

    // Stays the same after the object is gone; 0 for none.
    uint64_t Id() const { return uint64_t(_generation) << 32 | _slot; }

private:
    uint32_t _slot = 0, _generation = 0;
};

// Stands at the head of each class that data can fill or that is looked up by type, followed by its base:
//   class PieceHintController : public Component {
//       DESCRIBED(PieceHintController, Component)
// Its fields and operations are listed in its source with DESCRIBE (engine/Core/Describe.h).
#define DESCRIBED(Class, ...)                                                                                \
public:                                                                                                      \
    using Self = Class;                                                                                      \
    using DescribedBase = __VA_ARGS__;                                                                       \
    static ::Engine::Type StaticType;                                                                        \
    const ::Engine::Type& GetType() const override {                                                         \
        return StaticType;                                                                                   \
    }                                                                                                        \
                                                                                                             \
private:                                                                                                     \
    struct Description;

// The same for a plain record that lives by value inside others: a row of a table, a saved entry.
//   struct AreaRow { RECORD(AreaRow)  std::string name; int stars = 0; };
// A record that extends another names it: RECORD(ClawAreaRow, AreaRow).
#define RECORD(Class, ...)                                                                                   \
    using Self = Class;                                                                                      \
    using DescribedBase = ::Engine::FirstOf<__VA_ARGS__>;                                                    \
    static ::Engine::Type StaticType;                                                                        \
    struct Description;

template <class T = void>
using FirstOf = T;

template <class T>
concept Described = std::same_as<typename T::Self, T>;

}

template <class T>
struct std::hash<Engine::Ref<T>> {
    size_t operator()(const Engine::Ref<T>& ref) const { return std::hash<uint64_t>()(ref.Id()); }
};
