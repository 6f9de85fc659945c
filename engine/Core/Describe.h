/*
 * Turns member pointers and C++ types into run-time descriptions, through which generic code
 * handles values it knows only as void pointers. ValueOf picks a ValueType at compile time, and
 * those of containers and optionals point to the ValueType of their elements. DESCRIBE opens the
 * body in which a class names its members, and Describer stores them in the class's Type as
 * offsets, getters, callers and injections. The Type is given a pointer to Fill, which calls Begin
 * and then that body. ToJson and FromJson use the same ValueTypes for whole values.
 */
#pragma once
// Included by sources that describe their classes; headers need only the DESCRIBED or RECORD line of Object.h.
//
//   DESCRIBE(PieceHintController) {
//       Field<&Self::_animator>();
//       Field<&Self::_delay>();
//       Operation<&Self::OnShimmyDone>();
//   }
//
// Data knows a member by its own name, or by another that is said: Field<&Self::_delay>("delay").
#include "engine/Container/Injection.h"
#include "engine/Core/JsonForm.h"
#include "engine/Core/MathValues.h"
#include "engine/Core/Type.h"

#include <deque>

namespace Engine {

// Declarations are enough here: std::derived_from needs the derived type to be complete, not the
// base.
class Component;
class EventBase;

// Specialise this for a type that has a JSON form of its own:
//   template <> struct CustomValue<DateTime> {
//       static Json ToJson(const DateTime&);
//       static void FromJson(DateTime&, const Json&);  // throws JsonError
//   };
template <class T>
struct CustomValue;

// What ValueOf<T> says of each C++ type that a field may have.
template <class T>
struct ValueOf;

namespace Detail {

// The part common to all kinds. The lambda captures nothing and so becomes a plain function
// pointer, which lets the whole ValueType be a compile-time constant. T must be copy assignable.
// isPlain starts as the type trait says, true for int and false for std::string, and some callers
// below turn it off.
template <class T>
constexpr ValueType Basic(ValueKind kind) {
    ValueType value{.kind = kind, .isPlain = std::is_trivially_copyable_v<T>, .size = sizeof(T)};
    value.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    return value;
}

// Containers keep their elements in memory of their own, so isPlain is off whatever the type trait
// says.
template <class C>
constexpr ValueType ContainerValue(ValueKind kind) {
    ValueType value = Basic<C>(kind);
    value.isPlain = false;
    value.count = [](const void* c) { return static_cast<const C*>(c)->size(); };
    value.clear = [](void* c) { static_cast<C*>(c)->clear(); };
    return value;
}

template <class C>
constexpr ValueType ListValue() {
    using T = typename C::value_type;
    static_assert(!std::is_same_v<T, bool>,
                  "std::vector<bool> has no elements with an address: use uint8_t.");
    ValueType value = ContainerValue<C>(ValueKind::List);
    // Only an address is taken, so descriptions chain: a std::vector<std::vector<int>> is a List
    // whose element is a List whose element is an Integer.
    value.element = &ValueOf<T>::value;
    // The type of visit comes from the function pointer that the lambda is converted to, so it is
    // spelled out only in ValueType. The null stands for the key that a list does not have.
    value.each = [](void* c, void* context, auto visit) {
        for (T& item : *static_cast<C*>(c)) visit(context, nullptr, &item);
    };
    // The element is made empty at the end and then filled in place. Its address must not be kept,
    // since the next one may move a vector's storage.
    value.add = [](void* c, void* context, auto fill) {
        fill(context, nullptr, &static_cast<C*>(c)->emplace_back());
    };
    return value;
}

template <class C>
constexpr ValueType SetValue() {
    using T = typename C::value_type;
    ValueType value = ContainerValue<C>(ValueKind::Set);
    value.element = &ValueOf<T>::value;
    // Elements of a set are const because their order depends on them. The cast only fits the
    // signature of visit: a visitor must not change what it gets here.
    value.each = [](void* c, void* context, auto visit) {
        for (const T& item : *static_cast<C*>(c)) visit(context, nullptr, const_cast<T*>(&item));
    };
    // The item is completed before it goes in, since its value decides its place. Adding 3, 5 and
    // 3 leaves two elements, as insert drops an equal one.
    value.add = [](void* c, void* context, auto fill) {
        T item{};
        fill(context, nullptr, &item);
        static_cast<C*>(c)->insert(std::move(item));
    };
    return value;
}

template <class C, class K, class V>
constexpr ValueType MapValue() {
    ValueType value = ContainerValue<C>(ValueKind::Map);
    value.key = &ValueOf<K>::value;
    value.element = &ValueOf<V>::value;
    // In a map the key is const, as its place depends on it, while the item may be changed where
    // it lies.
    value.each = [](void* c, void* context, auto visit) {
        for (auto& [key, item] : *static_cast<C*>(c)) visit(context, &key, const_cast<V*>(&item));
    };
    // A map keeps the first row of a key, a list of pairs all of them.
    value.add = [](void* c, void* context, auto fill) {
        K key{};
        V item{};
        fill(context, &key, &item);
        // Only a vector of pairs has emplace_back, so this tells it from the two kinds of map at
        // compile time.
        if constexpr (requires(C map) { map.emplace_back(key, item); }) {
            static_cast<C*>(c)->emplace_back(std::move(key), std::move(item));
        } else {
            static_cast<C*>(c)->emplace(std::move(key), std::move(item));
        }
    };
    return value;
}

// The first test that fits wins, so their order matters: bool is an integral type too and has to
// be asked for before the integers. Events and types with a CustomValue come before the last
// branch, which refuses whatever is not described.
template <class T>
constexpr ValueType PlainValue() {
    if constexpr (std::is_same_v<T, bool>) {
        return Basic<T>(ValueKind::Bool);
    } else if constexpr (std::is_enum_v<T>) {
        ValueType value = Basic<T>(ValueKind::Enumeration);
        // Together with size this says how the stored bytes are to be read: 200 in an enumeration
        // over uint8_t must not come out as -56.
        value.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        value.enumeration = &EnumerationOf<T>;
        return value;
    } else if constexpr (std::is_integral_v<T>) {
        ValueType value = Basic<T>(ValueKind::Integer);
        value.isSigned = std::is_signed_v<T>;
        return value;
    } else if constexpr (std::is_floating_point_v<T>) {
        return Basic<T>(ValueKind::Real);
    } else if constexpr (std::is_same_v<T, std::string>) {
        return Basic<T>(ValueKind::Text);
    } else if constexpr (std::derived_from<T, EventBase>) {
        ValueType value = Basic<T>(ValueKind::Event);
        value.isPlain = false;
        return value;
    } else if constexpr (requires { &CustomValue<T>::FromJson; }) {
        ValueType value = Basic<T>(ValueKind::Custom);
        value.toJson = [](const void* v) { return CustomValue<T>::ToJson(*static_cast<const T*>(v)); };
        value.fromJson = [](void* v, const Json& json) {
            CustomValue<T>::FromJson(*static_cast<T*>(v), json);
        };
        return value;
    } else {
        static_assert(Described<T>, "This type can't be a field: describe it with RECORD and DESCRIBE.");
        ValueType value = Basic<T>(ValueKind::Record);
        value.isPlain = false;
        value.type = &T::StaticType;
        return value;
    }
}

template <class T>
constexpr ValueType ReferenceValue() {
    ValueType value = Basic<Ref<T>>(ValueKind::Reference);
    // Where T is not derived from Object, as with an interface, type can say no more than Object,
    // and only accepts tells whether an object fits.
    if constexpr (std::derived_from<T, Object>) {
        value.type = &T::StaticType;
    } else {
        value.type = &Object::StaticType;
    }
    value.accepts = [](const Object& object) { return IsA<T>(object); };
    return value;
}

template <class T>
constexpr ValueType PointerValue() {
    using P = std::shared_ptr<T>;
    ValueType value = Basic<P>(ValueKind::Pointer);
    value.type = &T::StaticType;
    value.get = [](const void* p) -> Object* { return static_cast<const P*>(p)->get(); };
    // Takes ownership and releases what was held before. The object must be a T that nothing else
    // owns: the cast is not checked, and the shared_ptr begins a count of its own.
    value.set = [](void* p, Object* made) { static_cast<P*>(p)->reset(static_cast<T*>(made)); };
    return value;
}

// Cuts the type out of the signature: of "... Spelling() [T = Match3::PieceHintController]" it
// drops everything up to and including "T = ", then the closing bracket.
template <class T>
std::string_view Spelling() {
    std::string_view signature = __PRETTY_FUNCTION__;
    signature.remove_prefix(signature.find("T = ") + 4);
    return signature.substr(0, signature.size() - 1);
}

// The "_delay" of "... MemberName() [Member = &Match3::PieceHintController::_delay]".
std::string_view NameAtEnd(std::string_view signature);

// Each Member makes an instance with a signature of its own. That text lives as long as the
// program, so the view may be kept.
template <auto Member>
std::string_view MemberName() {
    return NameAtEnd(__PRETTY_FUNCTION__);
}

// A void base ends the chain with null.
template <class B>
constexpr const Type* BaseType() {
    if constexpr (std::is_void_v<B>) {
        return nullptr;
    } else {
        return &B::StaticType;
    }
}

// Acts as a list of at most one element: count gives 0 or 1, each visits only a value that is
// there, and add replaces one already held.
template <class T>
constexpr ValueType OptionalValue() {
    using O = std::optional<T>;
    ValueType value = Basic<O>(ValueKind::Optional);
    value.isPlain = false;
    value.element = &ValueOf<T>::value;
    value.count = [](const void* o) { return size_t(static_cast<const O*>(o)->has_value()); };
    value.clear = [](void* o) { static_cast<O*>(o)->reset(); };
    value.each = [](void* o, void* context, auto visit) {
        if (O& optional = *static_cast<O*>(o)) visit(context, nullptr, &*optional);
    };
    value.add = [](void* o, void* context, auto fill) {
        fill(context, nullptr, &static_cast<O*>(o)->emplace());
    };
    return value;
}

}

// The general case. The specialisations below catch references, pointers, optionals and containers
// before PlainValue sees them, so a container type without one ends at the static_assert there
// unless it has a CustomValue or a description.
template <class T>
struct ValueOf {
    static constexpr ValueType value = Detail::PlainValue<T>();
};
template <class T>
struct ValueOf<Ref<T>> {
    static constexpr ValueType value = Detail::ReferenceValue<T>();
};
template <class T>
struct ValueOf<std::shared_ptr<T>> {
    static constexpr ValueType value = Detail::PointerValue<T>();
};
template <class T>
struct ValueOf<std::optional<T>> {
    static constexpr ValueType value = Detail::OptionalValue<T>();
};
template <class T>
struct ValueOf<std::vector<T>> {
    static constexpr ValueType value = Detail::ListValue<std::vector<T>>();
};
template <class T>
struct ValueOf<std::deque<T>> {
    static constexpr ValueType value = Detail::ListValue<std::deque<T>>();
};
// More specialised than std::vector<T> above, so a list of pairs is a Map to generic code, yet
// keeps its order and repeated keys.
template <class K, class V>
struct ValueOf<std::vector<std::pair<K, V>>> {
    static constexpr ValueType value = Detail::MapValue<std::vector<std::pair<K, V>>, K, V>();
};
template <class K, class V>
struct ValueOf<std::map<K, V>> {
    static constexpr ValueType value = Detail::MapValue<std::map<K, V>, K, V>();
};
template <class K, class V>
struct ValueOf<std::unordered_map<K, V>> {
    static constexpr ValueType value = Detail::MapValue<std::unordered_map<K, V>, K, V>();
};
template <class T>
struct ValueOf<std::set<T>> {
    static constexpr ValueType value = Detail::SetValue<std::set<T>>();
};

// Base of the description that DESCRIBE opens: offers what can be said of a class.
template <class C>
class Describer {
public:
    explicit Describer(Type& type) : _type(type) {}

protected:
    template <auto Member>
    Engine::Field& Field(std::string_view name = Detail::MemberName<Member>()) {
        // The class that declares the member and the type of its value are both deduced from the
        // member pointer, so members of a base class work too.
        return AddField(name, Member);
    }

    // A getter whose value is written to JSON and never read back.
    template <auto Getter>
    void Property(std::string_view name = Detail::MemberName<Getter>()) {
        // Only a reader is stored and no offset, since the value exists only once the getter is
        // called.
        _type._properties.push_back({std::string(name), &ReadProperty<Getter>});
    }

    // A method with no argument or one. Whatever it returns is dropped.
    template <auto Method>
    void Operation(std::string_view name = Detail::MemberName<Method>()) {
        AddOperation<Method>(name, Method);
    }

    // Members and methods that get services before the created hook, see engine/Container/Container.h.
    template <class... M>
    void Inject(M... members) {
        (AddInjection(members, true), ...);
    }
    // The same for plain pointers that stay none where nothing is bound.
    template <class... M>
    void InjectOptional(M... members) {
        (AddInjection(members, false), ...);
    }

    // See Type::IsFoundOnOwnObject.
    void FoundOnOwnObject() { _type._foundOnOwnObject = true; }
    // Made empty where it is asked for and missing, see Type::MadeOnDemand.
    void InstantiateDefault(bool made = true) { _type._madeOnDemand = made; }

public:
    // Called by DESCRIBE with what only the class itself may look at.
    void Begin(uint32_t hooks) {
        _type._fullName = Detail::Spelling<C>();
        _type._hooks = hooks;
        // A record, an abstract class or one whose constructor needs arguments gets no maker, as
        // the lambda would not compile for it. The caller owns the object that a maker returns.
        if constexpr (std::derived_from<C, Object> && std::is_default_constructible_v<C> &&
                      !std::is_abstract_v<C>) {
            _type._create = []() -> Object* { return new C(); };
        }
    }

private:
    template <class B, class T>
    Engine::Field& AddField(std::string_view name, T B::* member) {
        return _type.AddField(name, Offset(member), ValueOf<T>::value);
    }

    template <auto Getter>
    static Json ReadProperty(const void* base) {
        // A getter that returns a reference is copied from here, so the value has the decayed type
        // whose ValueType is used.
        const auto value = (FromBase(base)->*Getter)();
        return WriteValue(ValueOf<std::decay_t<decltype(value)>>::value, &value);
    }

    // The type of the method chooses the overload: this one takes methods without arguments, the
    // next those with one. Const methods and those with more arguments match neither and do not
    // compile. There is no argument to check, hence the null.
    template <auto Method, class B, class R>
    void AddOperation(std::string_view name, R (B::*)()) {
        _type.AddOperation(name, nullptr,
                           [](Object& self, const Json&) { (static_cast<C&>(self).*Method)(); });
    }
    template <auto Method, class B, class R, class A>
    void AddOperation(std::string_view name, R (B::*)(A)) {
        // The first function reads the argument and drops it, which shows whether it fits without
        // calling the method. The second reads it anew for each call. For a parameter of const
        // std::string& the decayed type is std::string, which can be made empty and then filled.
        _type.AddOperation(
            name, [](const Json& json) { ReadArgument<std::decay_t<A>>(json); },
            [](Object& self, const Json& json) {
                (static_cast<C&>(self).*Method)(ReadArgument<std::decay_t<A>>(json));
            });
    }

    template <class A>
    static A ReadArgument(const Json& json) {
        A argument{};
        ReadValue(ValueOf<A>::value, &argument, json);
        return argument;
    }

    template <class M>
    void AddInjection(M member, bool required) {
        // Only required members are listed as wanted, while optional ones are injected without
        // being announced. The stored function keeps the member pointer and gets the object as an
        // Object, hence the cast back to C.
        if (required) Detail::ListWanted(_type._wanted, member);
        _type._injections.push_back([member, required](Container& container, Object& self) {
            Detail::InjectInto(container, static_cast<C&>(self), member, required);
        });
    }

    // An object arrives as the address of its Object part, which may differ from that of C. The
    // first cast names what base really points to and the second moves it to C; a single cast from
    // void to C would leave out that move.
    static const C* FromBase(const void* base) {
        if constexpr (std::derived_from<C, Object>) {
            return static_cast<const C*>(static_cast<const Object*>(base));
        } else {
            return static_cast<const C*>(base);
        }
    }

    // Offsets count from the Object, which need not stand first in a class that has interfaces.
    template <class B, class T>
    static uint32_t Offset(T B::* member) {
        // The conversion from B to C adds the place of B within C, so an inherited member is
        // measured from C as well.
        T C::* own = member;
        // Null would not do: cast to a base it stays null, and the distance to the Object would be
        // lost. If the Object lies 8 bytes into C and the field 40 bytes, the result is 40 - 8 =
        // 32.
        C* object = reinterpret_cast<C*>(size_t(1) << 20); // only measured, never touched
        char* base = reinterpret_cast<char*>(object);
        if constexpr (std::derived_from<C, Object>)
            base = reinterpret_cast<char*>(static_cast<Object*>(object));
        return uint32_t(reinterpret_cast<char*>(&(object->*own)) - base);
    }

    Type& _type;
};

template <class T>
std::string ToJson(const T& value, const JsonOptions& options) {
    return WriteValue(ValueOf<T>::value, &value, options).ToText(options.indented);
}

// The text is parsed in full before value is touched, so a syntax error leaves value as it was.
template <class T>
void FromJson(T& value, std::string_view text, const JsonOptions& options) {
    ReadValue(ValueOf<T>::value, &value, Json::Parse(text), options);
}

}

// The type of &C::name tells which class declares the function. If that is still Component,
// nothing has overridden the hook and it counts as 0. An override in C or in a class between them
// changes the type and gives the hook's value, so a class that overrides only OnFrame gets just
// Hook::OnFrame.
#define DESCRIBED_HOOK(name, ...)                                                                            \
    (std::is_same_v<decltype(&C::name), void (::Engine::Component::*)(__VA_ARGS__)>                          \
         ? 0                                                                                                 \
         : uint32_t(::Engine::Hook::name))

// Defines StaticType and ends in the head of Run, so the braces with the list of members must
// follow. It belongs in one source file for each class, as a second definition would not link.
// Description is nested in the class, which gives it access to private members. Fill lets Begin
// store the name, the hooks and the maker before the body runs.
#define DESCRIBE(Class)                                                                                      \
    struct Class::Description : ::Engine::Describer<Class> {                                                 \
        using Describer::Describer;                                                                          \
        /* Stands here since only the class itself may look at its protected hooks. */                       \
        template <class C>                                                                                   \
        static constexpr uint32_t Hooks() {                                                                  \
            if constexpr (std::derived_from<C, ::Engine::Component>) {                                       \
                return DESCRIBED_HOOK(OnStarted) | DESCRIBED_HOOK(OnFrame) | DESCRIBED_HOOK(OnAnimate) |     \
                       DESCRIBED_HOOK(OnLateFrame) | DESCRIBED_HOOK(OnRectChanged) |                         \
                       DESCRIBED_HOOK(OnBeforeDraw) | DESCRIBED_HOOK(OnAppPaused, bool) |                    \
                       DESCRIBED_HOOK(OnAppFocused, bool) | DESCRIBED_HOOK(OnAppQuit);                       \
            } else {                                                                                         \
                return 0;                                                                                    \
            }                                                                                                \
        }                                                                                                    \
        void Run();                                                                                          \
        static void Fill(::Engine::Type& type) {                                                             \
            Description description(type);                                                                   \
            description.Begin(Hooks<Class>());                                                               \
            description.Run();                                                                               \
        }                                                                                                    \
    };                                                                                                       \
    ::Engine::Type Class::StaticType(::Engine::Detail::BaseType<Class::DescribedBase>(),                     \
                                     &Class::Description::Fill);                                             \
    void Class::Description::Run()
