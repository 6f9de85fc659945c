#pragma once
#include "engine/Core/Enumeration.h"
#include "engine/Core/Object.h"

namespace Engine {

class Container;
struct ServiceType;
class Json;
class Type;

// What a described field can hold. Everything that works on fields (JSON, copying, remapping of references) is one
// switch over these kinds.
enum class ValueKind : uint8_t {
    Bool,
    Integer,
    Real,
    Text,
    Enumeration,
    Record,    // a described record, by value
    Reference, // Ref<T>
    Pointer,   // std::shared_ptr<T> of a described record: may be none, and may hold a subclass
    List,      // std::vector, std::deque
    Map,       // std::map, std::unordered_map, or a vector of pairs that keeps its order
    Set,       // std::set
    Optional,  // std::optional
    Event,     // Event<...>: listeners bound by content
    Custom,    // brings its own JSON form, see CustomValue
};

// The constant description of one C++ type. Made by ValueOf<T>.
struct ValueType {
    ValueKind kind;
    bool isSigned = false;
    bool isPlain = false; // copied as bytes, holds no reference
    uint32_t size = 0;
    const Type* type = nullptr;         // Record, Reference, Pointer
    const ValueType* element = nullptr; // List, Set, Optional, value of a Map
    const ValueType* key = nullptr;     // Map
    const Enumeration& (*enumeration)() = nullptr;

    void (*assign)(void* to, const void* from) = nullptr;
    // Containers. Each calls the visitor with key (none but for maps) and value; Add appends what `fill` has made.
    size_t (*count)(const void* container) = nullptr;
    void (*clear)(void* container) = nullptr;
    void (*each)(void* container, void* context,
                 void (*visit)(void* context, const void* key, void* value)) = nullptr;
    void (*add)(void* container, void* context,
                void (*fill)(void* context, void* key, void* value)) = nullptr;
    // Pointer
    Object* (*get)(const void* pointer) = nullptr;
    void (*set)(void* pointer, Object* made) = nullptr; // takes ownership
    // Reference: whether it can point at this object
    bool (*accepts)(const Object& object) = nullptr;
    // Custom
    Json (*toJson)(const void* value) = nullptr;
    void (*fromJson)(void* value, const Json& json) = nullptr; // throws JsonError
};

struct Field {
    std::string name;
    uint32_t offset; // from the Object, or from the record's begin
    const ValueType* value;
    std::string alias;              // another name under which it is read, too
    bool isHidden = false;          // copied with the object, but no part of its JSON
    bool namesEnumerations = false; // written by name whatever the call asks for

    void* In(void* base) const { return static_cast<char*>(base) + offset; }
    const void* In(const void* base) const { return static_cast<const char*>(base) + offset; }
};

// A computed value that is written to JSON but never read.
struct Property {
    std::string name;
    Json (*get)(const void* base);
};

// Something that buttons and animation events call by name, with no argument or one.
struct Operation {
    std::string name;
    // Throws JsonError for an argument that does not fit; none where it takes none.
    void (*checkArgument)(const Json& argument);
    void (*call)(Object& self, const Json& argument);
};

// Fills one member, or calls one method, with what the container has.
using Injection = std::function<void(Container& container, Object& self)>;

// The hooks of a component that are called only for classes that override them.
enum class Hook : uint32_t {
    OnStarted = 1,
    OnFrame = 2,
    OnLateFrame = 4,
    OnRectChanged = 8,
    OnBeforeDraw = 16,
    OnAppPaused = 32,
    OnAppFocused = 64,
    OnAppQuit = 128,
    OnAnimate = 256,
};

// The description of one class, filled on first use by the code behind its DESCRIBE.
class Type {
public:
    using Filler = void (*)(Type&);
    Type(const Type* base, Filler fill);
    Type(const Type&) = delete;
    ~Type();

    const std::string& Name() const { return Filled()._name; }         // without namespace or outer class
    const std::string& FullName() const { return Filled()._fullName; } // "Match3.Piece"
    const Type* Base() const { return _base; }
    bool IsAbstract() const { return Filled()._create == nullptr; }

    // True for the type itself and its bases.
    bool IsA(const Type& other) const {
        const Type& self = Filled();
        return other._depth < self._lineage.size() && self._lineage[other._depth] == &other;
    }
    uint32_t Index() const { return Filled()._index; } // counts all types from 0

    // Those of the bases come first.
    const std::vector<Field>& Fields() const { return Filled()._fields; }
    const Field* FindField(std::string_view name) const;
    const std::vector<Property>& Properties() const { return Filled()._properties; }
    const Operation* FindOperation(std::string_view name) const;
    // The services that this class itself can't do without; those of its base are not among them.
    const std::vector<const ServiceType*>& WantedServices() const {
        Injections();
        return _wanted;
    }
    const std::vector<Injection>& Injections() const {
        return Filled()._injections;
    } // those of the bases first
    bool HasReferences() const { return Filled()._hasReferences; }

    // Marked with InstantiateDefault: made empty where it is asked for and missing. Subclasses inherit the mark.
    bool MadeOnDemand() const { return Filled()._madeOnDemand; }
    // Marked with FoundOnOwnObject: references to it that content leaves out mean the one on the same object.
    bool IsFoundOnOwnObject() const { return Filled()._foundOnOwnObject; }
    // Which per-frame and other hooks the class or a base of it overrides; see Component.
    bool Has(Hook hook) const { return (Filled()._hooks & uint32_t(hook)) != 0; }

    // A new object, or none for an abstract class.
    Object* Create() const { return Filled()._create != nullptr ? _create() : nullptr; }

    // By simple name; a name with namespace or outer class works, too. The first class of that name wins.
    static const Type* Find(std::string_view name);
    static const std::vector<const Type*>& All();

private:
    template <class>
    friend class Describer;

    const Type& Filled() const {
        if (!_ready) FillAll();
        return *this;
    }
    static void FillAll();

    Field& AddField(std::string_view name, uint32_t offset, const ValueType& value);
    void AddOperation(std::string_view name, void (*checkArgument)(const Json&),
                      void (*call)(Object&, const Json&));

    bool _ready = false;
    const Type* _base;
    Filler _fill;
    Type* _next;

    uint32_t _depth = 0, _index = 0;
    std::vector<const Type*> _lineage; // from the root to the type itself
    std::string _name, _fullName;
    bool _hasReferences = false, _madeOnDemand = false, _foundOnOwnObject = false;
    uint32_t _hooks = 0;
    Object* (*_create)() = nullptr;
    std::vector<Field> _fields;
    std::vector<Property> _properties;
    std::vector<Operation> _operations;
    std::vector<Injection> _injections;
    std::vector<const ServiceType*> _wanted;
};

// The object as a T, or none when it is no T. T may be an interface, which needs no description of its own.
template <class T>
T* As(Object* object) {
    if (object == nullptr) return nullptr;
    if constexpr (std::derived_from<T, Object>) {
        static_assert(Described<T>, "The class lacks its DESCRIBED line.");
        return object->GetType().IsA(T::StaticType) ? static_cast<T*>(object) : nullptr;
    } else {
        // Most objects are asked for interfaces that they do not have: remember the answer for each class.
        static std::vector<int8_t> known;
        const uint32_t index = object->GetType().Index();
        if (index >= known.size()) known.resize(Type::All().size(), -1);
        if (known[index] == 0) return nullptr;
        T* found = dynamic_cast<T*>(object);
        known[index] = found != nullptr;
        return found;
    }
}

template <class T>
bool IsA(const Object& object) {
    return As<T>(const_cast<Object*>(&object)) != nullptr;
}

}
