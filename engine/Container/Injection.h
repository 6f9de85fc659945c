#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

class Container;
template <class T>
class Ref;

// Names a class to the container. A forward declaration of the class is enough.
struct ServiceType {
    std::string_view (*signature)();
};

namespace Detail {

template <class T>
std::string_view ServiceSignature() {
    return __PRETTY_FUNCTION__;
}

template <class T>
inline constexpr ServiceType TypeOfService{&ServiceSignature<T>};

// Passed by value, never by reference.
template <class T>
inline constexpr bool IsHandle = false;
template <class T>
inline constexpr bool IsHandle<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool IsHandle<Ref<T>> = true;

std::string NameOfService(const ServiceType& type);
// None where nothing is bound, unless it is required: then that throws ContainerError.
void* FindService(Container& container, const ServiceType& type, bool required);
std::shared_ptr<void> ShareService(Container& container, const ServiceType& type);

template <class T>
T* Find(Container& container, bool required) {
    return static_cast<T*>(FindService(container, TypeOfService<std::remove_const_t<T>>, required));
}

// Stands in a call for one argument and turns into whatever the called function asks for: this is how the
// container learns what a constructor needs. Maker is the class that is made, which must not be taken for its
// own argument.
template <class Maker = void>
struct Injected {
    Container& container;

    template <class T>
        requires(std::is_class_v<T> && !IsHandle<std::remove_const_t<T>> &&
                 !std::same_as<std::remove_const_t<T>, Maker>)
    operator T&() const {
        return *Find<T>(container, true);
    }
    template <class T>
    operator T*() const {
        return Find<T>(container, false);
    }
    template <class T>
    operator std::shared_ptr<T>() const {
        return std::static_pointer_cast<T>(ShareService(container, TypeOfService<std::remove_const_t<T>>));
    }
    template <class T>
    operator Ref<T>() const {
        return Find<T>(container, true);
    }
};

// The service that a member or an argument of this type takes, so that it can be asked for without an object.
template <class T>
inline constexpr const ServiceType* Wanted = &TypeOfService<std::remove_const_t<T>>;
template <class T>
inline constexpr const ServiceType* Wanted<T*> = Wanted<T>;
template <class T>
inline constexpr const ServiceType* Wanted<T&> = Wanted<T>;
template <class T>
inline constexpr const ServiceType* Wanted<std::shared_ptr<T>> = Wanted<T>;
template <class T>
inline constexpr const ServiceType* Wanted<Ref<T>> = Wanted<T>;

template <class B, class M>
    requires std::is_object_v<M>
void ListWanted(std::vector<const ServiceType*>& wanted, M B::*) {
    wanted.push_back(Wanted<M>);
}
template <class B, class... A>
void ListWanted(std::vector<const ServiceType*>& wanted, void (B::*)(A...)) {
    ((std::is_pointer_v<A> ? void() : wanted.push_back(Wanted<A>)), ...);
}

template <class C, class B, class T>
void InjectInto(Container& container, C& object, T* B::* member, bool required) {
    object.*member = Find<T>(container, required);
}
template <class C, class B, class M>
    requires(std::is_object_v<M> && !std::is_pointer_v<M>)
void InjectInto(Container& container, C& object, M B::* member, bool) {
    M value = Injected<>{container};
    object.*member = std::move(value);
}
template <class C, class B, class... A>
void InjectInto(Container& container, C& object, void (B::*method)(A...), bool) {
    (object.*method)(static_cast<A>(Injected<>{container})...);
}

}

}
